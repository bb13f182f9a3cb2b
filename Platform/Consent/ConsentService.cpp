/*
 * Asks the player for consent through the configured views and keeps the answers. Initialize
 * builds a list of views sorted by priority, and AskForConsentAsync walks it, awaiting Ask for
 * each view that covers a requested type. Open questions are kept in the current world and not in
 * the service, so a service started later joins a question that is still on screen. Answers pass
 * through Store, which raises the status events, and TellOfChange then raises ConsentChanged.
 * Failed and unsupported types count as asked too, so DidAskForConsent means that the waiting is
 * over, not that consent was given.
 */
#include "Platform/Consent/ConsentService.h"

#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IConsentView.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <exception>
#include <iterator>
#include <map>
#include <utility>

namespace Halvern {
namespace Privacy {
namespace {

// In the order in which the views ask.
constexpr ConsentType ConsentPriority[] = {ConsentType::Legal, ConsentType::AdvertisingIdentifier};

bool HasAny(ConsentType types, ConsentType wanted)
{
    return (types & wanted) != ConsentType::None;
}

// Index of the first priority type found in the mask. A mask with Legal gives 0 whatever else it
// holds, AdvertisingIdentifier alone gives 1, and a mask with neither gives 2, the end of the
// array, and so sorts last.
std::ptrdiff_t PriorityOf(ConsentType types)
{
    return std::ranges::find_if(ConsentPriority, [types](ConsentType type) { return HasAny(types, type); })
        - std::begin(ConsentPriority);
}

// It outlives the services that have asked it: the player answers once, and whoever starts meanwhile waits for the same
// answer.
struct OpenQuestion {
    // Shared ownership keeps the view alive for as long as its entry stays in the map.
    std::shared_ptr<IConsentView> view;
    Engine::Task<ConsentViewResult> answer;

    // An abandoned task counts as closed, just like a finished one, so Ask then shows a new view
    // instead of awaiting it.
    bool IsOpen() const { return !answer.IsDone() && !answer.IsAbandoned(); }
};
struct OpenQuestions {
    // Keyed by view type and screen, so the question and the management screen of one view can be
    // open side by side.
    std::map<std::pair<const Engine::Type*, ConsentScreen>, OpenQuestion> byScreen;

