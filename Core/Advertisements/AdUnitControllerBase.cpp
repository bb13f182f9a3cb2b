/*
 * Runs the life of one ad unit: it finds providers, lets a selector choose among them, prepares
 * the chosen one, shows it and reports the end. States of the current provider arrive in
 * StateChangedHandler, which turns them into events and callbacks; a show ends in HandleFinish,
 * whether it went well or not. While listeners are told, new requests are put off to a later
 * frame, so that no request changes the unit in the middle of a report. After
 * DeinitializeProviders requests do no more than answer with failure.
 */
#include "Core/Advertisements/AdUnitControllerBase.h"

#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Application/TimeTracker.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Text/ClassName.h"
#include "Engine/Base/MainThread.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace {

constexpr const char* HasStopped = "The services have stopped";

Engine::Task<> NextFrame()
{
    return Engine::Delay(0);
}

// The result must be kept in a named local: the hold lasts as long as that object, and one dropped
// at once would hold nothing.
Engine::Hold Take(Engine::Holdable& what)
{
    Engine::Hold hold;
    hold.Take(what);
    return hold;
}

// The list is emptied before the first call, so a callback that registers another one does not
// have it called in the same round. The arguments are not forwarded, since several callbacks share
// them.
template<class Callback, class... Args>
void CallAndDrop(std::vector<Callback>& callbacks, Args&&... args)
{
    for (const Callback& callback : std::exchange(callbacks, {}))
        Engine::World::Guard(nullptr, "a callback of an advertisement", [&] { callback(args...); });
}

} // namespace

AdUnitControllerBase::AdUnitControllerBase(const Engine::Type& resultType)
    : resultType(resultType)
{
}

AdUnitControllerBase::~AdUnitControllerBase()
{
    // Preparations of the selector and of its helpers end here too, while the providers still live.
    EndTasks();
    DropPreparation();
}

// Reads the unit's settings, creates the providers that the registry knows for it and fetches the
// selector.
void AdUnitControllerBase::InitializeProviders()
{
    const AdvertisementsConfigNode& settings = AdvertisementsConfigNode::Current();
    const AdvertisementsAdUnitConfiguration unit = settings.GetConfigForAdUnit(resultType);
    prepareOnFinished = unit.AutoPrepareOnFinished();
    retryPrepareOnFailed = unit.AutoPrepareOnPrepareFailed();

    std::vector<std::unique_ptr<IAdUnitProviderBase>> found;
    // A mark on the result type can name the provider type to look for. Without one, types
    // deriving from the result type itself are searched.
    const auto* mark = resultType.FindMark<AdUnitName>();
    for (const Engine::Type* type : Engine::Types::Registry().Deriving(mark ? *mark->providerType : resultType)) {
        if (!settings.useDummyProvidersOnDevice && type->Is(Engine::TypeOf<IDummyProvider>()))
            continue;
        // A provider that throws is logged and left out, and the rest of the unit works without
        // it.
        try {
            auto provider = Utility::ReflectionUtility::CreateInstance<IAdUnitProviderBase>(type);
            if (!provider)
                continue;
            provider->Initialize();
            found.push_back(std::move(provider));
        } catch (...) {
            Log::ErrorFormat("[{0}] Exception when initializing provider {1} {2}", ClassName(*this), type->ShortName(),
                Exceptions::Current());
        }
    }
    UseProviders(std::move(found));
    // Starts before the selector is set, which is fine only because PrepareAtStart waits for a
    // frame before it selects.
    if (unit.autoPrepare)
        PrepareAtStart();
    UseSelector(Core::GetService<IAdvertisementsService>()->GetSelector(resultType));
}

// Takes ownership. The plain pointers in providers are the candidates, in the given order;
// ownProviders keeps the objects alive, even those of an earlier call, so a pointer still held to
// one of them does not dangle.
void AdUnitControllerBase::UseProviders(std::vector<std::unique_ptr<IAdUnitProviderBase>> suppliedProviders)
{
    providers.clear();
    for (auto& provider : suppliedProviders) {
        providers.push_back(provider.get());
        ownProviders.push_back(std::move(provider));
    }
}

// Without a selector the unit lives on, but selection finds nothing and preparations fail.
void AdUnitControllerBase::UseSelector(std::unique_ptr<ISelector> selector)
{
    currentSelector = std::move(selector);
    if (!currentSelector)
        Log::ErrorFormat("{0} Selector returned from service was null.", LogPrefix("Initialize"));
}

