/*
 * Picks random templates by kind of cargo and clones them as pieces. The public getters share Pick
 * and differ in the list they name, finished parts or raw material. ShowPartAnimation also sets up
 * the clone's physics and lifetime, while GetMaterialPartInstance leaves the clone as it is.
 */
#include "Game/Missions/Cargo/Shredder/LoadingMaterialsAnimation.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Props/DestroyObjects.h"

namespace {

// Far longer than the lifetimes that shredder and smelter ask for, so a piece is removed before
// its collider would be switched off.
constexpr float Never = 99999; // Seconds.

} // namespace

// The member pointer says which list to draw from. The first entry of the kind whose list is not
// empty wins; later entries of that kind are not mixed in.
SceneObject* LoadingMaterialsAnimation::Pick(
    std::string_view materialType, std::vector<Ref<SceneObject>> MaterialParts::* templates) const
{
    for (const MaterialParts& parts : materialPartsPrefabs) {
        if (parts.materialType == materialType && !(parts.*templates).empty())
            return Random::Pick(parts.*templates).Get();
    }
    return nullptr;
}

SceneObject* LoadingMaterialsAnimation::GetRandomMaterialPartPrefab(std::string_view materialType) const
{
    return Pick(materialType, &MaterialParts::materialPrefabs);
}

SceneObject* LoadingMaterialsAnimation::GetRandomRawMaterialPartPrefab(std::string_view materialType) const
{
    return Pick(materialType, &MaterialParts::rawMaterialPrefabs);
}

SceneObject* LoadingMaterialsAnimation::GetMaterialPartInstance(std::string_view materialType) const
{
    const SceneObject* original = GetRandomMaterialPartPrefab(materialType);
    return original ? &Clone(*original, Vector3::Zero(), Random::Rotation()) : nullptr;
}

SceneObject* LoadingMaterialsAnimation::ShowPartAnimation(std::string_view materialType, Vector3 startPosition,
    const Quaternion& rotation, float destroyTime, bool isRigidbody) const
{
    const SceneObject* original = GetRandomMaterialPartPrefab(materialType);
    if (!original)
        return nullptr;
    // Made active explicitly, so a template may itself be inactive.
    SceneObject& piece = Clone(*original, {.position = &startPosition, .rotation = &rotation, .isActive = true});
    if (auto* body = piece.GetComponent<RigidBody>()) {
        // A piece that is to hang is kinematic and has no collider, so it neither falls nor blocks
        // others. Without a body both settings are left as the template has them.
        body->SetKinematic(!isRigidbody);
        if (auto* collider = piece.GetComponent<Collider>())
            collider->SetEnabled(isRigidbody);
    }
    // The lifetime works through this component alone: a template without it gives pieces that
    // this method never removes.
    if (auto* removal = piece.GetComponent<DestroyObjects>()) {
        removal->destroyTime = destroyTime;
        removal->disableColliderTime = Never;
        removal->SetEnabled(true);
    }
    return &piece;
}

void DescribeLoadingMaterialsAnimation(Engine::Types& types)
{
    using Parts = LoadingMaterialsAnimation::MaterialParts;
    types.Add<Parts>("LoadingMaterialsAnimation.MaterialParts")
        .Field("materialType", &Parts::materialType)
        .Field("materialPrefabs", &Parts::materialPrefabs)
        .Field("rawMaterialPrefabs", &Parts::rawMaterialPrefabs);
    types.Add<LoadingMaterialsAnimation>("LoadingMaterialsAnimation")
        .Base<Component>()
        .Field("materialPartsPrefabs", &LoadingMaterialsAnimation::materialPartsPrefabs);
}
