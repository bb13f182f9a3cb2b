#include "RemoteConfig/Testing/UploadConfig.h"

#include "Core/Services/Core.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Store/Preferences.h"
#include "RemoteConfig/Testing/UploadConfigDiffService.h"
#include "RemoteConfig/Values/FindInUpperCase.h"
#include "RemoteConfig/Values/RemoteKeys.h"

namespace Halvern::WebConfigurator::Testing {

using Engine::Preferences;

void UploadConfig::Initialize()
{
    if (Core::IsInitialized())
        Start();
    else
        coreInitialized = Core::InitializationSucceeded().Subscribe([this] { Start(); });
}

void UploadConfig::Start()
{
    coreInitialized.End();
    if (auto* remoteConfig = Core::GetService<Firebase::IFirebaseRemoteConfigService>()) {
        remoteConfig->FetchRemoteConfig(
            [self = Engine::Ref(this)](const Firebase::RemoteValues& values) {
                if (self)
                    Follow(values);
            },
            {});
    }
}

void UploadConfig::Follow(const Firebase::RemoteValues& values)
{
    constexpr const char* uploadedKey = "uploadConfig";
    if (Firebase::FindInUpperCase(values, RemoteKeys::SendsConfiguration) == "TRUE" && !Preferences::Has(uploadedKey)) {
        Preferences::SetText(uploadedKey, "UPLOADED");
        Core::GetService<UploadConfigDiffService>()->SendRequestUploadConfigDiff();
    }
    if (Firebase::FindInUpperCase(values, RemoteKeys::HasHiddenMenu) == "TRUE") {
        if (auto* menu = Engine::Resources::Load<Engine::SceneObject>("UI/SecretMenu"))
            Engine::Clone(*menu);
    }
}

} // namespace Halvern::WebConfigurator::Testing