void AdUnitControllerBase::DeinitializeProviders()
{
    // Set first, so that callbacks called below which ask for another show or preparation are
    // refused and start nothing.
    hasStopped = true;
    EndTasks();
    DropPreparation();
    // The candidates are taken away now but stopped last, after everyone who waits has been
    // answered.
    const AdProviders stopped = std::exchange(providers, {});
    SetCurrentProvider(nullptr);
    // Also when only a callback is left, so that nobody waits for a result that will not come.
    if (isCurrentlyShowing || isShowPending || !finishedCallback.empty())
        HandleShowFailed(HasStopped);
    if (!prepareResultCallback.empty())
        SendPrepareCallback(false);
    // Requests that were put off run now. Since hasStopped is set, they start nothing, and those
    // with a callback answer with failure.
    for (const auto& request : std::exchange(requests, {}))
        request();
    for (IAdUnitProviderBase* provider : stopped)
        Engine::World::Guard(nullptr, "a provider that stops", [&] { provider->Deinitialize(); });
}

AdState AdUnitControllerBase::CurrentState() const
{
    return currentProvider ? AdvertisementsExtensions::Ask(currentProvider, &IAdState::State) : AdState::Default;
}

std::shared_ptr<IAdResult> AdUnitControllerBase::CurrentResult() const
{
    return AdvertisementsExtensions::Ask(currentProvider, &IAdUnitProviderBase::AnyCurrentResult);
}

bool AdUnitControllerBase::IsCurrentProviderReady()
{
    if (currentProvider)
        return AdvertisementsExtensions::IsReady(currentProvider);
    Log::InfoFormat("[{0}] isReady returning false, as there is no provider (Selector not called? Or Prepare() not "
                    "called with auto prepare off, or no providers)",
        ClassName(*this));
    return false;
}

void AdUnitControllerBase::SetCurrentProvider(IAdUnitProviderBase* provider)
{
    if (provider != currentProvider && AdvertisementsConfigNode::Current().debugProviderStateChanges) {
        Log::InfoFormat("[{0}] Changing current provider to {1} isReady={2}", ClassName(*this), ClassName(provider),
            AdvertisementsExtensions::IsReady(provider));
    }
    currentProvider = provider;
}

std::string AdUnitControllerBase::LogPrefix(const std::string& operation) const
{
    return Format("[Advertisements:{0}{1}]", ClassName(*this), operation.empty() ? "" : ":" + operation);
}

// True means that the request has been kept and the caller must return. It is kept while listeners
// are being told, and also behind others that wait, so that the order holds. Due requests are
// exempt from the second rule: if the first of two makes a listener ask for a show, that show
// waits, but the second due request still goes ahead of it.
bool AdUnitControllerBase::PutOff(std::function<void()> request)
{
    if (!listeners.IsHeld() && (requests.empty() || dueRequests.IsHeld()))
        return false;
    requests.push_back(std::move(request));
    // Only the first of a batch starts the task; later ones join the same batch.
    if (requests.size() == 1)
        MakeRequests();
    return true;
}

Engine::Task<> AdUnitControllerBase::MakeRequests()
{
    co_await NextFrame();
    const Engine::Hold due = Take(dueRequests);
    // Emptied first, so requests that are put off meanwhile form a new batch with a frame of its
    // own.
    for (const auto& request : std::exchange(requests, {}))
        request();
}

// Preparing.

void AdUnitControllerBase::Prepare(const std::string& placement)
{
    // The lambda copies the placement, because the reference would be gone by the time it runs.
    if (hasStopped || PutOff([=, this] { Prepare(placement); }))
        return;
    if (IsShowingOrPending()) {
        Log::InfoFormat("{0} Prepare was called while showing or pending, is not allowed", LogPrefix("Prepare"));
        return;
    }
    // Noted even if a preparation is already running. That one goes on with its own placement, but
    // a later retry uses this one.
    currentPlacement = placement;
    if (IsPreparing())
        Log::InfoFormat("{0} Prepare() was already running, doing nothing", LogPrefix("Prepare"));
    else
        prepareTask = PrepareInternal(placement, PrepareKind::Ahead);
}

void AdUnitControllerBase::PrepareWithCallback(std::function<void(bool)> callback, const std::string& placement)
{
    if (hasStopped) // And may be gone before it could answer.
        return Engine::MainThread::Post([callback = std::move(callback)] { callback(false); });
    if (PutOff([=, this] { PrepareWithCallback(callback, placement); }))
        return;
    // Stored before the test, so both branches answer it. If Prepare refuses because of a show, it
    // stays in the list, and RunDelayedExecutions prepares for it afterwards.
    prepareResultCallback.push_back(std::move(callback));
    if (AdvertisementsExtensions::IsReady(currentProvider))
        SendPrepareCallback(true);
    else
        Prepare(placement);
}

