#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitController.h"
#include "Engine/Base/Task.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Advertisements {

// How an ad unit prepares and shows, whatever its results are. AdUnitController gives this its typed face.
//
// A preparation asks the selector for a provider and has it load. It is tried again after 1, 2, 4 ... 128 s. A show
// prepares first when nothing is ready, and ends when the provider says so; until then no other begins.
class AdUnitControllerBase : public Engine::TaskOwner {
protected:
    // The type is the unit's result interface.
    explicit AdUnitControllerBase(const Engine::Type& resultType);
    ~AdUnitControllerBase();

    // The typed face gives these.
    virtual std::shared_ptr<IAdResult> MakeDefaultResult() = 0;
    virtual void InvokeFinished(IAdResult& result) = 0; // The event, then the callbacks that came with shows.

    virtual void Prepare(const std::string& placement);
    // Hands the show to the current provider.
    virtual void ShowInternal(const std::string& placement);
    virtual void HandleFinish(std::shared_ptr<IAdResult> result);

    void InitializeProviders();
    void UseProviders(std::vector<std::unique_ptr<IAdUnitProviderBase>> suppliedProviders);
    void UseSelector(std::unique_ptr<ISelector> selector);
    void DeinitializeProviders();

    AdState CurrentState() const; // Of the current provider; Default without one.
    bool IsCurrentProviderReady();
    void SetCurrentProvider(IAdUnitProviderBase* provider);
    void PrepareWithCallback(std::function<void(bool)> callback, const std::string& placement);
    void ShowWithGuards(const std::string& placement);
    Engine::Task<bool> EnsureProviderReady(
        IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation);

    // What the current provider reports, and what comes of a preparation.
    void StateChangedHandler(AdState newState);
    void HandleShowFailed(const std::string& reason);
    void StopListeningToProvider() { providerStates.End(); }

    std::string ControllerName() const;

    // One that is added meanwhile waits for the next time.
    template<class Callback, class... Args>
    static void CallAndDrop(std::vector<Callback>& callbacks, Args&&... args)
    {
        for (const Callback& callback : std::exchange(callbacks, {})) {
            try {
                callback(args...);
            } catch (...) {
                Engine::PlainLog::CurrentException("a callback of an advertisement");
            }
        }
    }

    AdProviders providers; // In order of registration. Empty once the unit has stopped.
    IAdUnitProviderBase* currentProvider = nullptr;
    std::unique_ptr<ISelector> currentSelector;
    std::string currentPlacement; // Of the last request.
    bool isCurrentlyShowing = false;
    bool isShowPending = false; // Accepted, and the provider has not begun yet.

    Engine::Event<AdState> stateChanged;
    Engine::Event<bool> availabilityChanged;
    Engine::Event<> preparing;
    Engine::Event<> ready;
    Engine::Event<> prepareFailed;
    Engine::Event<> willShow;
    Engine::Event<> showing;
    Engine::Event<> showFailed;
    Engine::Event<> clicked;

private:
    enum class PrepareKind { Ahead, ForShow };
    static constexpr int ShortestRetryDelay = 1000; // Milliseconds.
    static constexpr int LongestRetryDelay = 240000;

    bool IsShowingOrPending() const;
    bool IsPreparing() const { return prepareTask && !prepareTask->IsDone(); }
    void SendPrepareCallback(bool isReady);
    void TellReady();
    void FollowStates(IAdUnitProviderBase& provider);
    void AttachShowStateHandler(IAdUnitProviderBase* provider);
    void DetachShowStateHandler();

    Engine::Task<> PrepareAtStart();
    Engine::Task<> PrepareInternal(std::string placement, PrepareKind kind);
    Engine::Task<IAdUnitProviderBase*> SelectProviderWithReadiness(std::string placement, PrepareKind kind, int run);
    Engine::Task<> ShowAsync(std::string placement);
    Engine::Task<> RunDelayedExecutions();
    Engine::Task<> DelayedPrepareCall(std::string placement);

    const Engine::Type& resultType;
    // They live as long as the unit, since what waits for them may outlive a stop.
    std::vector<std::unique_ptr<IAdUnitProviderBase>> ownProviders;
    bool prepareOnFinished = false;
    bool retryPrepareOnFailed = false;
    std::vector<std::function<void(bool)>> prepareResultCallback;
    std::optional<Engine::Task<>> prepareTask;
    std::optional<Engine::Task<>> showTask;
    Engine::Cancellation cancellation; // Of the last preparation.
    int lastRun = 0;                   // Counts preparations: an older one has no effect any more.
    int retryDelayInterval = ShortestRetryDelay;
    bool isRetryWaiting = false;
    int showIgnoredCount = 0;
    bool isReadyHeldBack = false; // Until the show is over.
    IAdUnitProviderBase* showProvider = nullptr;
    Engine::Subscription providerStates;
    // A provider stays current after its show, and is no longer listened to; but the end of its next one counts.
    Engine::Subscription showStates;
};

} // namespace Halvern::Advertisements
