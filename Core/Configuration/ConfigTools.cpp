/*
 * Loads the built-in configuration, lays the stored patch over it, and applies further patches
 * while the program runs. LoadConfig first notes the checksum of the built-in text, since a stored
 * patch counts only for the text it was made for. ApplyPatch unfolds paths, drops guarded members,
 * stores a permanent patch, and then changes the Config in use rather than replacing it. The state
 * is shared by one process-wide Loaded, two files in the persistent folder and two preferences,
 * which must fit together.
 */
#include "Core/Configuration/ConfigTools.h"

#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Text/CryptographyUtility.h"
#include "Engine/Base/Gzip.h"
#include "Engine/Base/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern {
namespace {

using Engine::Preferences;
using Utility::TargetDirectory;
using Utility::CryptographyUtility::MD5;
namespace FileUtility = Utility::FileUtility;

constexpr const char* LastPatchFilename = "lastPatch.json";
constexpr const char* LastCounterPatchFilename = "lastCounterPatch.json"; // Undoes the patch. Nobody reads it so far.
constexpr const char* LastPatchIdKey = "Core_LastPatchId";
// Of the built-in configuration that the stored patch was made for.
constexpr const char* PatchedConfigHashKey = "Core_PatchedConfigHash";
constexpr std::size_t LargestPatch = 256 * 1024; // Bytes. The whole built-in configuration has fewer.

struct Loaded {
    std::shared_ptr<Config> config;
    std::string hash;           // Of the built-in text.
    std::string permanentPatch; // The one that is in force in the configuration, whatever became of its file.
};

Loaded& TheLoaded()
{
    // Never deleted, so it can still be used while other static objects are destroyed at exit.
    static auto* loaded = new Loaded;
    return *loaded;
}

// The text that all files make together would tell no place.
void ReportIfBroken(std::string_view path, std::string_view text)
{
    Engine::JsonValue value;
    Engine::JsonError error;
    if (!Engine::ReadJson(text, value, error, {.onBareWord = [](std::string_view) { }, .ignoresRest = true}))
        Log::ErrorFormat("{0}.json:{1}: {2}.", path, error.line, error.message);
}

// Puts the content of each named file in the place of its name.
std::string WithFiles(std::string text)
{
    ReportIfBroken("Core/config", text);
    constexpr std::string_view mark = "\"file:";
    // For "file:shop/offers" in quotes, begin is at the opening quote and end at the closing one,
    // which leaves shop/offers as the path. The search goes on behind the inserted content, so
    // file names within that content are not replaced.
    for (std::size_t begin = text.find(mark); begin != std::string::npos; begin = text.find(mark, begin)) {
        const std::size_t end = text.find('"', begin + 1);
        const std::string path = text.substr(begin + mark.size(), end - begin - mark.size());
        auto content = Engine::Resources::Read(path, {".json"});
        if (!content) {
            Log::ErrorFormat("The configuration names the file \"{0}\", which is missing.", path);
            // An empty object keeps the text around it readable as JSON.
            content = "{}";
        }
        ReportIfBroken(path, *content);
        // Without a closing quote everything up to the end of the text is replaced.
        text.replace(begin, end == std::string::npos ? end : end + 1 - begin, *content);
        begin += content->size();
    }
    return text;
}

std::shared_ptr<PropertyTree> ParseConfig(const std::string& text)
{
    try {
        return Json::GetPropertyTreeFromJson(text);
    } catch (const InvalidJsonFormatException&) {
        Log::Error("Corrupted config file. Check config.json.");
        // Only logged here; the exception goes on to whoever asked for the configuration.
        throw;
    }
}

// Turns a key such as "shop/limit", which is a path in the configuration, into the objects that it leads through.
std::shared_ptr<PropertyTree> WithoutPaths(const PropertyTree& patch, const PropertyTree& builtIn)
{
    // A slash alone does not make a path: a key that leads nowhere in the built-in configuration
    // stays as it is written.
    const auto isPath = [&](const std::string& key) {
        return key.find('/') != std::string::npos && builtIn.ContainsKey(key);
    };
    auto result = std::make_shared<PropertyTree>();
    result->SetSequentialLayout(patch.HasSequentialLayout());
    std::vector<std::shared_ptr<PropertyTree>> unfolded;
    // Gives the tree that the value belongs in and cuts the key down to its last part. For
    // "shop/limit" a new root gets an inner tree under "shop", the key becomes "limit", and the
    // inner tree is returned. The root waits in unfolded.
    const auto placeFor = [&](std::string& key) {
        if (!isPath(key))
            return result;
        auto place = unfolded.emplace_back(std::make_shared<PropertyTree>());
        for (std::size_t end = key.find('/'); end != std::string::npos; end = key.find('/')) {
            const auto inner = std::make_shared<PropertyTree>();
            std::exchange(place, inner)->AddPropertyTree(key.substr(0, end), inner);
            key.erase(0, end + 1);
        }
        return place;
    };
    // The key is copied because placeFor shortens it; the call must therefore come before the key
    // is used for adding.
    for (auto [key, property] : patch.Properties()) {
        const auto place = placeFor(key);
        place->AddProperty(key, property);
    }
    for (auto [key, tree] : patch.PropertyTrees()) {
        // Needs the full path to find the built-in counterpart, so it comes before placeFor.
        if (builtIn.ContainsPropertyTreeKey(key))
            tree = WithoutPaths(*tree, *builtIn.GetPropertyTree(key));
        const auto place = placeFor(key);
        place->AddPropertyTree(key, tree);
    }
    // Merged rather than added, so that "shop/limit" joins a "shop" object of the same patch.
    // Where both name one member, the path wins, as it comes later.
    for (const auto& tree : unfolded)
        result->Update(*tree);
    return result;
}

bool HasGuard(const Engine::Type::InheritedField& field)
{
    return field.field->FieldMarks().Find<JsonDisableRemoteChanges>();
}

bool HasGuardWithin(const Engine::Type::InheritedField& field)
{
    const Engine::Type& type = field.field->ValueType();
    // Looks into records only, not into lists or what pointers lead to. It comes to an end because
    // no record can contain itself by value.
    return HasGuard(field)
        || (type.Kind() == Engine::TypeKind::Record && std::ranges::any_of(type.AllFields(), HasGuardWithin));
}

void Refuse(PropertyTree& patch, const std::string& key)
{
    if (patch.RemoveProperty(key) || patch.RemovePropertyTree(key))
        Log::WarningFormat("No patch of the configuration may change \"{0}\". It stays as it is.", key);
}

// A plain value in the place of a whole part, such as null, would change what is guarded in it too.
void RefuseGuarded(PropertyTree& patch, const Engine::Type& type)
{
    // Collected first, since removing a key while its map is being walked would break the loop.
    // With a guarded limit in shop, {"shop": null} is refused whole, while {"shop": {"limit": 9,
    // "price": 2}} loses only limit.
    std::vector<std::string> refused;
    for (const auto& entry : patch.Properties()) {
        if (const auto* field = FindJsonField(type, entry.first); field && HasGuardWithin(*field))
            refused.push_back(entry.first);
    }
    for (const auto& [key, tree] : patch.PropertyTrees()) {
        const auto* field = FindJsonField(type, key);
        if (field && HasGuard(*field))
            refused.push_back(key);
        else if (field && HasGuardWithin(*field))
            RefuseGuarded(*tree, field->field->ValueType());
    }
    for (const std::string& key : refused)
        Refuse(patch, key);
}

// These two throw InvalidJsonFormatException.
std::shared_ptr<PropertyTree> ParseObject(std::string_view text)
{
    // Checked before parsing, so that an oversized text costs no more than this comparison.
    if (text.size() > LargestPatch)
        throw InvalidJsonFormatException(Format("A patch may have {0} bytes at most.", LargestPatch));
    auto tree = Json::GetPropertyTreeFromJson(text);
    if (tree->HasSequentialLayout())
        throw InvalidJsonFormatException("A patch must be an object.");
    return tree;
}

std::shared_ptr<PropertyTree> ParsePatch(std::string_view text, const PropertyTree& builtIn)
{
    // Paths are unfolded first, because the guards are looked up by the names of parts and fields:
    // "shop/limit" as one key would match neither.
    auto patch = WithoutPaths(*ParseObject(text), builtIn);
    for (const Engine::Type* node : Engine::Types::Registry().Deriving(Engine::TypeOf<ConfigNode>(), false)) {
        const auto* part = node->FindMark<GuardedPart>();
        if (!part)
            continue;
        if (const auto tree = patch->PropertyTrees().find(part->Key); tree != patch->PropertyTrees().end())
            RefuseGuarded(*tree->second, *node);
        else
            Refuse(*patch, part->Key);
    }
    patch->MarkAsPartial();
    return patch;
}

// Gives its text; an empty one when there is none to apply.
std::string ApplyStoredPatch(Config& config)
{
    if (!FileUtility::FileExists(LastPatchFilename, TargetDirectory::PersistentDataPath))
        return {};
    // A file that was made for another built-in text skips this block and is deleted without an
    // error message.
    if (ConfigTools::HasStoredPatch()) {
        const auto text = FileUtility::ReadBinaryFile(LastPatchFilename, TargetDirectory::PersistentDataPath);
        try {
            // The id was stored last: when it does not fit, the patch is cut off or of another time than its companion.
            if (text && MD5(*text) == Preferences::GetText(LastPatchIdKey)) {
                // The patch is parsed completely before Update begins, so a malformed one leaves
                // the configuration untouched. At this point config still holds only what it was
                // loaded with, which the paths are checked against.
                config.Update(*ParsePatch(*text, config));
                return *text;
            }
        } catch (const InvalidJsonFormatException&) {
        }
        Log::Error("The stored configuration patch is damaged. The game starts without it.");
    }
    ConfigTools::DeleteLastConfigPatch();
    return {};
}

Loaded Load(const std::optional<std::string>& text)
{
    const auto config = text ? std::make_shared<Config>(*ParseConfig(*text)) : std::make_shared<Config>();
    // Keeps the checksum that LoadConfig has noted, which ApplyStoredPatch compares with as well.
    // Without a text the patch is laid over an empty configuration.
    return {.config = config, .hash = TheLoaded().hash, .permanentPatch = ApplyStoredPatch(*config)};
}

// The keys of both patches. Where they disagree about the kind, a null names all below it.
std::shared_ptr<PropertyTree> NamedByEither(const PropertyTree& first, const PropertyTree& second)
{
    auto named = std::make_shared<PropertyTree>();
    // Walks the pair in both orders, so that keys which only one patch has are found too. {"shop":
    // {"limit": 5}} and {"shop": {"price": 2}} give a shop with both names; if one of them has
    // null for shop, the result is null.
    for (const auto& [one, other] : {std::pair{&first, &second}, {&second, &first}}) {
        for (const auto& [key, property] : one->Properties()) {
            const bool isBlunt = property->Value() == "null" || other->PropertyTrees().contains(key);
            // Adds the value, not the shared property, so that the SetValue below does not reach
            // into the patch.
            if (!named->Properties().contains(key))
                named->AddProperty(key, property->Value());
            if (isBlunt)
                named->GetProperty(key)->SetValue("null");
        }
    }
    // Stands in for the missing side, so that a tree which only one patch has is still copied name
    // by name.
    const PropertyTree nothing;
    for (const auto& [one, other] : {std::pair{&first, &second}, {&second, &first}}) {
        for (const auto& [key, tree] : one->PropertyTrees()) {
            // A plain value from the first loop stands for everything below its key, and the
            // second round finds the trees that both patches have already joined.
            if (named->Properties().contains(key) || named->PropertyTrees().contains(key))
                continue;
            const auto twin = other->PropertyTrees().find(key);
            named->AddPropertyTree(
                key, NamedByEither(*tree, twin == other->PropertyTrees().end() ? nothing : *twin->second));
        }
    }
    return named;
}

// What must be laid over the patched configuration to undo the patch: the built-in values of all that it names, null
// where there are none.
std::shared_ptr<PropertyTree> CounterPatchOf(const PropertyTree& patch, const PropertyTree& builtIn)
{
    // In place of an array too it is an object, whose text keeps the keys.
    auto result = std::make_shared<PropertyTree>();
    // With a built-in limit of 3, the patch {"shop": {"limit": 5, "sale": true}} gives {"shop":
    // {"limit": 3, "sale": null}}.
    const auto addBuiltIn = [&](const std::string& key) {
        if (const auto property = builtIn.GetProperty(key))
            result->AddProperty(key, property);
        else if (builtIn.ContainsPropertyTreeKey(key))
            result->AddPropertyTree(key, builtIn.GetPropertyTree(key));
        else
            result->AddProperty(key, std::make_shared<JsonProperty>("null", JsonObjectType::Null));
    };
    for (const auto& [key, tree] : patch.PropertyTrees()) {
        // Only where both sides have a tree does it go deeper; otherwise the built-in value
        // returns whole.
        if (const auto builtInTree = builtIn.GetPropertyTree(key))
            result->AddPropertyTree(key, CounterPatchOf(*tree, *builtInTree));
        else
            addBuiltIn(key);
    }
    for (const auto& entry : patch.Properties())
        addBuiltIn(entry.first);
    return result;
}

void StorePatch(std::string_view patchText, const std::string& patchId, const PropertyTree& counter)
{
    const std::string counterPatch = Json::GetJsonFromPropertyTree(counter);
    constexpr TargetDirectory folder = TargetDirectory::PersistentDataPath;
    // The patch first: if the rest does not follow, its id does not fit and the next start drops both.
    if (!FileUtility::WriteTextFile(LastPatchFilename, patchText, folder)
        || !FileUtility::WriteTextFile(LastCounterPatchFilename, counterPatch, folder)) {
        Log::Error("Could not save patch on the disk because of I/O Exception");
        return;
    }
    // Reached only when both files are written. The checksum ties the patch to this built-in text;
    // with another text HasStoredPatch turns false and the next load deletes the patch.
    Preferences::SetText(LastPatchIdKey, patchId);
    Preferences::SetText(PatchedConfigHashKey, TheLoaded().hash);
    Preferences::Flush();
}

} // namespace