Engine::Task<> AdUnitControllerBase::PrepareAtStart()
{
    co_await NextFrame();
    // A show or another preparation may have begun during the frame of waiting, and it takes
    // precedence.
    if (!IsShowingOrPending() && !IsPreparing())
        co_await PrepareInternal("initialPlacement", PrepareKind::Ahead);
}

// Finds a ready provider and makes it the current one. A preparation ahead reports Preparing and
// Ready itself; one for a show leaves that out, since the show follows at once. Failure is
// reported in both cases.
Engine::Task<> AdUnitControllerBase::PrepareInternal(std::string placement, PrepareKind kind)
{
    if (providers.empty()) {
        Log::InfoFormat("{0} No providers were found.", LogPrefix("PrepareInternal"));
        StateChangedHandler(AdState::PrepareFailed);
        co_return;
    }
    const Utility::TimeTracker tracker;
    currentPlacement = placement;
    DropPreparation();
    // Taken after DropPreparation, which cancels the preparation before and puts a new
    // cancellation in place. Taken earlier, it would be the one just requested.
    const Engine::Cancellation cancellation = prepareCancellation;
    const AdState state = CurrentState();
    if (kind == PrepareKind::Ahead
        && (state == AdState::PreInitialization || state == AdState::Finished || state == AdState::Default))
        StateChangedHandler(AdState::Preparing);

    IAdUnitProviderBase* provider = nullptr;
    try {
        provider = co_await SelectProviderWithReadiness(placement, kind, cancellation);
    } catch (...) {
        Log::ErrorFormat("{0}: Exception while preparing {1}.",
            LogPrefix(kind == PrepareKind::ForShow ? "Show" : "Prepare"), Exceptions::Current());
    }
    // Whoever cancelled has taken over, so this run must neither change the provider nor report
    // anything.
    if (cancellation.IsRequested())
        co_return;
    SetCurrentProvider(provider);
    if (!provider) {
        Log::InfoFormat("{0} Selector {1} returned null after {2}.", LogPrefix("PrepareInternal"),
            ClassName(currentSelector.get()), tracker);
        StateChangedHandler(AdState::PrepareFailed);
        co_return;
    }
    // A success ends the series of growing delays.
    retryDelayInterval = ShortestRetryDelay;
    if (kind == PrepareKind::Ahead)
        StateChangedHandler(AdState::Ready);
}

// Asks the selector again and again, each time without the providers that have failed. With A, B
// and C, a timeout of A leaves B and C to choose from. Null comes back when the selector declines
// or throws, when the candidates run out or on cancellation.
Engine::Task<IAdUnitProviderBase*> AdUnitControllerBase::SelectProviderWithReadiness(
    std::string placement, PrepareKind kind, Engine::Cancellation cancellation)
{
    AdProviders candidates = providers;
    while (!candidates.empty() && currentSelector) {
        IAdUnitProviderBase* provider = nullptr;
        try {
            provider = co_await currentSelector->SelectProvider(
                candidates, placement, kind == PrepareKind::ForShow, cancellation);
        } catch (const Engine::Cancelled&) {
        } catch (const std::exception& exception) {
            Log::ErrorFormat("{0} SelectProvider on {1} threw an exception {2}", LogPrefix(),
                ClassName(currentSelector.get()), exception.what());
        }
        if (!provider || cancellation.IsRequested())
            co_return nullptr;

        SetCurrentProvider(provider);
        // A filtered subscription for the time of preparing; FollowStates replaces it with the
        // full one once the provider is ready.
        providerStates = provider->StateChanged().Subscribe([this](AdState state) {
            // Its failure is not the unit's, since the next one may be ready; nor is a show that has been given up.
            if (state == AdState::Preparing || state == AdState::Ready)
                StateChangedHandler(state);
        });
        const bool isReady = co_await AdvertisementsExtensions::PrepareOrTimeout(provider, placement, cancellation);
        if (cancellation.IsRequested())
            co_return nullptr;
        if (isReady) {
            FollowStates(*provider);
            co_return provider;
        }
        // Late states of a provider that has failed must not be taken for those of the next.
        StopListeningToProvider();
        SetCurrentProvider(nullptr);
        if (std::erase(candidates, provider) == 0) // The selector insists on one that has failed already.
            break;
    }
    co_return nullptr;
}

void AdUnitControllerBase::DropPreparation()
{
    StopListeningToProvider();
    prepareTask.reset();
    // The old cancellation is requested and a fresh one left behind. Were the old one kept, the
    // next preparation would start out cancelled.
    std::exchange(prepareCancellation, {}).Request();
}

