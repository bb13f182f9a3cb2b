/*
 * Describes the settings type and installs its loader for .json files. The loader fills a new
 * object from the content and hands over its ownership.
 */
#include "Game/Multiplayer/TemplateSettings.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

#include <memory>

void DescribeTemplateSettings(Engine::Types& types)
{
    using SaltmireStudio::Settings::TemplateSettings;
    types.Add<TemplateSettings>("SaltmireStudio.Settings.TemplateSettings")
        .Field("useMobileInput", &TemplateSettings::useMobileInput)
        .Field("connectionKey", &TemplateSettings::connectionKey)
        .Field("passwordSalt", &TemplateSettings::passwordSalt);
    Engine::Resources::SetLoader<TemplateSettings>({".json"}, [](const std::string& path, const std::string& content) {
        auto settings = std::make_unique<TemplateSettings>();
        // When the content cannot be read the result is null, and the partly filled object is
        // destroyed with its unique_ptr.
        return Engine::SceneReader::ReadAsset(path, content, *settings) ? std::move(settings) : nullptr;
    });
}
