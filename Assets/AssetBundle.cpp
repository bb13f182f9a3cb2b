#include "Assets/AssetBundle.h"

#include "Core/Text/TextUtility.h"
#include "Engine/Base/Json.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace Halvern::Assets {
namespace {

constexpr std::size_t LargestManifest = 1 << 20; // Bytes, unpacked.
constexpr std::size_t LargestBundle = 256 << 20;

std::string LowerCase(std::string_view text)
{
    return Utility::TextUtility::ToCase(text, Utility::TextCaseFormat::LowerCase);
}

bool IsAssetName(const std::string& name)
{
    return name.starts_with("assets/") && name == LowerCase(name) && name.find('\0') == std::string::npos
        && std::filesystem::path(name).lexically_normal().native() == name;
}

std::string Unpack(zip_t* archive, const std::string& name, std::size_t largest)
{
    zip_stat_t entry;
    if (zip_stat(archive, name.c_str(), 0, &entry) != 0)
        throw std::runtime_error("It lacks \"" + name + "\".");
    if (entry.size > largest)
        throw std::runtime_error("\"" + name + "\" is too large.");
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, entry.index, 0), zip_fclose);
    std::string content(entry.size, '\0');
    char beyond = 0; // Only a read at the end checks the sum.
    if (!file || zip_fread(file.get(), content.data(), content.size()) != std::ssize(content)
        || zip_fread(file.get(), &beyond, 1) != 0)
        throw std::runtime_error("\"" + name + "\" is damaged.");
    return content;
}

const Engine::JsonValue& Member(const Engine::JsonValue& object, const std::string& name, Engine::JsonValue::Kind kind)
{
    const Engine::JsonValue* member = object.Find(name);
    if (!member || member->kind != kind)
        throw std::runtime_error("Its manifest lacks \"" + name + "\".");
    return *member;
}

} // namespace

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::string& file)
{
    using enum Engine::JsonValue::Kind;
    const std::unique_ptr<zip_t, decltype(&zip_discard)> archive(
        zip_open(file.c_str(), ZIP_RDONLY, nullptr), zip_discard);
    if (!archive)
        throw std::runtime_error("It is missing, or no zip file.");
    Engine::JsonValue manifest;
    if (Engine::JsonError error; !ReadJson(Unpack(archive.get(), "manifest.json", LargestManifest), manifest, error))
        throw std::runtime_error("Its manifest cannot be read: " + error.message);

    const auto bundle = std::make_shared<AssetBundle>();
    bundle->name = Member(manifest, "name", Text).text;
    std::size_t room = LargestBundle;
    for (const Engine::JsonValue& asset : Member(manifest, "assets", Array).elements) {
        const std::string& assetName = Member(asset, "name", Text).text;
        if (!IsAssetName(assetName))
            throw std::runtime_error("\"" + assetName + "\" is no name of an asset.");
        std::string content = Unpack(archive.get(), assetName, room);
        if (Member(asset, "size", Number).text != std::to_string(content.size()))
            throw std::runtime_error("\"" + assetName + "\" is not of the size that is listed.");
        room -= content.size();
        bundle->assets.emplace_back(assetName, std::move(content));
    }
    return bundle;
}

std::vector<std::string> AssetBundle::GetAllAssetNames() const
{
    std::vector<std::string> names;
    for (const auto& [assetName, content] : assets)
        names.push_back(assetName);
    return names;
}

std::optional<std::string> AssetBundle::Read(const std::string& assetName) const
{
    const auto found =
        std::ranges::find(assets, LowerCase(assetName), [](const auto& asset) -> auto& { return asset.first; });
    return found == assets.end() ? std::nullopt : std::optional(found->second);
}

} // namespace Halvern::Assets
