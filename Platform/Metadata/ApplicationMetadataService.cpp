/*
 * Answers which identifier the application has and where its privacy policy and terms of service
 * are found. Initialize fetches the identifier and the configuration node once, and the getters
 * work from what it has kept. For the urls FindUrl chooses between the entry for the system's
 * language and the usual one. The function at the end registers the enumerations, the
 * configuration types and the service with the engine.
 */
#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"
#include "Platform/Metadata/ApplicationMetadataConfigNode.h"
#include "Platform/Metadata/StoreVariants.h"

#include <strings.h>

#include <algorithm>
#include <memory>
#include <string>

namespace Halvern {
namespace Metadata {
namespace {

class ApplicationMetadataService final : public CoreService<IApplicationMetadataService> {
public:
    static constexpr const char* MobileViewUrlSuffix = "?layout=mobile";

    std::string StoreApplicationIdentifier() const override { return applicationIdentifier; }
    std::string GetPrivacyPolicyUrl(bool shouldGetMobileView) const override
    {
        return FindUrl(
            configNode->privacyPolicyUrl, &LocalizedPrivacyPolicyUrls::privacyPolicyUrl, shouldGetMobileView);
    }
    std::string GetTermsOfServiceUrl(bool shouldGetMobileView) const override
    {
        return FindUrl(
            configNode->termsOfServiceUrl, &LocalizedPrivacyPolicyUrls::termsOfServiceUrl, shouldGetMobileView);
    }

private:
    // Until this has run, the identifier is empty and the node holds its defaults.
    void Initialize() override
    {
        applicationIdentifier = Engine::Application::Identifier();
        configNode = Core::Config().GetDeserializedPropertyTree<ApplicationMetadataConfigNode>(
            ApplicationMetadataConfigNode::ConfigKey);
    }
    void Deinitialize() override { }

    // Kind is a pointer to member that picks the field of a localized entry, so both getters share
    // one search. Usual has to be the same field of the node itself, or the fallback would be the
    // wrong document.
    std::string FindUrl(
        const std::string& usual, std::string LocalizedPrivacyPolicyUrls::* kind, bool shouldGetMobileView) const
    {
        // Asked for on each call and not kept, so the url follows whatever language the provider
        // reports at that time.
        const std::string& language = SystemLocaleProvider::CultureInfo().TwoLetterISOLanguageName;
        // Case is ignored, so an entry "EN" serves the language "en". With two entries for one
        // language the first wins.
        const auto localized = std::ranges::find_if(configNode->localizedUrls,
            [&](const auto& urls) { return strcasecmp(urls.isoLanguageCode.c_str(), language.c_str()) == 0; });
        // The usual url is for languages without an entry. The field of a matching entry is taken
        // as it stands, even when it is empty.
        const std::string& url = localized == configNode->localizedUrls.end() ? usual : (*localized).*kind;
        // For the mobile view "site/terms" becomes "site/terms?layout=mobile".
        return url + (shouldGetMobileView ? MobileViewUrlSuffix : "");
    }

    std::string applicationIdentifier;
    // An empty node to begin with, so that a getter called before Initialize does not dereference
    // null.
    std::shared_ptr<const ApplicationMetadataConfigNode> configNode = std::make_shared<ApplicationMetadataConfigNode>();
};

} // namespace
} // namespace Metadata

void DescribeApplicationMetadata(Engine::Types& types)
{
    using namespace Metadata;
    using Metadata::Store; // Not the namespace of purchases.
    // A store added to the enumeration needs its name here too, or it is not registered with the
    // others.
    types.AddEnumeration<Store>("Halvern.Metadata.Store",
        {{"invalid", Store::invalid}, {"ios", Store::ios}, {"google_play", Store::google_play},
            {"amazon", Store::amazon}, {"samsung", Store::samsung}, {"huawei", Store::huawei},
            {"xiaomi", Store::xiaomi}, {"steam", Store::steam}, {"azerion", Store::azerion},
            {"epic_android", Store::epic_android}, {"one_store", Store::one_store}, {"nintendo", Store::nintendo},
            {"windows", Store::windows}, {"webgl", Store::webgl}, {"bemobi", Store::bemobi}, {"now_gg", Store::now_gg},
            {"epic", Store::epic}, {"crazy_games", Store::crazy_games}, {"other", Store::other}});
    types.AddEnumeration<StorePlatform>("Halvern.Metadata.StorePlatform",
        {{"Unknown", StorePlatform::Unknown}, {"Any", StorePlatform::Any}, {"None", StorePlatform::None},
            {"Apple", StorePlatform::Apple}, {"Android", StorePlatform::Android}, {"WebGL", StorePlatform::WebGL},
            {"NintendoSwitch", StorePlatform::NintendoSwitch}, {"DesktopWindows", StorePlatform::DesktopWindows},
            {"DesktopMac", StorePlatform::DesktopMac}, {"Steam", StorePlatform::Steam}});
    types.Add<LocalizedPrivacyPolicyUrls>("Halvern.Metadata.LocalizedPrivacyPolicyUrls")
        .Field("isoLanguageCode", &LocalizedPrivacyPolicyUrls::isoLanguageCode)
        .Field("privacyPolicyUrl", &LocalizedPrivacyPolicyUrls::privacyPolicyUrl)
        .Field("termsOfServiceUrl", &LocalizedPrivacyPolicyUrls::termsOfServiceUrl);
    types.Add<ApplicationMetadataConfigNode>("Halvern.Metadata.ApplicationMetadataConfigNode")
        .Base<ConfigNode>()
        .With(ImportedIdPlatformConstraintAttribute(StorePlatform::Apple))
        .Field("termsOfServiceUrl", &ApplicationMetadataConfigNode::termsOfServiceUrl)
        .Field("privacyPolicyUrl", &ApplicationMetadataConfigNode::privacyPolicyUrl)
        .Field("localizedUrls", &ApplicationMetadataConfigNode::localizedUrls)
        .Field("appStoreId", &ApplicationMetadataConfigNode::appStoreId, ImportedId("store_id"));
    types.Add<ApplicationMetadataService>("Halvern.Metadata.ApplicationMetadataService")
        .Base<IApplicationMetadataService>()
        .With(RequiredServices<>());
}

} // namespace Halvern
