/*
 * Finds assets and templates by type and path and keeps them for the current world. Load answers
 * from what the world has noted, then asks a maker, then reads a file through the loader of the
 * type. Folders, loaders and makers are shared by the whole program and must be set before the
 * first Load that needs them, because a world also notes what it failed to find.
 */
#include "Engine/Objects/Resources.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <utility>

namespace Engine {
namespace {

namespace Files = std::filesystem;

struct Loader {
    std::vector<std::string> extensions;
    std::function<std::unique_ptr<Asset>(const std::string&, const std::string&)> load;
};

// Never freed, so it is still there while other statics are destroyed; Loaders and Makers do the
// same.
std::vector<Files::path>& Folders()
{
    static auto* folders = new std::vector<Files::path>;
    return *folders;
}

std::map<const Type*, Loader>& Loaders()
{
    static auto* loaders = new std::map<const Type*, Loader>;
    return *loaders;
}

using AssetKey = std::pair<const Type*, std::string>;

std::map<AssetKey, std::function<std::unique_ptr<Asset>()>>& Makers()
{
    static auto* makers = new std::map<AssetKey, std::function<std::unique_ptr<Asset>()>>;
    return *makers;
}

// What a world has loaded.
struct LoadedResources {
    std::map<AssetKey, Asset*> byPath; // None: known to be missing.
    // Owns the assets; byPath only points at them.
    std::vector<std::unique_ptr<Asset>> assets;
    std::map<std::string, SceneObject*, std::less<>> templates;
};

std::unique_ptr<Asset> LoadFile(const Type& type, const std::string& path)
{
    const auto loader = Loaders().find(&type);
    if (loader == Loaders().end()) {
        PlainLog::Error("Nothing can load a " + type.FullName() + " (\"" + path + "\").");
        return nullptr;
    }
    // Extensions outrank folders here: with .a listed before .b, a .a in the last folder beats a
    // .b in the first. A loader that gives null ends the search.
    for (const std::string& extension : loader->second.extensions) {
        if (const auto content = Resources::Read(path, {extension}))
            return loader->second.load(path, *content);
    }
    PlainLog::Error("There is no " + type.FullName() + " \"" + path + "\".");
    return nullptr;
}

// Compares whole parts of the path, so "a..b" passes, while "a/../b" is refused although it would
// end below.
bool StaysBelow(std::string_view path)
{
    if (path.empty() || path.front() == '/' || path.find('\\') != std::string_view::npos
        || path.find('\0') != std::string_view::npos)
        return false;
    const Files::path parts(path);
    return std::find(parts.begin(), parts.end(), "..") == parts.end();
}

std::optional<std::string> ReadFile(const Files::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return std::nullopt;
    // An empty file gives an empty text, not nullopt, as the state of content is not asked.
    std::ostringstream content;
    content << stream.rdbuf();
    return std::move(content).str();
}

} // namespace

std::uint32_t Asset::nextNumber = 1;

void Resources::SetFolders(std::vector<Files::path> folders)
{
    Folders() = std::move(folders);
}

std::optional<Files::path> Resources::Locate(std::string_view path, std::initializer_list<std::string_view> extensions)
{
    if (!StaysBelow(path))
        return std::nullopt;
    for (const Files::path& folder : Folders()) {
        for (const std::string_view extension : extensions) {
            Files::path file = folder / path;
            // Appended, not replaced: "a.b" with ".png" becomes "a.b.png".
            file += extension;
            // With an error code, a path that cannot be looked at counts as absent and does not
            // throw.
            std::error_code error;
            if (Files::is_regular_file(file, error))
                return file;
        }
    }
    return std::nullopt;
}

std::optional<std::string> Resources::Read(std::string_view path, std::initializer_list<std::string_view> extensions)
{
    const auto file = Locate(path, extensions);
    return file ? ReadFile(*file) : std::nullopt;
}

// Gives paths without root and extension, as Load takes them: "UI/Button.json" below a root
// becomes "UI/Button". An empty folder means the whole root, and a root that lacks the folder adds
// nothing.
std::vector<std::string> Resources::List(std::string_view folder, std::string_view extension)
{
    std::vector<std::string> paths;
    if (!folder.empty() && !StaysBelow(folder))
        return paths;
    for (const Files::path& root : Folders()) {
        std::error_code error;
        for (Files::recursive_directory_iterator file(root / folder, error), end; !error && file != end;
            file.increment(error)) {
            if (file->is_regular_file() && file->path().extension() == extension)
                paths.push_back(file->path().lexically_relative(root).replace_extension().generic_string());
        }
    }
    // Sorting brings equal paths together for unique, so a file present below several roots is
    // listed once.
    std::sort(paths.begin(), paths.end());
    paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
    return paths;
}

Tracked* Resources::Load(const Type& type, std::string_view path)
{
    auto& loaded = World::Current().Room<LoadedResources>();
    if (&type == &TypeOf<SceneObject>()) {
        // None while it is being read: a template that holds itself does not find itself.
        const auto [known, isNew] = loaded.templates.emplace(path, nullptr);
        if (isNew)
            known->second = SceneReader::ReadTemplate(path);
        return known->second;
    }

    const AssetKey key(&type, path);
    // Entered before loading, so an asset that asks for itself gets null instead of recursing, and
    // a failed one is not tried or logged again in this world.
    const auto [known, isNew] = loaded.byPath.emplace(key, nullptr);
    if (!isNew)
        return known->second;
    const auto maker = Makers().find(key);
    // A maker outranks the files, even when it makes nothing.
    auto asset = maker != Makers().end() ? maker->second() : LoadFile(type, key.second);
    if (!asset)
        return nullptr;
    asset->path = path;
    // A loader may have loaded others: look the place up again.
    Asset* result = loaded.byPath[key] = asset.get();
    loaded.assets.push_back(std::move(asset));
    return result;
}

bool Resources::HasLoader(const Type& type)
{
    return Loaders().contains(&type);
}

void Resources::SetLoader(const Type& type, std::vector<std::string> extensions, AnyLoader load)
{
    Loaders()[&type] = {std::move(extensions), std::move(load)};
}

void Resources::SetMaker(const Type& type, std::string path, std::function<std::unique_ptr<Asset>()> make)
{
    Makers()[{&type, std::move(path)}] = std::move(make);
}

// Kept under no key, so Load does not find it.
void Resources::KeepAsset(std::unique_ptr<Asset> asset)
{
    World::Current().Room<LoadedResources>().assets.push_back(std::move(asset));
}

} // namespace Engine
