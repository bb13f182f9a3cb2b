/*
 * Makes the kit's settings known to the engine, both as a type with named fields and as a loadable
 * asset.
 */
#include "Game/Front/Multiplayer/TemplateSettings.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

void DescribeTemplateSettings(Engine::Types& types)
{
    using SaltmireStudio::Settings::TemplateSettings;
    types.Add<TemplateSettings>("SaltmireStudio.Settings.TemplateSettings")
        .Field("useMobileInput", &TemplateSettings::useMobileInput)
        .Field("connectionKey", &TemplateSettings::connectionKey)
        .Field("passwordSalt", &TemplateSettings::passwordSalt);
    // TemplateSettings::Load names no extension; this ties the type to .json.
    Engine::Resources::SetLoader<TemplateSettings>({".json"}, Engine::SceneReader::ReadNewAsset<TemplateSettings>);
}
