/*
 * Puts varied copies of templates at the spots that a derived class names. OnWake gets the whole
 * list of spots first, then draws a template, a size and a tint for each from the same Dice and
 * notes them as a Copy. The list goes either to Stand, which clones objects, or to Merge, which
 * gathers meshes. Changing the number or order of draws changes the scenery that a seed gives.
 */
#include "Game/Town/Grounds/Land/Placer.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Dice.h"
#include "Game/Town/Grounds/Land/Landscape.h"
#include "Game/Town/Grounds/Pieces.h"

#include <map>

namespace {

// Metres along the side of a square whose things become one mesh: what lies out of view is still left out.
constexpr float MergedSquare = 50;

// One placement below the parent. It points to the template without owning it.
struct Copy {
    const SceneObject* original = nullptr;
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
    Color tint;
};

void Stand(const std::vector<Copy>& copies, SceneObject& parent)
{
    for (const Copy& copy : copies) {
        SceneObject& object = Engine::Clone(*copy.original, {.parent = &parent, .isActive = false});
        object.SetName(object.Name() + " " + std::to_string(parent.ChildCount()));
        object.SetLocalPosition(copy.position);
        object.SetLocalRotation(copy.rotation);
        object.SetLocalScale(copy.scale);
        for (Renderer* renderer : object.GetComponentsInChildren<Renderer>(true))
            renderer->tint = copy.tint;
        object.SetActive(true);
    }
}

// Takes just the mesh on the template itself: its children are left out, and its material is not
// passed on. Templates without a mesh are skipped.
void Merge(const std::vector<Copy>& copies, SceneObject& parent)
{
    std::map<std::pair<int, int>, Engine::MeshBuilder> squares;
    for (const Copy& copy : copies) {
        const auto* renderer = copy.original->GetComponent<MeshRenderer>();
        if (!renderer || !renderer->mesh)
            continue;
        // Rounding centres the squares on multiples of 50: x = 20 falls in square 0 and x = 60 in
        // square 1.
        auto& builder =
            squares[{RoundToInt(copy.position.x / MergedSquare), RoundToInt(copy.position.z / MergedSquare)}];
        // Must come before Add, whose mesh is to be put in this pose.
        builder.Place(Matrix4x4::FromPose(copy.position, copy.rotation, copy.scale));
        builder.Add(*renderer->mesh, copy.tint);
    }
    for (auto& [square, builder] : squares)
        Pieces::AddDrawn(parent, "Merged " + std::to_string(parent.ChildCount() + 1), *builder.Finish());
}

} // namespace

void Placer::OnWake()
{
    std::erase_if(templates, [](const Ref<SceneObject>& original) { return !original; });
    // Any child counts as a finished placement, so templates must not be kept below this object.
    if (templates.empty() || Object().ChildCount() > 0)
        return;
    Dice dice(seed);
    std::vector<Copy> copies;
    for (const Spot& spot : Spots(dice)) {
        const SceneObject& original = *dice.Pick(templates);
        Vector3 position = Pieces::AtHeight(spot.place, 0);
        if (ground)
            position = Object().ToLocal(ground->SurfaceAt(Object().ToWorld(position)));
        // With a stretch of 1.25 and a size of 0.8, a template of scale 1 becomes 1 long and 0.8
        // high and deep.
        const Vector3 scale = original.LocalScale() * Vector3(spot.stretch, 1, 1) * dice.Between(size.x, size.y);
        // The template's own position serves as an offset, neither turned nor scaled; its rotation
        // is not used.
        copies.push_back({&original, position + original.LocalPosition(), Quaternion::Euler(0, spot.degrees, 0), scale,
            tints.empty() ? Color() : dice.Pick(tints)});
    }
    if (isMerged)
        Merge(copies, Object());
    else
        Stand(copies, Object());
}

void DescribePlacer(Engine::Types& types)
{
    types.Add<Placer>("Placer")
        .Base<Component>()
        .Field("templates", &Placer::templates)
        .Field("seed", &Placer::seed)
        .Field("size", &Placer::size)
        .Field("tints", &Placer::tints)
        .Field("ground", &Placer::ground)
        .Field("isMerged", &Placer::isMerged);
}
