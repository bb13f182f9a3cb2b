/*
 * Fades what hides the seen object to a quarter of its opacity, and back once it hides no more.
 * Each late update gathers the hindrances afresh, gives new ones an entry in shades and moves the
 * opacity of the entries towards its goal. An entry keeps the usual materials of its renderer, so
 * it may leave the list only through End, unless the renderer itself is gone.
 */
#include "Game/Town/Shell/Cameras/SeeThrough.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Material.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float Opacity = 0.25f; // Of a shade.
constexpr float FadeSeconds = 0.25f;
constexpr float ElbowRoom = 2.7f; // Half widths before the camera in which a crown would fill the picture.

// A lamp or a mast, but no block of a wall, nor a pillar with a gate on it.
bool IsPost(const Collider& collider)
{
    // A ground plan of 0.6 by 0.6 has half a diagonal of about 0.42 and passes; one of 0.8 by 0.8
    // has about 0.57 and does not.
    constexpr float slim = 0.5f; // Metres: half the diagonal of its ground plan.
    constexpr float tall = 2;
    const Vector3 extents = collider.WorldBounds().extents;
    return !collider.IsTrigger() && extents.Flat().Length() < slim && extents.y * 2 > tall;
}

} // namespace

void SeeThrough::OnWake()
{
    chase = Object().GetComponent<CameraFollow>();
}

std::vector<MeshRenderer*> SeeThrough::FindHindrances(const SceneObject& seen) const
{
    std::vector<MeshRenderer*> found;
    const auto add = [&found](const Collider& collider) {
        const bool isThere = !collider.IsTrigger() || collider.Layer() == GameLayers::StopsCamera;
        // What has a body that is not kinematic is left out, so loose things never become shades.
        const bool isFixed = !collider.Body() || collider.Body()->IsKinematic();
        auto* thing = isThere && isFixed ? collider.Object().GetComponentInParents<MeshRenderer>() : nullptr;
        // Several rays, or several colliders of one thing, can lead to the same renderer; it is
        // listed once.
        if (thing && std::ranges::count(found, thing) == 0)
            found.push_back(thing);
    };
    // Also of the trees that machines fell.
    constexpr LayerMask crowns = LayerMask::Of({GameLayers::StopsCamera, GameLayers::Demolition});
    const Vector3 eye = Object().Position();
    // Three rays run to the camera, from the middle of the target and from halfWidth to its left
    // and right.
    for (const float aside : {-halfWidth, 0.0f, halfWidth}) {
        const Vector3 place = seen.Position() + Object().Right() * aside;
        const LayerMask mask{crowns.bits | (chase ? chase->walls.bits : 0)};
        for (const Engine::RayHit& hit : Physics::RaycastAll(place, eye - place, Distance(eye, place), mask)) {
            // What stops the camera is left to CameraFollow.
            if (!CameraFollow::IsStoppedBy(hit))
                add(*hit.collider);
        }
    }
    // The ball touches the eye and lies wholly before it: with a halfWidth of 1.3 its radius is
    // 3.51, so it reaches 7.02 metres ahead.
    const float room = ElbowRoom * halfWidth;
    for (const Collider* leaves : Physics::OverlapSphere(eye + Object().Forward() * room, room, crowns))
        add(*leaves);
    constexpr float near = 1.6f; // Metres. Farther away a post hides little, and beside a road it would come and go.
    constexpr LayerMask solid = LayerMask::Of({Engine::Layers::Default});
    for (const Collider* thing : Physics::OverlapSphere(eye + Object().Forward() * near, near, solid)) {
        if (IsPost(*thing))
            add(*thing);
    }
    std::erase_if(found, [](const MeshRenderer* thing) { return thing->opaqueBox.extents != Vector3::Zero(); });
    return found;
}

SeeThrough::Shade SeeThrough::Begin(MeshRenderer& thing)
{
    constexpr float fade = 2; // Of "_BlendMode".
    // The materials are copied before any slot gets its own one, since End puts this copy back.
    Shade shade{thing, thing.materials};
    for (std::size_t slot = 0; slot < thing.materials.size(); slot++) {
        if (Material* own = thing.OwnMaterial(slot)) {
            own->SetFloat("_BlendMode", fade);
            own->ApplyBlending();
        }
    }
    return shade;
}

void SeeThrough::End(const Shade& shade)
{
    if (!shade.thing)
        return;
    shade.thing->materials = shade.materials;
    shade.thing->tint.a = 1;
}

void SeeThrough::OnLateUpdate()
{
    // With a CameraFollow beside it only its car counts, and target is not read. With nothing to
    // see the list stays empty, and the present shades fade back.
    const SceneObject* seen = chase ? chase->car.Get() : target.Get();
    const std::vector<MeshRenderer*> hindrances = seen ? FindHindrances(*seen) : std::vector<MeshRenderer*>();
    for (MeshRenderer* thing : hindrances) {
        // A second Begin for the same thing would store the blended materials as its usual ones.
        if (std::ranges::count(shades, thing, [](const Shade& shade) { return shade.thing.Get(); }) == 0)
            shades.push_back(Begin(*thing));
    }
    // The way from 1 to 0.25 takes FadeSeconds: 3 per second, or 0.05 in a frame of a sixtieth of
    // a second.
    const float step = Clock::FrameTime() * (1 - Opacity) / FadeSeconds;
    std::erase_if(shades, [&](const Shade& shade) {
        if (!shade.thing)
            return true;
        const bool hides = std::ranges::count(hindrances, shade.thing.Get()) > 0;
        float& opacity = shade.thing->tint.a;
        opacity = MoveTowards(opacity, hides ? Opacity : 1, step);
        if (opacity < 1)
            return false;
        End(shade);
        return true;
    });
}

void SeeThrough::OnDisabled()
{
    // No late update would fade them back while this is off, so they turn opaque at once.
    for (const Shade& shade : std::exchange(shades, {}))
        End(shade);
}

void DescribeSeeThrough(Engine::Types& types)
{
    types.Add<SeeThrough>("SeeThrough")
        .Base<Component>()
        .Field("target", &SeeThrough::target)
        .Field("halfWidth", &SeeThrough::halfWidth);
}
