/*
 * Holds the catalogue of what can be built, and the tree of categories over it, as one room of the
 * current world. The first lookup runs LoadAll, which loads each JSON file found and files it by
 * its category path, making nodes as needed. The other methods give the measures of a piece and
 * test whether its room is free.
 */
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace {

// Taken off the whole extent, so 0.09 on either side.
constexpr float ScalarAdjustment = 0.18f;
constexpr float SmallestExtent = 0.02f;

struct Catalogue {
    bool isLoaded = false;
    std::vector<Ref<PlaceableSO>> placeableSOs;
    std::list<PlaceableSO::Category> globalCategories;
};

Catalogue& Loaded()
{
    auto& catalogue = World::Current().Room<Catalogue>();
    // The flag is asked, not the list, so that an empty catalogue is not read again at each
    // lookup.
    if (!catalogue.isLoaded)
        PlaceableSO::LoadAll();
    return catalogue;
}

} // namespace

void PlaceableSO::LoadAll()
{
    auto& catalogue = World::Current().Room<Catalogue>();
    // This destroys the old tree: references to its categories must not be kept across a reload.
    catalogue = {};
    // Must come before the loop. Create reaches the tree through Loaded(), which would otherwise
    // call LoadAll again without end.
    catalogue.isLoaded = true;
    for (const std::string& path : Resources::List("Placeables", ".json")) {
        if (auto* placeableSO = Resources::Load<PlaceableSO>(path)) {
            catalogue.placeableSOs.emplace_back(placeableSO);
            Create(*placeableSO);
        }
    }
    Log::InfoFormat("{0} global categories have been loaded", catalogue.globalCategories.size());
}

PlaceableSO* PlaceableSO::GetPlaceableSO(std::string_view uniqueName)
{
    for (const Ref<PlaceableSO>& placeableSO : Loaded().placeableSOs) {
        if (placeableSO->uniqueName == uniqueName)
            return placeableSO.Get();
    }
    return nullptr;
}

std::list<PlaceableSO::Category>& PlaceableSO::globalCategories()
{
    return Loaded().globalCategories;
}

void PlaceableSO::Create(PlaceableSO& placeableSO)
{
    // One with a blank category is still found by its name.
    if (placeableSO.category.find_first_not_of(" \t\r\n") != std::string::npos)
        GetCategory(placeableSO.category).placeableSOs.emplace_back(placeableSO);
}

PlaceableSO::Category& PlaceableSO::GetCategory(std::string_view categoryStr)
{
    const std::size_t slash = categoryStr.rfind('/');
    if (slash == std::string_view::npos)
        return GetCreateCategory(globalCategories(), categoryStr);
    // Splits at the last slash and recurses: "House/Floors" first gets "House" among the roots,
    // then "Floors" among its subcategories.
    return GetCreateCategory(GetCategory(categoryStr.substr(0, slash)).subcategories, categoryStr.substr(slash + 1));
}

PlaceableSO::Category* PlaceableSO::GetCategory(std::list<Category>& list, std::string_view name)
{
    const auto found = std::ranges::find(list, name, &Category::name);
    return found == list.end() ? nullptr : &*found;
}

PlaceableSO::Category& PlaceableSO::GetCreateCategory(std::list<Category>& list, std::string_view name)
{
    Category* found = GetCategory(list, name);
    // A list keeps its nodes in place as it grows, so references to siblings stay valid.
    return found ? *found : list.emplace_back(Category{std::string(name), {}, {}});
}

Vector3 PlaceableSO::GetSize(Type type)
{
    if (type == Type::Floor)
        return {Size, Thickness, Size};
    if (type == Type::Wall)
        return {Size, Size, Thickness};
    // An Object has no common size; its own is in the field.
    throw std::out_of_range("type");
}

Vector3 PlaceableSO::GetDirectionEulerAngleY(Direction direction)
{
    if (direction > Direction::Right)
        throw std::out_of_range("direction");
    // Backward is 0 degrees, Left 90, Forward 180 and Right 270, by the order of the enumerators.
    return {0, 90 * static_cast<float>(direction), 0};
}

Vector3 PlaceableSO::Scalar() const
{
    // Floors and walls first lose the thickness by which they overlap. For a floor, 4 becomes 3.84
    // and then 3.66, while its 0.16 stays 0.16 and ends at the smallest extent, 0.02. An Object of
    // 1 becomes 0.82.
    const auto shrunk = [this](float extent) {
        if (type != Type::Object)
            extent = std::max(extent - Thickness, Thickness);
        return std::max(extent - ScalarAdjustment, SmallestExtent);
    };
    const Vector3 whole = GetSize();
    return {shrunk(whole.x), shrunk(whole.y), shrunk(whole.z)};
}

bool PlaceableSO::CheckBox(Vector3 position, const Quaternion& rotation, LayerMask mask) const
{
    // The physics take half extents. Triggers are ignored, or the snapping boxes of the neighbours
    // would block the very places they offer.
    return Physics::CheckBox(position, Scalar() / 2, rotation, mask, Triggers::Ignore);
}

void DescribePlaceableSO(Engine::Types& types)
{
    using enum PlaceableSO::Type;
    types.AddEnumeration<PlaceableSO::Type>("PlaceableSO.Type", {{"Object", Object}, {"Floor", Floor}, {"Wall", Wall}});
    types.Add<PlaceableSO>("PlaceableSO")
        .Field("uniqueName", &PlaceableSO::uniqueName)
        .Field("category", &PlaceableSO::category)
        .Field("type", &PlaceableSO::type)
        .Field("size", &PlaceableSO::size)
        .Field("modelTemplate", &PlaceableSO::modelTemplate)
        .Field("sprite", &PlaceableSO::sprite)
        .Field("price", &PlaceableSO::price)
        .Field("sellPrice", &PlaceableSO::sellPrice);
    // LoadAll needs this loader to turn the files into assets.
    Resources::SetLoader<PlaceableSO>({".json"}, Engine::SceneReader::ReadNewAsset<PlaceableSO>);
}
