/*
 * Turns hard contacts into a damage sum and into dents in the car's meshes. OnWake gathers the
 * meshes; OnContactBegin filters contacts, adds damage at once and queues a crash with its touches
 * and waiting meshes. OnUpdate works on the oldest crash only, passing its meshes to Dent over as
 * many frames as the vertex budget needs. Repair clears the sum and the queue and restores the
 * shapes.
 */
#include "Game/Town/Vehicles/Damage/DamageHandler.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

namespace {

bool HasAnyTag(const SceneObject& object, const std::vector<std::string>& tags)
{
    return std::ranges::find(tags, object.Tag()) != tags.end();
}

} // namespace

void DamageHandler::OnWake()
{
    for (MeshRenderer* renderer : Object().GetComponentsInChildren<MeshRenderer>()) {
        if (!HasAnyTag(renderer->Object(), collisionIgnoreTags))
            deformableMeshFilters.emplace_back(renderer);
    }
}

void DamageHandler::OnContactBegin(const Contact& contact)
{
    const float strength = contact.relativeVelocity.Length() * 100;
    // Contacts turned away here do not restart the timeout, so a light scrape cannot hide a hard
    // crash just after it.
    if (!IsEnabled() || Clock::RealTime() - lastCollisionTime < collisionTimeout || strength <= decelerationThreshold
        || HasAnyTag(contact.other->Object(), collisionIgnoreTags))
        return;
    lastCollisionTime = Clock::RealTime();
    if (!visualOnly)
        AddDamage(contact);
    if (!meshDeform)
        return;
    Crash& crash = collisionEvents.emplace_back();
    // By default a crash at 10 metres a second has strength 1000 and a radius of 0.25; from 16
    // metres a second on, the cap of 0.4 holds.
    crash.radius = std::min(strength * deformationStrength / 2000, deformationRadius);
    for (const Engine::ContactPoint& touch : contact.points)
        crash.touches.push_back({Object().ToLocal(touch.point), Object().Rotation().Inverse() * touch.normal});
    for (const Ref<MeshRenderer>& renderer : deformableMeshFilters) {
        if (renderer && !HasAnyTag(renderer->Object(), deformationIgnoreTags))
            crash.waiting.push_back(renderer);
    }
}

void DamageHandler::AddDamage(const Contact& contact)
{
    const RigidBody* body = contact.own->Body();
    // Without a body there is no mass to reckon with, so no damage is added, but the dents still
    // follow.
    if (!body)
        return;
    constexpr float damagePerGravity = 0.005f;
    // The impulse over one physics step, as a multiple of the car's weight. With the default
    // intensity, held to 0.99, 100 gravities add 0.495.
    const float gravities = contact.impulse.Length() / (Clock::PhysicsStep * body->Mass() * 10);
    damage = Clamp01(damage + std::clamp(damageIntensity, 0.0f, 0.99f) * gravities * damagePerGravity);
}

void DamageHandler::OnUpdate()
{
    if (collisionEvents.empty())
        return;
    Crash& crash = collisionEvents.front();
    // The budget is checked between meshes, so a mesh is dented whole even if it exceeds what is
    // left.
    for (std::ptrdiff_t done = 0; !crash.waiting.empty() && done < deformationVerticesPerFrame;) {
        MeshRenderer* renderer = crash.waiting.back().Get();
        crash.waiting.pop_back();
        // A renderer may have gone while it waited; it costs nothing of the budget.
        if (!renderer || !renderer->mesh)
            continue;
        Dent(*renderer, crash);
        done += std::ssize(renderer->mesh->vertices);
    }
    if (crash.waiting.empty())
        collisionEvents.pop_front();
}

void DamageHandler::Dent(MeshRenderer& renderer, const Crash& crash) const
{
    // The dents go into the renderer's own mesh, since Repair copies the whole shape back from
    // renderer.mesh.
    Mesh& mesh = renderer.OwnMesh();
    for (Vector3& vertex : mesh.vertices) {
        const Vector3 whole = Object().ToLocal(renderer.Object().ToWorld(vertex));
        // By the place, so that faces which share a corner do not come apart.
        const float roughness = 2 * Engine::PerlinNoise(31 * (whole.x + whole.y), 37 * (whole.z - whole.y)) - 1;
        Vector3 dented = whole;
        for (const Touch& touch : crash.touches) {
            // Measured from where earlier touches have already pushed the vertex. With a radius of
            // 0.25, a vertex 0.1 away moves about 0.15 along the normal, and one beyond the radius
            // stays.
            const float distance = Distance(dented, touch.point) * (1 + roughness * deformationRandomness);
            dented += touch.normal * std::max(crash.radius - distance, 0.0f);
        }
        // Untouched vertices are not written back, which spares them rounding errors from the trip
        // through car space.
        if (dented != whole)
            vertex = renderer.Object().ToLocal(Object().ToWorld(dented));
    }
    // Tangents build on the normals, so the normals come first.
    mesh.RecalculateNormals();
    if (!mesh.tangents.empty())
        mesh.RecalculateTangents();
    mesh.Changed();
}

void DamageHandler::Repair()
{
    damage = 0;
    // Crashes still waiting would otherwise dent the repaired meshes in later frames.
    collisionEvents.clear();
    for (const Ref<MeshRenderer>& renderer : deformableMeshFilters) {
        if (meshDeform && renderer && renderer->DrawnMesh() != renderer->mesh.Get())
            renderer->OwnMesh().CopyFrom(*renderer->mesh);
    }
}

void DescribeDamageHandler(Engine::Types& types)
{
    types.Add<DamageHandler>("DamageHandler")
        .Base<Component>()
        .Field("collisionIgnoreTags", &DamageHandler::collisionIgnoreTags)
        .Field("deformationIgnoreTags", &DamageHandler::deformationIgnoreTags)
        .Field("collisionTimeout", &DamageHandler::collisionTimeout)
        .Field("damageIntensity", &DamageHandler::damageIntensity)
        .Field("decelerationThreshold", &DamageHandler::decelerationThreshold)
        .Field("deformationRadius", &DamageHandler::deformationRadius)
        .Field("deformationRandomness", &DamageHandler::deformationRandomness)
        .Field("deformationStrength", &DamageHandler::deformationStrength)
        .Field("deformationVerticesPerFrame", &DamageHandler::deformationVerticesPerFrame)
        .Field("meshDeform", &DamageHandler::meshDeform)
        .Field("visualOnly", &DamageHandler::visualOnly)
        .Operation("Repair", &DamageHandler::Repair);
}
