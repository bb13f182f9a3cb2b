#include "Platform/Consent/ConsentService.h"

#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IConsentView.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <iterator>

namespace Halvern {
namespace Privacy {
namespace {

// In the order in which the views ask.
constexpr ConsentType ConsentPriority[] = {ConsentType::Legal, ConsentType::AdvertisingIdentifier};

bool HasAny(ConsentType types, ConsentType wanted)
{
    return (types & wanted) != ConsentType::None;
}

std::ptrdiff_t PriorityOf(ConsentType types)
{
    return std::ranges::find_if(ConsentPriority, [types](ConsentType type) { return HasAny(types, type); })
        - std::begin(ConsentPriority);
}

std::string SummaryOf(const ConsentViewResult& result)
{
    if (!result.Error.empty())
        return "an error: '" + result.Error + "'.";
    std::string text;
    for (const Consent& consent : result.Consents)
        text += Format("\n{0} : {1} : {2}", consent.Type, consent.ServiceIdentifier, consent.Status);
    return text;
}

} // namespace

void ConsentService::Initialize()
{
    configNode = Core::Config().GetDeserializedPropertyTree<ConsentConfigNode>(ConsentConfigNode::ConfigKey);
    if (!Core::Config().ContainsPropertyTreeKey(ConsentConfigNode::ConfigKey))
        return Log::Error("'ConsentConfigNode' is not set up. This is required for ConsentService to work.");
    CreateConsentViewInfos();
    AskForConsentAutomatically();
}

void ConsentService::Deinitialize()
{
    consentViewInfos.clear();
    supportedConsentTypes = ConsentType::None;
    askedTypes.clear();
}

void ConsentService::CreateConsentViewInfos()
{
    for (const ConsentTypeViewConfiguration& entry : configNode->consentTypeViewConfigurations) {
        if (entry.consentViewTypeName.empty())
            continue;
        const Engine::Type* type = ReflectionUtility::GetTypeIncludingFormerNames(entry.consentViewTypeName);
        if (!type || !type->CanCreate() || !type->Is(Engine::TypeOf<IConsentView>())) {
            Log::ErrorFormat("ConsentService consent view type '{0}' not found. Check 'ConsentConfigNode'.",
                entry.consentViewTypeName);
            continue;
        }
        auto info = std::ranges::find(consentViewInfos, type, &ConsentViewInfo::type);
        if (info == consentViewInfos.end())
            info = consentViewInfos.insert(info, {type});
        info->consentTypes = info->consentTypes | entry.consentType;
        supportedConsentTypes = supportedConsentTypes | entry.consentType;
    }
    std::ranges::stable_sort(
        consentViewInfos, {}, [](const ConsentViewInfo& info) { return PriorityOf(info.consentTypes); });
}

void ConsentService::AskForConsentAutomatically()
{
    Log::Info("ConsentService AskForConsentAutomatically");
    ConsentType automatic = ConsentType::None;
    for (const ConsentTypeViewConfiguration& entry : configNode->consentTypeViewConfigurations) {
        if (entry.askForConsentAutomatically && !entry.consentViewTypeName.empty())
            automatic = automatic | entry.consentType;
    }
    if (automatic != ConsentType::None)
        AskForConsentAsync(automatic);
}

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

bool ConsentService::DidAskForConsent(ConsentType consentType) const
{
    return consentType != ConsentType::None && std::ranges::all_of(ConsentPriority, [=, this](ConsentType type) {
        return !HasAny(type, consentType) || askedTypes.contains(type);
    });
}

Engine::Task<ConsentViewResult> ConsentService::AskForConsentAsync(ConsentType consentType)
{
    const ConsentType unsupported = Without(consentType, supportedConsentTypes);
    if (unsupported != ConsentType::None) {
        Log::ErrorFormat("ConsentService AskForConsentAsync unable to ask for consent of type '{0}'. Supported consent "
                         "types are '{1}'. Configure consent views for missing types in 'ConsentConfigNode'.",
            unsupported, supportedConsentTypes);
        co_return Fail("Unable to ask for consent. Unsupported consent type.");
    }

    ConsentViewResult all;
    for (const ConsentViewInfo& info : std::vector(consentViewInfos)) {
        if (!HasAny(info.consentTypes, consentType))
            continue;
        const std::string viewName = info.type->ShortName();
        Log::InfoFormat("ConsentService AskForConsentAsync for type {0} using view {1}.", info.consentTypes, viewName);
        const auto view = ReflectionUtility::CreateInstance<IConsentView>(info.type);
        if (Without(info.consentTypes, view->SupportedConsentTypes()) != ConsentType::None) {
            Log::ErrorFormat("ConsentService AskForConsentAsync '{0}' does not support consent types '{1}'. Asking for "
                             "consent type '{2}' failed. Fix configuration in 'ConsentConfigNode'.",
                viewName, Without(consentType, view->SupportedConsentTypes()), consentType);
            co_return Fail("Configuration error. Invalid consent type for view.");
        }
        const ConsentViewResult result = co_await view->Show();
        Log::Info([&] {
            return Format("ConsentService AskForConsentAsync for type {0} using view {1}. Result is {2}",
                info.consentTypes, viewName, SummaryOf(result));
        });
        if (result.Error.empty()) {
            all.Consents.insert(all.Consents.end(), result.Consents.begin(), result.Consents.end());
            continue;
        }
        askedTypes.insert(info.consentTypes);
        askForConsentFailed.Raise(result.Error);
        all.ConsentErrors.emplace(info.consentTypes, result.Error);
    }
    ApplyConsentChange(all.Consents);
    if (!all.ConsentErrors.empty())
        all.Error = "Error while showing consents in at least one consent view.";
    co_return all;
}

ConsentViewResult ConsentService::Fail(const std::string& error)
{
    askForConsentFailed.Raise(error);
    return {.Error = error};
}

Engine::Task<ConsentViewResult> ConsentService::OpenConsentManagementAsync()
{
    const auto info = std::ranges::find(consentViewInfos, ConsentType::Legal, &ConsentViewInfo::consentTypes);
    if (info == consentViewInfos.end())
        co_return {.Error = "Unable to open consent management: legal consent view is not configured."};
    const auto view = ReflectionUtility::CreateInstance<IConsentView>(info->type);
    ConsentViewResult result = co_await view->ShowLegalConsentManagement();
    if (result.Error.empty())
        ApplyConsentChange(result.Consents);
    co_return result;
}

void ConsentService::ApplyConsentChange(const std::vector<Consent>& changed)
{
    std::vector<ConsentType> types;
    for (const Consent& consent : changed) {
        if (std::ranges::find(types, consent.Type) == types.end()) {
            types.push_back(consent.Type);
            askedTypes.insert(consent.Type);
        }
        if (!consent.ServiceIdentifier.empty()) {
            const auto known = std::ranges::find(consents, consent.ServiceIdentifier, &Consent::ServiceIdentifier);
            if (known == consents.end())
                consents.push_back(consent);
            else
                *known = consent;
        }
        consentStatusChanged.Raise(consent.Type, consent.ServiceIdentifier, consent.Status);
    }
    for (const ConsentType type : types)
        consentChanged.Raise(type);
}

} // namespace Privacy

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
