/*
 * Receives the attribution plug-in's messages on a lasting scene object and raises them as events.
 * Most texts pass unchanged, but the deep link message is parsed here into a status, an error and
 * parameters. The description at the end registers the methods under the names by which the
 * messages call them, so those texts must stay as the plug-in knows them.
 */
#include "Platform/Attribution/AppsFlyerListener.h"

#include "Core/Names.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Platform/JsonTexts.h"

#include <memory>

namespace Halvern {
namespace Attribution {

AppsFlyerListener& AppsFlyerListener::GetOrCreate()
{
    if (auto* listener = Engine::Scenes::FindFirst<AppsFlyerListener>())
        return *listener;
    Engine::SceneObject& object = Engine::SceneObject::Create(ObjectName);
    // Without this the object would go with its scene, and later messages would find no receiver.
    object.Persist();
    return object.AddComponent<AppsFlyerListener>();
}

void AppsFlyerListener::OnDeepLinking(std::string response)
{
    try {
        const std::shared_ptr<PropertyTree> tree = Json::GetPropertyTreeFromJson(response);
        DeepLinkEventArgs arguments;
        const std::string status = tree->GetProperty("status", "")->Value();
        // The comparison is exact, so "found" in small letters or a missing status gives
        // Unspecified. The event is raised even then, and AppsFlyerService::OnDeepLink drops it.
        arguments.status = status == "FOUND" ? DeepLinkStatus::Found
            : status == "NOT_FOUND"          ? DeepLinkStatus::NotFound
            : status == "ERROR"              ? DeepLinkStatus::Error
                                             : DeepLinkStatus::Unspecified;
        arguments.error = tree->GetProperty("error", "")->Value();
        // Absent for other statuses; the parameters then stay empty.
        if (const auto deepLink = tree->PropertyTrees().find("deepLink"); deepLink != tree->PropertyTrees().end())
            arguments.deepLink = TextsOf(*deepLink->second);
        DeepLinkReceived.Raise(arguments);
    } catch (const InvalidJsonFormatException& exception) {
        Log::WarningFormat("AppsFlyerListener :: OnDeepLinking :: {0}", exception.what());
    }
}

} // namespace Attribution

void DescribeAppsFlyerListener(Engine::Types& types)
{
    using Attribution::AppsFlyerListener;
    types.Add<AppsFlyerListener>("Halvern.Attribution.AppsFlyerListener")
        .Base<Engine::Component>()
        .Operation("OnConversionDataSuccess", &AppsFlyerListener::OnConversionDataSuccess)
        .Operation("OnConversionDataFail", &AppsFlyerListener::OnConversionDataFail)
        .Operation("OnAppOpenAttribution", &AppsFlyerListener::OnAppOpenAttribution)
        .Operation("OnAppOpenAttributionFailure", &AppsFlyerListener::OnAppOpenAttributionFailure)
        .Operation("OnDeepLinking", &AppsFlyerListener::OnDeepLinking);
}

} // namespace Halvern