    // Goes by what the view supports, not by what it is configured for: an open view configured
    // for Legal also concerns the advertising identifier if it supports both.
    bool Concern(ConsentType type) const
    {
        return std::ranges::any_of(byScreen, [type](const auto& entry) {
            return entry.second.IsOpen() && HasAny(entry.second.view->SupportedConsentTypes(), type);
        });
    }
};

std::string SummaryOf(const ConsentViewResult& result)
{
    if (!result.Error.empty())
        return "an error: '" + result.Error + "'.";
    std::string text;
    for (const Consent& consent : result.Consents)
        text += Format("\n{0} : {1} : {2}", consent.Type, consent.ServiceIdentifier, consent.Status);
    return text;
}

constexpr const char* InvalidView = "Configuration error. Invalid consent type for view.";

} // namespace

void ConsentService::Initialize()
{
    askedTypes = ConsentType::None; // Whoever asked before this found no views.
    configNode = Core::Config().GetDeserializedPropertyTree<ConsentConfigNode>(ConsentConfigNode::ConfigKey);
    // Without the key there are no views, so a later request for any type ends in the
    // unsupported-type error and counts as asked.
    if (!Core::Config().ContainsPropertyTreeKey(ConsentConfigNode::ConfigKey))
        return Log::Error("'ConsentConfigNode' is not set up. This is required for ConsentService to work.");
    CreateConsentViewInfos();
    // Takes up status changes that come from outside the views. While a question about the type is
    // open, the change is left to that question's answer. A type with an empty view name already
    // counts as asked, so it is the first test that keeps it out: its status here is Unavailable,
    // which a reported Granted does not match.
    if (auto* advertisingId = Core::GetService<IAdvertisingIdService>())
        advertisingIdChanges = advertisingId->ConsentStatusChanged().Subscribe([this](ConsentStatus status) {
            constexpr ConsentType type = ConsentType::AdvertisingIdentifier;
            // Without a view it stays unavailable, whatever the phone tells.
            if (AdvertisingIdentifierStatus() == status && DidAskForConsent(type)
                && !Engine::World::Current().Room<OpenQuestions>().Concern(type))
                Accept({{type, "", status}});
        });
    // Needs the view list from above, since types missing from it are refused as unsupported.
    AskForConsentAutomatically();
    const auto& questions = Engine::World::Current().Room<OpenQuestions>().byScreen;
    if (std::ranges::any_of(questions,
            [](const auto& entry) { return entry.first.second == ConsentScreen::Management && entry.second.IsOpen(); }))
        OpenConsentManagementAsync(); // It lies open since before a restart, and its answer counts.
}

// The stored consents stay, so GetConsents can still answer from them. Open questions are not
// touched either, which lets the next Initialize find them.
void ConsentService::Deinitialize()
{
    advertisingIdChanges.End();
    consentViewInfos.clear();
    supportedConsentTypes = ConsentType::None;
    askedTypes = ConsentType::None;
}

void ConsentService::CreateConsentViewInfos()
{
    for (const ConsentTypeViewConfiguration& entry : configNode->consentTypeViewConfigurations) {
        if (entry.consentViewTypeName.empty()) {
            askedTypes = askedTypes | entry.consentType; // Nobody will ask, so nobody is to wait for it.
            continue;
        }
        const Engine::Type* type = ReflectionUtility::GetTypeIncludingFormerNames(entry.consentViewTypeName);
        // An entry refused here adds to neither mask. Its type remains unasked until a request
        // runs into the unsupported-type branch of AskForConsentAsync.
        if (!type || !type->CanCreate() || !type->Is(Engine::TypeOf<IConsentView>())) {
            Log::ErrorFormat("ConsentService consent view type '{0}' not found. Check 'ConsentConfigNode'.",
                entry.consentViewTypeName);
            continue;
        }
        // Entries that name the same view are merged, so it is shown once for all of them: one for
        // Legal and one for AdvertisingIdentifier give a single info with both bits.
        auto info = std::ranges::find(consentViewInfos, type, &ConsentViewInfo::type);
        if (info == consentViewInfos.end())
            info = consentViewInfos.insert(info, {type});
        info->consentTypes = info->consentTypes | entry.consentType;
        supportedConsentTypes = supportedConsentTypes | entry.consentType;
    }
    // Stable, so views of equal priority keep their order from the configuration.
    std::ranges::stable_sort(
        consentViewInfos, {}, [](const ConsentViewInfo& info) { return PriorityOf(info.consentTypes); });
}

void ConsentService::AskForConsentAutomatically()
{
    Log::Info("ConsentService AskForConsentAutomatically");
    ConsentType automatic = ConsentType::None;
    for (const ConsentTypeViewConfiguration& entry : configNode->consentTypeViewConfigurations) {
        // Entries without a view are left out, as asking for them would raise an error for
        // something configured on purpose.
        if (entry.askForConsentAutomatically && !entry.consentViewTypeName.empty())
            automatic = automatic | entry.consentType;
    }
    // One request for all types makes the views appear one after another. Its task is not awaited
    // here; the outcome reaches others through the events.
    if (automatic != ConsentType::None)
        AskForConsentAsync(automatic);
}

// Takes exactly one type: None or a combination gives a warning and an empty list. The advertising
// identifier yields exactly one entry, read from its own service and not from the stored consents.
std::vector<Consent> ConsentService::GetConsents(ConsentType consentType)
{
    if (std::ranges::find(ConsentPriority, consentType) == std::end(ConsentPriority)) {
        Log::Warning("ConsentService GetConsents invalid 'consentType'. GetConsents method does not support "
                     "'consentType' parameter in form of bitmask.");
        return {};
    }
    if (consentType == ConsentType::AdvertisingIdentifier)
        return {{consentType, "", AdvertisingIdentifierStatus()}};
    std::vector<Consent> found;
    std::ranges::copy_if(
        consents, std::back_inserter(found), [=](const Consent& consent) { return consent.Type == consentType; });
    return found;
}

ConsentStatus ConsentService::AdvertisingIdentifierStatus() const
{
    // The pointer is tested because it is null until Initialize has run.
    const bool hasNoView = configNode
        && std::ranges::any_of(
            configNode->consentTypeViewConfigurations, [](const ConsentTypeViewConfiguration& entry) {
                return entry.consentType == ConsentType::AdvertisingIdentifier && entry.consentViewTypeName.empty();
            });
    if (hasNoView)
        return ConsentStatus::Unavailable;
    const auto* advertisingId = Core::GetService<IAdvertisingIdService>();
    return advertisingId ? advertisingId->GetCachedConsentStatus() : ConsentStatus::Unknown;
}

ConsentStatus ConsentService::GetConsentStatus(const std::string& serviceId) const
{
    const auto consent = std::ranges::find(consents, serviceId, &Consent::ServiceIdentifier);
    return consent == consents.end() ? ConsentStatus::Unknown : consent->Status;
}

// Every requested bit must have been asked. With only Legal asked, Legal gives true, Legal with
// AdvertisingIdentifier gives false, and None gives false as well.
bool ConsentService::DidAskForConsent(ConsentType consentType) const
{
    return consentType != ConsentType::None && Without(consentType, askedTypes) == ConsentType::None;
}

Engine::Task<ConsentViewResult> ConsentService::AskForConsentAsync(ConsentType consentType)
{
    ConsentViewResult all;
    ConsentType concerned = consentType;
    // The supported rest is still asked. If only Legal has a view and both types are requested,
    // the identifier is counted as asked with an error and the Legal view is shown all the same.
    if (const ConsentType unsupported = Without(consentType, supportedConsentTypes); unsupported != ConsentType::None) {
        Log::ErrorFormat("ConsentService AskForConsentAsync unable to ask for consent of type '{0}'. Supported consent "
                         "types are '{1}'. Configure consent views for missing types in 'ConsentConfigNode'.",
            unsupported, supportedConsentTypes);
        all.Error = "Unable to ask for consent. Unsupported consent type.";
        CountAsAsked(unsupported, all.Error);
    }
    // Loops over a copy, because Deinitialize may clear the list while a view's answer is awaited.
    for (const ConsentViewInfo& info : std::vector(consentViewInfos)) {
        if (!HasAny(info.consentTypes, consentType))
            continue;
        // A view may cover more than was requested, and listeners are to hear of those types too.
        concerned = concerned | info.consentTypes;
        const std::string viewName = info.type->ShortName();
        Log::InfoFormat("ConsentService AskForConsentAsync for type {0} using view {1}.", info.consentTypes, viewName);
        const ConsentViewResult result = co_await Ask(info, ConsentScreen::Question, consentType);
        // This error is passed on as it stands. Others are kept by view in ConsentErrors and do
        // not stop the remaining views.
        if (result.Error == InvalidView)
            all.Error = result.Error;
        Log::Info([&] {
            return Format("ConsentService AskForConsentAsync for type {0} using view {1}. Result is {2}",
                info.consentTypes, viewName, SummaryOf(result));
        });
        concerned = concerned | Store(result.Consents);
        all.Consents.insert(all.Consents.end(), result.Consents.begin(), result.Consents.end());
        if (!result.Error.empty())
            all.ConsentErrors.emplace(info.consentTypes, result.Error);
        CountAsAsked(info.consentTypes, result.Error);
    }
    // Told once, after the last view, although the status events were raised view by view.
    TellOfChange(concerned);
    if (all.Error.empty() && !all.ConsentErrors.empty())
        all.Error = "Error while showing consents in at least one consent view.";
    co_return all;
}

Engine::Task<ConsentViewResult> ConsentService::OpenConsentManagementAsync()
{
    // Matches a view whose merged types are Legal and nothing else.
    const auto info = std::ranges::find(consentViewInfos, ConsentType::Legal, &ConsentViewInfo::consentTypes);
    if (info == consentViewInfos.end())
        co_return {.Error = "Unable to open consent management: legal consent view is not configured."};
    ConsentViewResult result = co_await Ask(*info, ConsentScreen::Management, ConsentType::Legal);
    // Unlike in AskForConsentAsync, a failure here leaves Legal uncounted and raises no event; the
    // caller learns of it from the result.
    if (result.Error.empty()) {
        CountAsAsked(ConsentType::Legal);
        TellOfChange(ConsentType::Legal | Store(result.Consents));
    }
    co_return result;
}

// The info is taken by value, since the coroutine may be suspended while the list it came from is
// cleared.
Engine::Task<ConsentViewResult> ConsentService::Ask(ConsentViewInfo info, ConsentScreen screen, ConsentType requested)
{
    auto& questions = Engine::World::Current().Room<OpenQuestions>().byScreen;
    const std::pair key(info.type, screen);
    std::string problem;
    try {
        auto question = questions.find(key);
        if (question == questions.end() || !question->second.IsOpen()) {
            const std::shared_ptr<IConsentView> view = ReflectionUtility::CreateInstance<IConsentView>(info.type);
            const ConsentType supported = view->SupportedConsentTypes();
            // A view lacking even one of its configured types is refused as a whole. Configured
            // for both types but supporting Legal alone, it is not shown even for a Legal request.
            if (screen == ConsentScreen::Question && Without(info.consentTypes, supported) != ConsentType::None) {
                Log::ErrorFormat("ConsentService AskForConsentAsync '{0}' does not support consent types '{1}'. Asking "
                                 "for consent type '{2}' failed. Fix configuration in 'ConsentConfigNode'.",
                    info.type->ShortName(), Without(requested, supported), requested);
                co_return {.Error = InvalidView};
            }
            const auto answer = screen == ConsentScreen::Question ? view->Show() : view->ShowLegalConsentManagement();
            // Entered before it is awaited, so that whoever asks in the meantime finds it.
            question = questions.insert_or_assign(key, OpenQuestion{view, answer}).first;
        }
        // Awaited inside the try, so that an exception from the answer is caught here as well.
        co_return co_await question->second.answer;
    } catch (...) {
        problem = Exceptions::Current();
    }
    Log::ErrorFormat("ConsentService {0} has failed: {1}", info.type->ShortName(), problem);
    co_return {.Error = "The consent view has failed: " + problem};
}

// An empty list raises nothing, as no type is concerned.
void ConsentService::Accept(const std::vector<Consent>& changed)
{
    TellOfChange(Store(changed));
}

ConsentType ConsentService::Store(const std::vector<Consent>& changed)
{
    ConsentType types = ConsentType::None;
    for (const Consent& consent : changed)
        types = types | consent.Type;
    CountAsAsked(types); // First: whoever hears of one asks for it.
    for (const Consent& consent : changed) {
        // A consent without a service identifier is announced below but not kept. A known
        // identifier is overwritten in its place: with A and B stored, a new A leaves the order A,
        // B.
        if (!consent.ServiceIdentifier.empty()) {
            const auto known = std::ranges::find(consents, consent.ServiceIdentifier, &Consent::ServiceIdentifier);
            if (known == consents.end())
                consents.push_back(consent);
            else
                *known = consent;
        }
        // Raised as soon as each one is stored, so a listener to the first still sees the later
        // ones with their former status.
        consentStatusChanged.Raise(consent.Type, consent.ServiceIdentifier, consent.Status);
    }
    return types;
}

// Whatever came of it: nobody is to wait for an answer that will not come.
void ConsentService::CountAsAsked(ConsentType types, const std::string& error)
{
    // Set before the event, so that a listener to the failure already finds these types asked.
    askedTypes = askedTypes | types;
    if (!error.empty())
        askForConsentFailed.Raise(error);
}

// Raises one event for each single type, never a combined mask: Legal with AdvertisingIdentifier
// gives two events, Legal first.
void ConsentService::TellOfChange(ConsentType types)
{
    for (const ConsentType type : ConsentPriority) {
        if (HasAny(type, types))
            consentChanged.Raise(type);
    }
}

} // namespace Privacy

// Makes the configuration structs and the service known under their full names, with the field
// strings by which the configuration's members are described.
void DescribeConsentService(Engine::Types& types)
{
    using namespace Privacy;
    types.Add<ConsentTypeViewConfiguration>("Halvern.Privacy.ConsentTypeViewConfiguration")
        .Field("consentType", &ConsentTypeViewConfiguration::consentType)
        .Field("consentViewTypeName", &ConsentTypeViewConfiguration::consentViewTypeName)
        .Field("askForConsentAutomatically", &ConsentTypeViewConfiguration::askForConsentAutomatically);
    types.Add<ConsentConfigNode>("Halvern.Privacy.ConsentConfigNode")
        .Base<ConfigNode>()
        .Field("consentTypeViewConfigurations", &ConsentConfigNode::consentTypeViewConfigurations);
    types.Add<ConsentService>("Halvern.Privacy.ConsentService").Base<IConsentService>();
}

} // namespace Halvern
