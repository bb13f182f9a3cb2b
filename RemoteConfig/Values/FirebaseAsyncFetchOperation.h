#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"

namespace Halvern::Firebase {

enum class FetchStatus { Ready = 0, Running = 1, Success = 2, Fail = 3, Canceled = 4 };

// One fetch, whoever waits for it. It is started once and ends once; what comes afterwards counts for nothing.
class FirebaseAsyncFetchOperation {
public:
    explicit FirebaseAsyncFetchOperation(std::function<void()> fetchDelegate);

    FetchStatus Status() const { return status; }
    bool IsRunning() const { return status == FetchStatus::Running; }
    bool IsCompleted() const { return status > FetchStatus::Running; }
    // None unless it succeeds.
    Engine::Task<std::optional<RemoteValues>> Task() const { return fetchToken.Awaited(); }

    // One of them is called at the end, after those who await the task; neither when it is cancelled. May be empty.
    void AddCallbacks(IRemoteValues::FetchSucceeded success, std::function<void()> fail);

    void Start();
    void SignalSuccess(const RemoteValues& config);
    void SignalFail();
    void Cancel(); // Only while it runs. For a program that ends.

private:
    void ChangeStatus(FetchStatus value);
    bool End(FetchStatus value, const std::optional<RemoteValues>& result);

    FetchStatus status = FetchStatus::Ready;
    std::function<void()> fetchDelegate;
    Engine::TaskSource<std::optional<RemoteValues>> fetchToken;
    Engine::Event<const RemoteValues&> succeeded;
    Engine::Event<> failed;
    Engine::Subscriptions callbacks;
};

} // namespace Halvern::Firebase
