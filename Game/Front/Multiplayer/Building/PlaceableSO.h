#pragma once

#include "Engine/Objects/Resources.h"
#include "Game/Base/Names.h"

#include <cstdint>
#include <list>
#include <string>
#include <string_view>
#include <vector>

// One thing that can be built: a file in Content/Placeables. Its model has its origin in its middle. The menu shows the
// texts "placeable.<uniqueName>" and, for each part of its category, "placeable.<part>".
//
// The catalogue of all of them is read at its first use and lasts as long as the world.
class PlaceableSO final : public Engine::Asset {
public:
    enum class Type : std::uint8_t { Object, Floor, Wall };
    enum class Direction : std::uint8_t { Backward, Left, Forward, Right };

    struct Category {
        std::string name;
        std::vector<Ref<PlaceableSO>> placeableSOs;
        std::list<Category> subcategories;
    };

    // Of floors and walls, in metres.
    static constexpr float Size = 4;
    static constexpr float Thickness = 0.16f;

    // Reads the catalogue anew.
    static void LoadAll();
    // The first of that name, or none.
    static PlaceableSO* GetPlaceableSO(std::string_view uniqueName);

    // The roots of the tree.
    static std::list<Category>& globalCategories();
    // Files it in the tree, unless its category is blank.
    static void Create(PlaceableSO& placeableSO);
    // By a path such as "House/Floors"; what is missing on the way is made.
    static Category& GetCategory(std::string_view categoryStr);
    static Category* GetCategory(std::list<Category>& list, std::string_view name);
    static Category& GetCreateCategory(std::list<Category>& list, std::string_view name);

    Vector3 GetSize() const { return type == Type::Object ? size : GetSize(type); }
    // Only of a floor or a wall.
    static Vector3 GetSize(Type type);
    static Vector3 GetDirectionEulerAngleY(Direction direction);
    bool CanBePlacedOnGround() const { return type != Type::Wall; }

    // The room that must be free for it: a little less than its size, so that it may touch the ground and its
    // neighbours.
    Vector3 Scalar() const;
    // Something solid on those layers lies in that room.
    bool CheckBox(Vector3 position, const Quaternion& rotation, LayerMask mask) const;

    std::string uniqueName;
    std::string category;
    Type type = Type::Object;
    Vector3 size; // Of an Object.
    Ref<SceneObject> modelTemplate;
    Ref<Texture> sprite;
    int price = 0;
    int sellPrice = 0;
};
