/*
 * Each late update draws the line from the camera to the machine and hides the standing blocks in
 * a cone round it. OnStart gathers the blocks, the mesh of the whole and the reach of the site
 * once; blocks added later are not handled. OnLateUpdate first decides whether the line comes
 * close enough to cut, then whether the whole mesh can stand for the blocks.
 */
#include "Game/Missions/Demolition/Cutaway.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Town/Grounds/Building.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"

#include <algorithm>

namespace {

constexpr float Width = 3.5f;    // Metres round the machine, narrowing towards the camera.
constexpr float Nearest = 0.85f; // Share of the way to it. What stands closer is what it works on.
constexpr float EyeRoom = 6;     // Metres round an eye that is in the building itself, narrowing towards the machine.

// The way from the eye to the machine.
struct Sight {
    // 0 is at the eye and 1 at the machine; a place behind the eye comes out negative.
    float ShareAt(Vector3 place) const { return Dot(place - eye, way) / way.SquaredLength(); }
    float DistanceTo(Vector3 place, float share) const { return Distance(place, eye + way * share); }
    bool IsBarredBy(Vector3 block) const
    {
        const float share = ShareAt(block);
        // The wider cone counts. Halfway along, that is 1.75 metres for an eye outside, but 3 for
        // one inside.
        const float width = std::max(Width * share, isInside ? EyeRoom * (1 - share) : 0);
        return share > 0 && share < Nearest && DistanceTo(block, share) < width;
    }

    Vector3 eye;
    Vector3 way;
    bool isInside = false;
};

} // namespace

void Cutaway::OnStart()
{
    if (const auto* building = Object().GetComponentInChildren<Building>())
        whole = building->Object().GetComponent<MeshRenderer>();
    for (auto* part : Object().GetComponentsInChildren<DemolitionBuildingPart>(true)) {
        blocks.push_back({part, part->Object().GetComponent<MeshRenderer>()});
        reach = std::max(reach, Distance(part->Object().Position(), Object().Position()));
    }
}

bool Cutaway::IsIntact() const
{
    // all_of holds for an empty list, so a site without blocks is ruled out first.
    return !blocks.empty() && std::ranges::all_of(blocks, [](const Block& block) {
        return block.part && !block.part->rigidBodyActivated && block.part->Object().IsActive();
    });
}

void Cutaway::OnLateUpdate()
{
    const CameraFollow* camera = CameraFollow::Ins.Get();
    bool cuts = camera && camera->IsActiveAndEnabled() && camera->car;
    Sight sight;
    if (cuts) {
        sight = {.eye = camera->Object().Position(), .way = camera->car->Position() - camera->Object().Position()};
        const Vector3 middle = Object().Position();
        // The clamp measures to the stretch between eye and machine instead of the endless line,
        // so a building far behind either of them is not cut.
        cuts = sight.DistanceTo(middle, std::clamp(sight.ShareAt(middle), 0.0f, 1.0f)) < reach + Width;
        sight.isInside = cuts && std::ranges::any_of(blocks, [&](const Block& block) {
            constexpr float near = 2.5f; // Metres.
            return block.part && !block.part->rigidBodyActivated
                && Distance(block.part->Object().Position(), sight.eye) < near;
        });
    }
    const bool wasWhole = whole && whole->IsEnabled();
    const bool isWhole = !cuts && whole && IsIntact();
    // During a cut the barred blocks change with each move, so the renderers are set every frame.
    // One more pass after the cut brings the hidden blocks back; otherwise only a change of the
    // whole mesh needs the loop.
    if (!cuts && !isCut && isWhole == wasWhole)
        return;
    isCut = cuts;
    if (whole)
        whole->SetEnabled(isWhole);
    for (const Block& block : blocks) {
        // A loose block is drawn even where it bars the view.
        if (block.part && block.renderer)
            block.renderer->SetEnabled(!isWhole
                && (!cuts || block.part->rigidBodyActivated || !sight.IsBarredBy(block.part->Object().Position())));
    }
}

void DescribeCutaway(Engine::Types& types)
{
    types.Add<Cutaway>("Cutaway").Base<Component>();
}