Engine::Task<> AdUnitControllerBase::DelayedPrepareCall()
{
    // The last one that asks sets the time: one preparation can report several failures.
    std::exchange(retryCancellation, {}).Request();
    co_await Engine::Delay(retryDelayInterval / 1000.0, retryCancellation);
    // Doubles the delay for the next time and keeps the old value for the log: a wait of 1000 ms
    // would be followed by 2000 ms, up to LongestRetryDelay.
    const int waited = std::exchange(retryDelayInterval, std::min(2 * retryDelayInterval, LongestRetryDelay));
    Log::InfoFormat(
        "{0} Retrying prepare after {1} ms, increasing time to {2}", LogPrefix(), waited, retryDelayInterval);
    // Goes through the public request, so the retry is dropped if a show, another preparation or
    // the end of the services came first.
    Prepare(currentPlacement);
}

// Answers all waiting callbacks and not just the latest, each of them once. The event goes to its
// subscribers every time.
void AdUnitControllerBase::SendPrepareCallback(bool isReady)
{
    const Engine::Hold told = Take(listeners);
    CallAndDrop(prepareResultCallback, isReady);
    availabilityChanged.Raise(isReady);
}

void AdUnitControllerBase::TellReady()
{
    // This hold spans both reports, so a request from a callback waits until the listeners of
    // ready have heard too.
    const Engine::Hold told = Take(listeners);
    SendPrepareCallback(true);
    ready.Raise();
}

// Showing.

void AdUnitControllerBase::ShowWithCallback(std::function<void(IAdResult&)> callback, const std::string& placement)
{
    if (hasStopped) {
        currentPlacement = placement;
        // The default result is made here, while the unit lives; the posted call then needs
        // nothing of the unit.
        if (callback) // The unit may be gone before it could answer.
            Engine::MainThread::Post([callback = std::move(callback), result = MakeDefaultResult()] {
                result->SetErrorDescription(HasStopped);
                callback(*result);
            });
        return;
    }
    // During a show the request is not put off, for it will not start another one: its callback
    // joins the running show.
    if (!IsShowingOrPending() && PutOff([=, this] { ShowWithCallback(callback, placement); }))
        return;
    // Stored even if the request is ignored below, so the caller gets the result of the show that
    // is under way.
    if (callback)
        finishedCallback.push_back(std::move(callback));
    if (IsShowingOrPending()) {
        showIgnoredCount++;
        Log::InfoFormat(
            "{0} Show was called while showing or pending, ignoring (count={1}).", LogPrefix("Show"), showIgnoredCount);
        return;
    }
    currentPlacement = placement;
    ShowAsync(placement);
}

Engine::Task<> AdUnitControllerBase::ShowAsync(std::string placement)
{
    // Set before any waiting, so that a Prepare or Show coming in meanwhile is turned away.
    isShowPending = true;
    if (AdvertisementsExtensions::IsReady(currentProvider)) {
        DropPreparation(); // What it finds would come when nobody expects it any more.
    } else {
        // A preparation that is already running is awaited rather than started over. If it finds
        // nothing, ShowInternal meets a null provider and reports the failure.
        if (!IsPreparing())
            prepareTask = PrepareInternal(placement, PrepareKind::ForShow);
        co_await *prepareTask;
    }
    if (isShowPending && !isCurrentlyShowing) // A banner may have been hidden meanwhile, and shown again.
        ShowInternal(placement);
}

void AdUnitControllerBase::ShowInternal(const std::string& placement)
{
    if (!currentProvider) {
        Log::InfoFormat("[Advertisements:{0}:{1}] Current provider is null (returned from selector {2}), cannot show.",
            "ShowInternal", ClassName(*this), ClassName(currentSelector.get()));
        HandleShowFailed("No provider available");
        return;
    }
    Log::InfoFormat("{0} Calling Show() using provider '{1}'.", LogPrefix("ShowInternal"), ClassName(currentProvider));
    // Remembered so that HandleShowFailed can tell a result left over from the last show from one
    // made for this one.
    previousResult = CurrentResult();
    // Set before the provider is called, because it may report states, even the end, from within
    // Show.
    isCurrentlyShowing = true;
    try {
        // Needed again here: dropping the preparation in ShowAsync, or the end of an earlier show,
        // has stopped the listening.
        FollowStates(*currentProvider);
        willShow.Raise();
        currentProvider->Show(placement);
    } catch (...) {
        const std::string problem = Exceptions::Current();
        Log::ErrorFormat("{0} Exception while showing {1}.", LogPrefix("ShowInternal"), problem);
        if (isCurrentlyShowing) // It may have reported the end before.
            HandleShowFailed("Exception while showing: " + problem);
    }
}

