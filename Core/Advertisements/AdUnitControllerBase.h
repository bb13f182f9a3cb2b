#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitController.h"
#include "Engine/Base/Hold.h"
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
// takes what is ready, or prepares first; it ends when the provider says so, and until then no other begins.
class AdUnitControllerBase : public Engine::TaskOwner {
protected:
    // The type is the unit's result interface.
    explicit AdUnitControllerBase(const Engine::Type& resultType);
    ~AdUnitControllerBase();

    // The typed face gives these.
    virtual std::shared_ptr<IAdResult> MakeDefaultResult() = 0;
    virtual void RaiseFinished(IAdResult& result) = 0;

    void InitializeProviders();
    void UseProviders(std::vector<std::unique_ptr<IAdUnitProviderBase>> suppliedProviders);
    void UseSelector(std::unique_ptr<ISelector> selector);
    // For good. Whoever waits is told that nothing comes any more.
    void DeinitializeProviders();

    virtual void Prepare(const std::string& placement);
    void PrepareWithCallback(std::function<void(bool)> callback, const std::string& placement);
    void ShowWithCallback(std::function<void(IAdResult&)> callback, const std::string& placement); // It may be none.
    // Hands the show to the current provider.
    virtual void ShowInternal(const std::string& placement);
    // What the current provider reports, and what comes of a preparation.
    void StateChangedHandler(AdState newState);
    void StopListeningToProvider() { providerStates.End(); }
    virtual void HandleFinish(std::shared_ptr<IAdResult> result);
    // Tells the selector, then raises the event, then calls the callbacks that came with shows.
    void InvokeFinished(IAdResult& result);
    void SendResultCallback(IAdResult& result);

    // Until all have been told, and what was asked for before has begun. False when the request can be made at once.
    bool PutOff(std::function<void()> request);
    bool HasPutOff() const { return !requests.empty(); }

    AdState CurrentState() const; // Of the current provider; Default without one.
    bool IsCurrentProviderReady();
    void SetCurrentProvider(IAdUnitProviderBase* provider);

    AdProviders providers; // In order of registration. Empty once the unit has stopped.
    IAdUnitProviderBase* currentProvider = nullptr;
    std::unique_ptr<ISelector> currentSelector;
    std::string currentPlacement; // Of the last request.
    bool isCurrentlyShowing = false;
    bool isShowPending = false; // Accepted, and the provider has not begun yet.
    bool hasStopped = false;    // For good: no task of it gets to its end any more.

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
    static constexpr int LongestRetryDelay = 128000;

    // "[Advertisements:RewardedController:Show]", or without the operation.
    std::string LogPrefix(const std::string& operation = {}) const;
    std::shared_ptr<IAdResult> CurrentResult() const; // Of the current provider. May be none.
    bool IsShowingOrPending() const { return isCurrentlyShowing || isShowPending; }
    bool IsPreparing() const { return prepareTask && !prepareTask->IsDone(); }
    void FollowStates(IAdUnitProviderBase& provider);
    Engine::Task<> MakeRequests();

    Engine::Task<> PrepareAtStart();
    Engine::Task<> PrepareInternal(std::string placement, PrepareKind kind);
    Engine::Task<IAdUnitProviderBase*> SelectProviderWithReadiness(
        std::string placement, PrepareKind kind, Engine::Cancellation cancellation);
    Engine::Task<> DelayedPrepareCall();
    void DropPreparation();
    void SendPrepareCallback(bool isReady);
    void TellReady();

    Engine::Task<> ShowAsync(std::string placement);
    void HandleShowFailed(const std::string& reason);
    Engine::Task<> RunDelayedExecutions();

    const Engine::Type& resultType;
    // They live as long as the unit, since what waits for them may outlive a stop.
    std::vector<std::unique_ptr<IAdUnitProviderBase>> ownProviders;
    Engine::Subscription providerStates; // Of the current provider, from its preparation to the end of its show.
    bool prepareOnFinished = false;
    bool retryPrepareOnFailed = false;

    Engine::Holdable listeners;                  // Held while they are told something.
    std::vector<std::function<void()>> requests; // Put off.
    Engine::Holdable dueRequests;                // Held while they begin, whatever is asked for meanwhile.

    std::vector<std::function<void(IAdResult&)>> finishedCallback;
    std::vector<std::function<void(bool)>> prepareResultCallback;
    std::optional<Engine::Task<>> prepareTask;
    Engine::Cancellation prepareCancellation; // A preparation that was cancelled has no effect any more.
    Engine::Cancellation retryCancellation;   // Of the wait for the next preparation.
    int retryDelayInterval = ShortestRetryDelay;

    int showIgnoredCount = 0;
    bool isReadyHeldBack = false;              // Until the show is over.
    std::shared_ptr<IAdResult> previousResult; // What the provider had to tell before the present show.
};

} // namespace Halvern::Advertisements
