#include "Core/Advertisements/AdUnitControllerBase.h"

#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Application/TimeTracker.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Text/ClassName.h"

namespace Halvern::Advertisements {
namespace {

constexpr const char* Tag = "Advertisements";

Engine::Task<> NextFrame()
{
    return Engine::Delay(0);
}

} // namespace

AdUnitControllerBase::AdUnitControllerBase(const Engine::Type& resultType)
    : resultType(resultType)
{
}

AdUnitControllerBase::~AdUnitControllerBase()
{
    // Preparations of the selector and of its helpers end here too, while the providers still live.
    providerStates.End();
    showStates.End();
    EndTasks();
    cancellation.Request();
}

void AdUnitControllerBase::InitializeProviders()
{
    const AdvertisementsConfigNode& settings = AdvertisementsConfigNode::Current();
    const AdvertisementsAdUnitConfiguration unit = settings.GetConfigForAdUnit(resultType);
    prepareOnFinished = unit.AutoPrepareOnFinished();
    retryPrepareOnFailed = unit.AutoPrepareOnPrepareFailed();

    std::vector<std::unique_ptr<IAdUnitProviderBase>> found;
    const auto* mark = resultType.FindMark<AdUnitName>();
    for (const Engine::Type* type : Engine::Types::Registry().Deriving(mark ? *mark->providerType : resultType)) {
        if (!settings.useDummyProvidersOnDevice && type->Is(Engine::TypeOf<IDummyProvider>()))
            continue;
        try {
            auto provider = Utility::ReflectionUtility::CreateInstance<IAdUnitProviderBase>(type);
            if (!provider)
                continue;
            provider->Initialize();
            found.push_back(std::move(provider));
        } catch (const std::exception& exception) {
            Log::ErrorFormat("[{0}] Exception when initializing provider {1} {2}", ControllerName(), type->ShortName(),
                exception.what());
        }
    }
    UseProviders(std::move(found));
    if (unit.autoPrepare)
        PrepareAtStart();
    UseSelector(Core::GetService<IAdvertisementsService>()->GetSelector(resultType));
}

void AdUnitControllerBase::UseProviders(std::vector<std::unique_ptr<IAdUnitProviderBase>> suppliedProviders)
{
    providers.clear();
    for (auto& provider : suppliedProviders) {
        providers.push_back(provider.get());
        ownProviders.push_back(std::move(provider));
    }
}

void AdUnitControllerBase::UseSelector(std::unique_ptr<ISelector> selector)
{
    currentSelector = std::move(selector);
    if (!currentSelector)
        Log::ErrorFormat("[{0}:{1}:{2}] Selector returned from service was null.", Tag, ControllerName(), "Initialize");
}

void AdUnitControllerBase::DeinitializeProviders()
{
    prepareOnFinished = false;
    for (IAdUnitProviderBase* provider : std::exchange(providers, {}))
        provider->Deinitialize();
    cancellation.Request();
}

AdState AdUnitControllerBase::CurrentState() const
{
    return currentProvider ? currentProvider->State() : AdState::Default;
}

bool AdUnitControllerBase::IsCurrentProviderReady()
{
    if (currentProvider)
        return currentProvider->IsReady();
    Log::InfoFormat("[{0}] isReady returning false, as there is no provider (Selector not called? Or Prepare() not "
                    "called with auto prepare off, or no providers)",
        ControllerName());
    return false;
}

void AdUnitControllerBase::SetCurrentProvider(IAdUnitProviderBase* provider)
{
    if (provider != currentProvider && AdvertisementsConfigNode::Current().debugProviderStateChanges) {
        Log::InfoFormat("[{0}] Changing current provider to {1} isReady={2}", ControllerName(), ClassName(provider),
            provider && provider->IsReady());
    }
    currentProvider = provider;
}

bool AdUnitControllerBase::IsShowingOrPending() const
{
    const AdState state = CurrentState();
    return isCurrentlyShowing || isShowPending || state == AdState::WillShow || state == AdState::Showing;
}

std::string AdUnitControllerBase::ControllerName() const
{
    return ClassName(*this);
}

// Preparing.

void AdUnitControllerBase::Prepare(const std::string& placement)
{
    if (IsShowingOrPending()) {
        Log::InfoFormat(
            "[{0}:{1}:Prepare] Prepare was called while showing or pending, is not allowed", Tag, ControllerName());
        return;
    }
    currentPlacement = placement;
    if (IsPreparing()) {
        Log::InfoFormat("[{0}:{1}:Prepare] Prepare() was already running, doing nothing", Tag, ControllerName());
        return;
    }
    prepareTask = PrepareInternal(placement, PrepareKind::Ahead);
}

void AdUnitControllerBase::PrepareWithCallback(std::function<void(bool)> callback, const std::string& placement)
{
    prepareResultCallback.push_back(std::move(callback));
    if (currentProvider && currentProvider->IsReady())
        SendPrepareCallback(true);
    else
        Prepare(placement);
}

Engine::Task<> AdUnitControllerBase::PrepareAtStart()
{
    co_await NextFrame();
    if (!IsShowingOrPending() && !IsPreparing())
        co_await PrepareInternal("initialPlacement", PrepareKind::Ahead);
}

Engine::Task<> AdUnitControllerBase::PrepareInternal(std::string placement, PrepareKind kind)
{
    const AdState state = CurrentState();
    if (isCurrentlyShowing || state == AdState::WillShow || state == AdState::Showing
        || (isShowPending && kind == PrepareKind::Ahead)) {
        Log::InfoFormat("[{0}:{1}:{2}] PrepareInternal called while ad is showing or pending, skipping provider switch "
                        "(provider={3}).",
            Tag, ControllerName(), "PrepareInternal", ClassName(currentProvider));
        co_return;
    }
    if (providers.empty()) {
        Log::InfoFormat("[{0}:{1}:{2}] No providers were found.", Tag, ControllerName(), "PrepareInternal");
        StateChangedHandler(AdState::PrepareFailed);
        co_return;
    }

    const Utility::TimeTracker tracker;
    currentPlacement = placement;
    const int run = ++lastRun;
    std::exchange(cancellation, {}).Request();
    providerStates.End();
    if (kind == PrepareKind::Ahead
        && (state == AdState::PreInitialization || state == AdState::Finished || state == AdState::Default))
        StateChangedHandler(AdState::Preparing);

    IAdUnitProviderBase* provider = co_await SelectProviderWithReadiness(placement, kind, run);
    if (run != lastRun)
        co_return;
    SetCurrentProvider(provider);
    if (!provider) {
        Log::InfoFormat("[{0}:{1}:{2}] Selector {3} returned null after {4}.", Tag, ControllerName(), "PrepareInternal",
            ClassName(currentSelector.get()), tracker);
        StateChangedHandler(AdState::PrepareFailed);
    } else if (kind == PrepareKind::Ahead) {
        if (provider->IsReady()) {
            StateChangedHandler(AdState::Ready);
            co_return;
        }
        Log::InfoFormat("[{0}:{1}:{2}] Provider {3} failed to get ready after {4}.", Tag, ControllerName(),
            "PrepareInternal", ClassName(provider), tracker);
        if (provider->State() != AdState::PrepareFailed)
            StateChangedHandler(AdState::PrepareFailed);
    }
}

Engine::Task<IAdUnitProviderBase*> AdUnitControllerBase::SelectProviderWithReadiness(
    std::string placement, PrepareKind kind, int run)
{
    AdProviders candidates = providers;
    while (!candidates.empty() && currentSelector) {
        IAdUnitProviderBase* provider = nullptr;
        try {
            provider = co_await currentSelector->SelectProvider(
                candidates, placement, kind == PrepareKind::ForShow, cancellation);
        } catch (const Engine::Cancelled&) {
        } catch (const std::exception& exception) {
            Log::ErrorFormat("[{0}:{1}] SelectProvider on {2} threw an exception {3}", Tag, ControllerName(),
                ClassName(currentSelector.get()), exception.what());
        }
        if (!provider || run != lastRun)
            co_return nullptr;

        SetCurrentProvider(provider);
        FollowStates(*provider);
        const bool isReady = co_await EnsureProviderReady(provider, placement, cancellation);
        if (run != lastRun)
            co_return nullptr;
        if (isReady)
            co_return provider;
        providerStates.End();
        SetCurrentProvider(nullptr);
        std::erase(candidates, provider);
    }
    co_return nullptr;
}

Engine::Task<bool> AdUnitControllerBase::EnsureProviderReady(
    IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation)
{
    return AdvertisementsExtensions::PrepareOrTimeout(provider, std::move(placement), std::move(cancellation));
}

Engine::Task<> AdUnitControllerBase::DelayedPrepareCall(std::string placement)
{
    // One run can fail with several reports, and each asks for a retry.
    if (std::exchange(isRetryWaiting, true))
        co_return;
    co_await Engine::Delay(retryDelayInterval / 1000.0);
    isRetryWaiting = false;
    if (2 * retryDelayInterval <= LongestRetryDelay) {
        Log::InfoFormat("[{0}:{1}] Retrying prepare after {2} ms, increasing time to {3}", Tag, ControllerName(),
            retryDelayInterval, 2 * retryDelayInterval);
        retryDelayInterval *= 2;
    } else {
        Log::InfoFormat("[{0}:{1}] Retrying prepare after {2} ms.", Tag, ControllerName(), retryDelayInterval);
    }
    Prepare(placement);
}

void AdUnitControllerBase::SendPrepareCallback(bool isReady)
{
    CallAndDrop(prepareResultCallback, isReady);
    availabilityChanged.Raise(isReady);
}

void AdUnitControllerBase::TellReady()
{
    SendPrepareCallback(true);
    ready.Raise();
}

// Showing.

void AdUnitControllerBase::ShowWithGuards(const std::string& placement)
{
    if (IsShowingOrPending()) {
        showIgnoredCount++;
        Log::InfoFormat("[{0}:{1}:Show] Show was called while showing or pending, ignoring (count={2}).", Tag,
            ControllerName(), showIgnoredCount);
        return;
    }
    currentPlacement = placement;
    if (showTask && !showTask->IsDone()) {
        Log::ErrorFormat("[{0}] Show called while another Show was running. This error can be ignored.", Tag);
        return;
    }
    showTask = ShowAsync(placement);
}

Engine::Task<> AdUnitControllerBase::ShowAsync(std::string placement)
{
    isShowPending = true;
    try {
        if (!IsPreparing() && !(currentProvider && currentProvider->IsReady()))
            prepareTask = PrepareInternal(placement, PrepareKind::ForShow);
        if (IsPreparing())
            co_await *prepareTask;
    } catch (const std::exception& exception) {
        Log::ErrorFormat(
            "[{0}:{1}:{2}]: Exception while preparing {3}.", Tag, ControllerName(), "Show", exception.what());
    }
    ShowInternal(placement);
}

void AdUnitControllerBase::ShowInternal(const std::string& placement)
{
    if (!currentProvider) {
        Log::InfoFormat("[{0}:{1}:{2}] Current provider is null (returned from selector {3}), cannot show.", Tag,
            "ShowInternal", ControllerName(), ClassName(currentSelector.get()));
        HandleShowFailed("No provider available");
        return;
    }
    try {
        if (currentProvider->IsReady()) {
            Log::InfoFormat("[{0}:{1}:{2}] Calling Show() using provider '{3}'.", Tag, ControllerName(), "ShowInternal",
                ClassName(currentProvider));
        } else {
            Log::InfoFormat("[{0}:{1}:{2}] Warning: Calling Show() when provider '{3}' is not ready. Please check "
                            ".IsReady or use Prepare callback before calling Show().",
                Tag, ControllerName(), "ShowInternal", ClassName(currentProvider));
        }
        // It may still be ready from before the last show, whose end stopped this.
        FollowStates(*currentProvider);
        AttachShowStateHandler(currentProvider);
        isCurrentlyShowing = true;
        willShow.Raise();
        currentProvider->Show(placement);
    } catch (const std::exception& exception) {
        Log::ErrorFormat(
            "[{0}:{1}:{2}] Exception while showing {3}.", Tag, ControllerName(), "ShowInternal", exception.what());
        HandleShowFailed(std::string("Exception while showing: ") + exception.what());
    }
}

void AdUnitControllerBase::FollowStates(IAdUnitProviderBase& provider)
{
    providerStates = provider.StateChanged().Subscribe([this](AdState state) { StateChangedHandler(state); });
}

void AdUnitControllerBase::AttachShowStateHandler(IAdUnitProviderBase* provider)
{
    showProvider = provider;
    showStates = provider->StateChanged().Subscribe([this, provider](AdState state) {
        if (state == AdState::Finished)
            HandleFinish(provider->AnyCurrentResult());
        else if (state == AdState::ShowFailed)
            HandleShowFailed("Show Failed");
    });
}

void AdUnitControllerBase::DetachShowStateHandler()
{
    showStates.End();
    showProvider = nullptr;
}

void AdUnitControllerBase::StateChangedHandler(AdState newState)
{
    if (newState == AdState::WillShow || newState == AdState::Showing || newState == AdState::Finished) {
        Log::InfoFormat("[{0}:{1}] StateChangedHandler newState={2} provider={3} showPending={4} isShowing={5}", Tag,
            ControllerName(), newState, ClassName(currentProvider), isShowPending, isCurrentlyShowing);
    }
    switch (newState) {
    case AdState::Preparing:
        if (!isCurrentlyShowing)
            preparing.Raise();
        break;
    case AdState::PrepareFailed:
        prepareFailed.Raise();
        SendPrepareCallback(false);
        if (retryPrepareOnFailed && !cancellation.IsRequested() && !providers.empty())
            DelayedPrepareCall(currentPlacement);
        break;
    case AdState::Ready:
        retryDelayInterval = ShortestRetryDelay;
        if (isCurrentlyShowing)
            isReadyHeldBack = true;
        else
            TellReady();
        break;
    case AdState::WillShow:
        isShowPending = false;
        break;
    case AdState::Showing:
        isCurrentlyShowing = true;
        isShowPending = false;
        showing.Raise();
        break;
    case AdState::ShowFailed:
        HandleShowFailed("Show Failed");
        break;
    case AdState::Clicked:
        clicked.Raise();
        break;
    case AdState::Finished:
        HandleFinish(currentProvider ? currentProvider->AnyCurrentResult() : nullptr);
        break;
    case AdState::PreInitialization:
    case AdState::Hidden:
    case AdState::Default:
        break;
    }
    stateChanged.Raise(newState);
}

void AdUnitControllerBase::HandleShowFailed(const std::string& reason)
{
    isCurrentlyShowing = false;
    isShowPending = false;
    DetachShowStateHandler();
    showFailed.Raise();

    std::shared_ptr<IAdResult> result = currentProvider ? currentProvider->AnyCurrentResult() : nullptr;
    std::string description = reason;
    if (currentProvider) {
        description += " Provider was: " + ClassName(currentProvider);
        if (result)
            description.insert(0, result->ErrorDescription());
    } else {
        Log::InfoFormat("[{0}:{1}] Show failed with reason: {2}", Tag, ControllerName(), reason);
    }
    if (!result)
        result = MakeDefaultResult();
    result->SetWasSuccess(false);
    result->SetErrorDescription(description);
    HandleFinish(std::move(result));
}

void AdUnitControllerBase::HandleFinish(std::shared_ptr<IAdResult> result)
{
    isCurrentlyShowing = false;
    isShowPending = false;
    if (!result)
        result = MakeDefaultResult();
    if (const IAdUnitProviderBase* provider = showProvider ? showProvider : currentProvider)
        result->SetProviderType(Engine::DynamicTypeOf(typeid(*provider)));
    Log::InfoFormat("[{0}:{1}] Finished state reached with result :{2}", Tag, ControllerName(), *result);
    providerStates.End();
    DetachShowStateHandler();
    if (currentSelector)
        currentSelector->OnFinished(*result);
    InvokeFinished(*result);
    RunDelayedExecutions();
}

Engine::Task<> AdUnitControllerBase::RunDelayedExecutions()
{
    co_await NextFrame();
    if (std::exchange(isReadyHeldBack, false))
        TellReady();
    co_await NextFrame();
    if (prepareOnFinished && !cancellation.IsRequested())
        DelayedPrepareCall(currentPlacement);
}

} // namespace Halvern::Advertisements
