#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Types/TypeOf.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class SceneObject;

// Something read from the content folder and shared by all who use it: a texture, a sound, a mesh.
class Asset : public Tracked {
public:
    // As it was asked for, without extension. Empty for one made by code.
    const std::string& Path() const { return path; }
    // Counts all assets in the order in which they were made. Never used again.
    std::uint32_t Number() const { return number; }

private:
    friend class Resources;
    static std::uint32_t nextNumber;

    std::uint32_t number = nextNumber++;
    std::string path;
};

// The installed content. Everything is asked for by its path below the content folder, without extension and with "/"
// ("Characters/Player"). A path that would leave the folder finds nothing.
class Resources {
public:
    // Where to look, the first that has the file wins. Set before start-up.
    static void SetFolders(std::vector<std::filesystem::path> folders);

    // The content of a file of any of these extensions (".json"), none when there is no such file.
    static std::optional<std::string> Read(std::string_view path, std::initializer_list<std::string_view> extensions);
    static std::optional<std::filesystem::path> Locate(
        std::string_view path, std::initializer_list<std::string_view> extensions);
    // Paths without extension of all files of this extension below a folder, sorted.
    static std::vector<std::string> List(std::string_view folder, std::string_view extension);

    // An asset of this class, loaded at the first request and kept with the world; none when it is missing or broken,
    // which is logged once. T = SceneObject gives a template, to be cloned.
    template<class T>
    static T* Load(std::string_view path)
    {
        return static_cast<T*>(TypeOf<T>().FromTracked(Load(TypeOf<T>(), path)));
    }
    static Tracked* Load(const Type& type, std::string_view path);
    // Gives the world an asset that code has made.
    template<class T>
    static T& Keep(std::unique_ptr<T> asset)
    {
        T& kept = *asset;
        KeepAsset(std::move(asset));
        return kept;
    }

    // How assets of a class are read, once before start-up. The loader gets the path and the file's content; it
    // returns none, after logging why, for a broken file.
    template<class T>
    static void SetLoader(std::vector<std::string> extensions,
        std::function<std::unique_ptr<T>(const std::string& path, const std::string& content)> load)
    {
        SetLoader(TypeOf<T>(), std::move(extensions),
            [load = std::move(load)](const std::string& path, const std::string& content) -> std::unique_ptr<Asset> {
                return load(path, content);
            });
    }
    static bool HasLoader(const Type& type);
    // An asset that code makes at the first request, asked for like one from a file. Once before start-up.
    template<class T>
    static void SetMaker(std::string path, std::function<std::unique_ptr<T>()> make)
    {
        SetMaker(TypeOf<T>(), std::move(path), std::move(make));
    }

private:
    using AnyLoader = std::function<std::unique_ptr<Asset>(const std::string&, const std::string&)>;
    static void SetLoader(const Type& type, std::vector<std::string> extensions, AnyLoader load);
    static void SetMaker(const Type& type, std::string path, std::function<std::unique_ptr<Asset>()> make);
    static void KeepAsset(std::unique_ptr<Asset> asset);
};

} // namespace Engine
