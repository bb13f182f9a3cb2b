#include "Core/Configuration/ConfigTools.h"

#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Text/CryptographyUtility.h"
#include "Engine/Base/Gzip.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Store/Preferences.h"

#include <optional>
#include <string>
#include <utility>

namespace Halvern {
namespace {

using Engine::Preferences;
using Utility::TargetDirectory;
using Utility::CryptographyUtility::MD5;
namespace FileUtility = Utility::FileUtility;

constexpr const char* LastPatchFilename = "lastPatch.json";
constexpr const char* LastCounterPatchFilename = "lastCounterPatch.json";
constexpr const char* LastPatchIdKey = "Core_LastPatchId";
// Of the built-in configuration that the stored patch was made for.
constexpr const char* PatchedConfigHashKey = "Core_PatchedConfigHash";

struct Loaded {
    std::shared_ptr<Config> config;
    std::string hash; // Of the built-in text.
};

Loaded& TheLoaded()
{
    static auto* loaded = new Loaded;
    return *loaded;
}

// Puts the content of each named file in the place of its name.
std::string WithFiles(std::string text)
{
    constexpr std::string_view mark = "\"file:";
    for (std::size_t begin = text.find(mark); begin != std::string::npos; begin = text.find(mark, begin)) {
        const std::size_t end = text.find('"', begin + 1);
        const std::string path = text.substr(begin + mark.size(), end - begin - mark.size());
        auto content = Engine::Resources::Read(path, {".json"});
        if (!content) {
            Log::ErrorFormat("The configuration names the file \"{0}\", which is missing.", path);
            content = "{}";
        }
        text.replace(begin, end == std::string::npos ? end : end + 1 - begin, *content);
        begin += content->size();
    }
    return text;
}

std::optional<std::string> LoadConfigText()
{
    if (auto text = Engine::Resources::Read("Core/config", {".json"}); text && !text->empty())
        return WithFiles(std::move(*text));
    Log::Warning("Could not load local Config");
    const auto compressed = Engine::Resources::Read("Core/compressed_config", {".bytes"});
    if (!compressed || compressed->empty()) {
        Log::Warning(compressed ? "Local config is empty" : "Local config not found");
        return std::nullopt;
    }
    auto text = Engine::Gunzip(*compressed);
    if (text)
        Log::Info("Loaded local config from compressed file.");
    else
        Log::Error("Corrupted config file. Check compressed_config.bytes.");
    return text;
}

std::shared_ptr<PropertyTree> ParseConfig(const std::string& text)
{
    try {
        return Json::GetPropertyTreeFromJson(text);
    } catch (const InvalidJsonFormatException&) {
        Log::Error("Corrupted config file. Check config.json.");
        throw;
    }
}

void ApplyStoredPatch(Config& config)
{
    if (!FileUtility::FileExists(LastPatchFilename, TargetDirectory::PersistentDataPath))
        return;
    if (!ConfigTools::HasStoredPatch())
        return ConfigTools::DeleteLastConfigPatch();
    const auto text = FileUtility::ReadBinaryFile(LastPatchFilename, TargetDirectory::PersistentDataPath);
    try {
        // The id was stored last: when it does not fit, the patch is cut off or of another time than its companion.
        if (text && MD5(*text) == Preferences::GetText(LastPatchIdKey))
            return config.Update(*Json::GetPropertyTreeFromJson(*text));
    } catch (const InvalidJsonFormatException&) {
    }
    Log::Error("The stored configuration patch is damaged. The game starts without it.");
    ConfigTools::DeleteLastConfigPatch();
}

// What must be laid over the patched configuration to undo the patch: the built-in values of all that it names, null
// where there are none.
std::shared_ptr<PropertyTree> CounterPatchOf(const PropertyTree& patch, const PropertyTree& builtIn)
{
    // In place of an array too it is an object, whose text keeps the keys.
    auto result = std::make_shared<PropertyTree>();
    const auto addNull = [&](const std::string& key) {
        result->AddProperty(key, std::make_shared<JsonProperty>("null", JsonObjectType::Null));
    };
    for (const auto& [key, tree] : patch.PropertyTrees()) {
        if (const auto builtInTree = builtIn.GetPropertyTree(key))
            result->AddPropertyTree(key, CounterPatchOf(*tree, *builtInTree));
        else
            addNull(key);
    }
    for (const auto& [key, property] : patch.Properties()) {
        if (const auto builtInProperty = builtIn.GetProperty(key))
            result->AddProperty(key, builtInProperty);
        else if (const auto builtInTree = builtIn.GetPropertyTree(key))
            result->AddPropertyTree(key, builtInTree);
        else
            addNull(key);
    }
    return result;
}

void StorePatch(std::string_view patchText, const std::string& patchId, const PropertyTree& patch)
{
    const auto builtIn = Json::GetPropertyTreeFromJson(LoadConfigText().value_or(""));
    const std::string counterPatch = Json::GetJsonFromPropertyTree(*CounterPatchOf(patch, *builtIn));
    constexpr TargetDirectory folder = TargetDirectory::PersistentDataPath;
    // The patch first: if the rest does not follow, its id does not fit and the next start drops both.
    if (!FileUtility::WriteTextFile(LastPatchFilename, patchText, folder)
        || !FileUtility::WriteTextFile(LastCounterPatchFilename, counterPatch, folder)) {
        Log::Error("Could not save patch on the disk because of I/O Exception");
        return;
    }
    Preferences::SetText(LastPatchIdKey, patchId);
    Preferences::SetText(PatchedConfigHashKey, TheLoaded().hash);
    Preferences::Flush();
}

} // namespace

std::shared_ptr<Config> ConfigTools::LoadConfig(bool forceReload)
{
    Loaded& loaded = TheLoaded();
    if (loaded.config && !forceReload)
        return loaded.config;
    const auto text = LoadConfigText();
    const auto config = text ? std::make_shared<Config>(*ParseConfig(*text)) : std::make_shared<Config>();
    loaded.hash = text ? MD5(*text) : "";
    ApplyStoredPatch(*config);
    return loaded.config = config;
}

void ConfigTools::ResetConfigCache()
{
    TheLoaded().config = nullptr;
}

void ConfigTools::ApplyPatch(std::string_view patchText, bool permanent)
{
    const auto config = LoadConfig();
    const std::string patchId = MD5(patchText);
    const bool hasStoredPatch = HasStoredPatch();
    if (hasStoredPatch && Preferences::GetText(LastPatchIdKey) == patchId) {
        Log::Info("New patch is identical to currently applied one");
        return;
    }
    try {
        const auto patch = Json::GetPropertyTreeFromJson(patchText);
        auto change = std::make_shared<PropertyTree>();
        if (hasStoredPatch) {
            const auto counterText =
                FileUtility::ReadBinaryFile(LastCounterPatchFilename, TargetDirectory::PersistentDataPath);
            if (!counterText || counterText->empty()) {
                Log::Error("Can't load last patch's counter-patch. To prevent data corruption, merge won't happen!");
                return;
            }
            change = Json::GetPropertyTreeFromJson(*counterText);
        }
        if (permanent)
            StorePatch(patchText, patchId, *patch);
        change->Update(*patch);
        config->Update(*change);
    } catch (const InvalidJsonFormatException& exception) {
        Log::ErrorFormat("Unable to apply patch. Invalid json format. Details in exception:\n{0}", exception.what());
    }
}

bool ConfigTools::HasStoredPatch()
{
    return FileUtility::FileExists(LastPatchFilename, TargetDirectory::PersistentDataPath)
        && Preferences::GetText(PatchedConfigHashKey) == TheLoaded().hash;
}

void ConfigTools::DeleteLastConfigPatch()
{
    Preferences::SetText(LastPatchIdKey, "");
    Preferences::SetText(PatchedConfigHashKey, "");
    FileUtility::DeleteFile(LastPatchFilename, TargetDirectory::PersistentDataPath);
    FileUtility::DeleteFile(LastCounterPatchFilename, TargetDirectory::PersistentDataPath);
}

} // namespace Halvern