std::optional<std::string> ConfigTools::LoadConfigText()
{
    // Only this plain form has its named files filled in; the compressed one is used as it is
    // unpacked. A missing and an empty plain file both lead to the compressed one.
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

std::shared_ptr<Config> ConfigTools::LoadConfig(bool forceReload)
{
    Loaded& loaded = TheLoaded();
    if (!loaded.config || forceReload) {
        const auto text = LoadConfigText();
        // Must be set before Load, which copies it and judges the stored patch by it. A forced
        // reload makes a new Config: those who hold the old one get no more patches.
        loaded.hash = text ? GetChecksum(*text) : "";
        loaded = Load(text);
    }
    return loaded.config;
}

std::shared_ptr<Config> ConfigTools::LoadConfigFromText(const std::optional<std::string>& configText)
{
    LoadConfig(); // Whether the stored patch still counts depends on the built-in text.
    // The result is the caller's own: it has the stored patch but does not replace the cached
    // configuration.
    return Load(configText).config;
}

std::shared_ptr<PropertyTree> ConfigTools::LoadBuiltIn()
{
    // Parsed anew at each call and without any patch, so ApplyPatch may change the tree that it
    // gets.
    return ParseConfig(LoadConfigText().value_or(""));
}

std::string ConfigTools::GetConfigHash()
{
    return TheLoaded().hash;
}

std::string ConfigTools::GetChecksum(std::string_view text)
{
    return MD5(text);
}

bool ConfigTools::IsConfigFileUnchanged()
{
    // Takes the text before the named files are filled in, unlike the checksum that LoadConfig
    // notes. A change in one of those files therefore does not show here.
    auto text = Engine::Resources::Read("Core/config", {".json"});
    if (!text || text->empty())
        text = LoadConfigText();
    return text && GetChecksum(*text) == BUILT_CONFIG_HASH;
}

void ConfigTools::ResetConfigCache()
{
    // The checksum and the patch text stay until the next LoadConfig sets them again.
    TheLoaded().config = nullptr;
}

void ConfigTools::ApplyPatch(std::string_view patchText, bool permanent)
{
    // Also makes sure that the checksum is noted, which HasStoredPatch and StorePatch need.
    const auto config = LoadConfig();
    const std::string patchId = MD5(patchText);
    if (HasStoredPatch() && Preferences::GetText(LastPatchIdKey) == patchId) {
        Log::Info("New patch is identical to currently applied one");
        return;
    }
    try {
        const auto target = LoadBuiltIn();
        const auto patch = ParsePatch(patchText, *target);
        // Copied before a permanent patch overwrites it. A patch that is not permanent leaves both
        // the file and this text alone, so the next start loads the stored one again.
        const std::string withdrawn = TheLoaded().permanentPatch;
        if (permanent) {
            StorePatch(patchText, patchId, *CounterPatchOf(*patch, *target));
            TheLoaded().permanentPatch = patchText;
        }
        // With no permanent patch in force there is nothing to take back, and a plain merge is
        // enough.
        if (withdrawn.empty())
            return config->Update(*patch);
        // The live configuration moves to the built-in values plus the new patch. With a built-in
        // limit of 3, an old patch of limit 5 and a new one of price 2, both names are followed:
        // limit returns to 3 and price becomes 2. The old patch is parsed before target changes,
        // since its paths are looked up there.
        const auto named = NamedByEither(*ParsePatch(withdrawn, *target), *patch);
        target->Update(*patch);
        config->Follow(*target, *named);
    } catch (const InvalidJsonFormatException& exception) {
        Log::ErrorFormat("Unable to apply patch. Invalid json format. Details in exception:\n{0}", exception.what());
    }
}

bool ConfigTools::IsPatch(std::string_view text)
{
    try {
        // Tests size and form only; guarded members do not make it false.
        ParseObject(text);
        return true;
    } catch (const InvalidJsonFormatException&) {
        return false;
    }
}

bool ConfigTools::HasStoredPatch()
{
    // Says nothing of whether the content is intact; ApplyStoredPatch compares that with the
    // stored id.
    return FileUtility::FileExists(LastPatchFilename, TargetDirectory::PersistentDataPath)
        && Preferences::GetText(PatchedConfigHashKey) == TheLoaded().hash;
}

void ConfigTools::DeleteLastConfigPatch()
{
    // The configuration in use keeps the patch, and permanentPatch keeps its text, so a later
    // ApplyPatch can still withdraw it.
    Preferences::SetText(LastPatchIdKey, "");
    Preferences::SetText(PatchedConfigHashKey, "");
    FileUtility::DeleteFile(LastPatchFilename, TargetDirectory::PersistentDataPath);
    FileUtility::DeleteFile(LastCounterPatchFilename, TargetDirectory::PersistentDataPath);
}

} // namespace Halvern