void AdUnitControllerBase::FollowStates(IAdUnitProviderBase& provider)
{
    providerStates = provider.StateChanged().Subscribe([this](AdState state) { StateChangedHandler(state); });
}

// Updates the unit and raises the specific event first; stateChanged comes last. On Finished, its
// listeners therefore hear of the state after the result has been delivered.
void AdUnitControllerBase::StateChangedHandler(AdState newState)
{
    const Engine::Hold told = Take(listeners);
    if (newState == AdState::WillShow || newState == AdState::Showing || newState == AdState::Finished) {
        Log::InfoFormat("{0} StateChangedHandler newState={1} provider={2} showPending={3} isShowing={4}", LogPrefix(),
            newState, ClassName(currentProvider), isShowPending, isCurrentlyShowing);
    }
    switch (newState) {
    case AdState::Preparing:
        // A provider may prepare its next ad during a show, which is not announced.
        if (!isCurrentlyShowing)
            preparing.Raise();
        break;
    case AdState::PrepareFailed:
        prepareFailed.Raise();
        SendPrepareCallback(false);
        if (retryPrepareOnFailed && !providers.empty())
            DelayedPrepareCall();
        break;
    case AdState::Ready:
        // Ready during a show is held back until the frame after its end, when
        // RunDelayedExecutions tells it.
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
        HandleFinish(CurrentResult());
        break;
    // These change nothing in the unit and are only passed on.
    case AdState::PreInitialization:
    case AdState::Hidden:
    case AdState::Default:
        break;
    }
    stateChanged.Raise(newState);
}

// Ends a show that did not succeed. It takes the same way out as a good one, so callbacks get a
// result here too.
void AdUnitControllerBase::HandleShowFailed(const std::string& reason)
{
    isCurrentlyShowing = false;
    isShowPending = false;
    const Engine::Hold told = Take(listeners);
    showFailed.Raise();

    std::shared_ptr<IAdResult> result = CurrentResult();
    if (!result || result == previousResult) // It has none for this show.
        result = MakeDefaultResult();
    result->SetWasSuccess(false);
    // Appends to what the provider has written: "Timeout. " becomes "Timeout. Show Failed Provider
    // was: " and the class name. Without a provider the last part is left out.
    result->SetErrorDescription(
        result->ErrorDescription() + reason + (currentProvider ? " Provider was: " + ClassName(currentProvider) : ""));
    HandleFinish(std::move(result));
}

void AdUnitControllerBase::HandleFinish(std::shared_ptr<IAdResult> result)
{
    isCurrentlyShowing = false;
    isShowPending = false;
    // From here on the provider cannot report the end of the same show a second time.
    StopListeningToProvider();
    if (!result)
        result = MakeDefaultResult();
    // Records the concrete class, not the interface. The test for null is needed, since typeid of
    // a dereferenced null pointer throws.
    if (const IAdUnitProviderBase* provider = currentProvider)
        result->SetProviderType(Engine::DynamicTypeOf(typeid(*provider)));
    Log::InfoFormat("{0} Finished state reached with result :{1}", LogPrefix(), *result);
    InvokeFinished(*result);
    RunDelayedExecutions();
}

void AdUnitControllerBase::InvokeFinished(IAdResult& result)
{
    // The selector hears first, so it knows the outcome before a listener can ask for the next
    // show.
    if (currentSelector)
        Engine::World::Guard(nullptr, "a selector that hears of a show", [&] { currentSelector->OnFinished(result); });
    const Engine::Hold told = Take(listeners);
    RaiseFinished(result);
    SendResultCallback(result);
}

void AdUnitControllerBase::SendResultCallback(IAdResult& result)
{
    const Engine::Hold told = Take(listeners);
    CallAndDrop(finishedCallback, result);
}

// Follow-up work in two steps: a frame after the end the held-back Ready is told, and a frame
// later the next preparation is requested.
Engine::Task<> AdUnitControllerBase::RunDelayedExecutions()
{
    co_await NextFrame();
    if (std::exchange(isReadyHeldBack, false))
        TellReady();
    co_await NextFrame();
    // Callbacks still in the list came during the show or were not answered by a Ready, so a
    // preparation is due even if the settings do not ask for one.
    if (prepareOnFinished || !prepareResultCallback.empty())
        DelayedPrepareCall();
}

} // namespace Halvern::Advertisements
