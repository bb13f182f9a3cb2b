#include "RemoteConfig/Values/FirebaseAsyncFetchOperation.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {

FirebaseAsyncFetchOperation::FirebaseAsyncFetchOperation(std::function<void()> fetchDelegate)
    : fetchDelegate(std::move(fetchDelegate))
{
    Log::InfoFormat("Created new {0}", "FirebaseAsyncFetchOperation");
}

void FirebaseAsyncFetchOperation::AddCallbacks(IRemoteValues::FetchSucceeded success, std::function<void()> fail)
{
    if (success)
        succeeded.Subscribe(callbacks, std::move(success));
    if (fail)
        failed.Subscribe(callbacks, std::move(fail));
}

void FirebaseAsyncFetchOperation::Start()
{
    if (status != FetchStatus::Ready)
        return;
    ChangeStatus(FetchStatus::Running);
    fetchDelegate();
}

void FirebaseAsyncFetchOperation::SignalSuccess(const RemoteValues& config)
{
    if (End(FetchStatus::Success, config))
        succeeded.Raise(config);
}

void FirebaseAsyncFetchOperation::SignalFail()
{
    if (End(FetchStatus::Fail, std::nullopt))
        failed.Raise();
}

void FirebaseAsyncFetchOperation::Cancel()
{
    if (IsRunning())
        End(FetchStatus::Canceled, std::nullopt);
}

void FirebaseAsyncFetchOperation::ChangeStatus(FetchStatus value)
{
    status = value;
    Log::InfoFormat("Fetching status change: '{0}'.", status);
}

bool FirebaseAsyncFetchOperation::End(FetchStatus value, const std::optional<RemoteValues>& result)
{
    if (IsCompleted())
        return false;
    ChangeStatus(value);
    fetchToken.Complete(result);
    return true;
}

} // namespace Firebase

void DescribeFetchStatus(Engine::Types& types)
{
    using enum Firebase::FetchStatus;
    types.AddEnumeration<Firebase::FetchStatus>("Halvern.Firebase.FetchStatus",
        {{"Ready", Ready}, {"Running", Running}, {"Success", Success}, {"Fail", Fail}, {"Canceled", Canceled}});
}

} // namespace Halvern
