#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

// The pieces that stand for each kind of cargo in shredder and smelter. Everything gives none for a kind without any.
class LoadingMaterialsAnimation final : public Component {
public:
    struct MaterialParts {
        bool operator==(const MaterialParts&) const = default;

        std::string materialType;
        std::vector<Ref<SceneObject>> materialPrefabs;    // Templates with a DestroyObjects.
        std::vector<Ref<SceneObject>> rawMaterialPrefabs; // What the smelter makes of them.
    };

    SceneObject* GetRandomMaterialPartPrefab(std::string_view materialType) const;
    SceneObject* GetRandomRawMaterialPartPrefab(std::string_view materialType) const;
    // A piece that lasts so many seconds. It falls and collides, or else hangs where it is.
    SceneObject* ShowPartAnimation(std::string_view materialType, Vector3 startPosition, const Quaternion& rotation,
        float destroyTime, bool isRigidbody) const;
    // At the origin, as its template has it.
    SceneObject* GetMaterialPartInstance(std::string_view materialType) const;

    std::vector<MaterialParts> materialPartsPrefabs;

private:
    SceneObject* Pick(std::string_view materialType, std::vector<Ref<SceneObject>> MaterialParts::* templates) const;
};
