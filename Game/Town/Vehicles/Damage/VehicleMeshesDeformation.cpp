/*
 * Pushes in the vertices around a crash and, after Repair, eases them back frame by frame.
 * OnContactBegin picks the blows that count and gives each mesh to Dent; Repair just raises a
 * flag, which OnUpdate works off through Restore. Dent and Restore both end in Publish, which
 * brings normals and collider up to date. They share originalVertices, the shape that limits the
 * dents and to which the repair returns.
 */
#include "Game/Town/Vehicles/Damage/VehicleMeshesDeformation.h"

#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

void VehicleMeshesDeformation::OnStart()
{
    // With deformation on, the colliders stay as they are and follow the dents; without it they
    // are switched off.
    if (UseMeshesDeformation)
        return;
    for (const Ref<Engine::MeshCollider>& collider : colliders) {
        if (collider)
            collider->SetEnabled(false);
    }
}

void VehicleMeshesDeformation::OnContactBegin(const Contact& contact)
{
    if (!UseMeshesDeformation || !collideLayers.Has(contact.otherObject->Layer()) || Clock::Time() < nextTimeDeform)
        return;
    if (contact.points.empty() || contact.relativeVelocity.Length() <= minVelocity)
        return;
    // Set only once a blow has passed both tests, so a light touch does not use up the pause.
    nextTimeDeform = Clock::Time() + delayTimeDeform;
    // Gives every mesh a slot before Dent indexes it. Shapes already saved are kept.
    originalVertices.resize(meshFilters.size());
    // Makes a length out of a speed: 10 metres a second become a push of 0.2 metres, before
    // impactDamage and depth scale it.
    constexpr float crumplesFor = 0.02f; // Seconds.
    for (std::size_t i = 0; i < meshFilters.size(); i++) {
        if (meshFilters[i] && meshFilters[i]->mesh)
            Dent(i, contact.points.front().point, contact.relativeVelocity * crumplesFor);
    }
}

void VehicleMeshesDeformation::Dent(std::size_t index, Vector3 point, Vector3 push)
{
    MeshRenderer& renderer = *meshFilters[index];
    const Vector3 center = renderer.Object().ToLocal(point);
    // The push is a direction, so it is turned into the mesh's space but, unlike the point, not
    // shifted.
    const Vector3 localPush = renderer.Object().Rotation().Inverse() * push * impactDamage;
    const auto isNear = [&](Vector3 vertex) { return Distance(vertex, center) < deformationRadius; };
    // Asked of the drawn mesh first, so a mesh out of reach is left before OwnMesh and Publish are
    // called for it.
    if (std::ranges::none_of(renderer.DrawnMesh()->vertices, isNear))
        return;
    std::vector<Vector3>& vertices = renderer.OwnMesh().vertices;
    std::vector<Vector3>& original = originalVertices[index];
    // Must come before the first vertex moves, or the dent itself would be saved as the whole
    // shape. Later dents find equal sizes and keep the first copy.
    if (original.size() != vertices.size())
        original = vertices;
    for (std::size_t i = 0; i < vertices.size(); i++) {
        const float depth = deformationRadius - Distance(vertices[i], center);
        // With a radius of 0.5, a vertex 0.1 from the centre has depth 0.4, and a push of 0.2
        // moves it by 0.08. Measuring from the original keeps repeated blows from carrying it
        // further than maxDeformation from its place.
        if (depth > 0)
            vertices[i] = MoveTowards(original[i], vertices[i] + localPush * depth, maxDeformation);
    }
    Publish(index);
}

void VehicleMeshesDeformation::OnUpdate()
{
    if (!isRepairing)
        return;
    // Lowered first and raised again by any mesh that is not yet whole, so the repair ends by
    // itself.
    isRepairing = false;
    for (std::size_t i = 0; i < originalVertices.size(); i++) {
        if (meshFilters[i] && !originalVertices[i].empty())
            isRepairing |= !Restore(i);
    }
}

bool VehicleMeshesDeformation::Restore(std::size_t index)
{
    std::vector<Vector3>& vertices = meshFilters[index]->OwnMesh().vertices;
    const std::vector<Vector3>& original = originalVertices[index];
    bool isWhole = true;
    for (std::size_t i = 0; i < std::min(vertices.size(), original.size()); i++) {
        // Takes a share of what is left, about 3 percent a frame at 60 frames a second. The steps
        // shrink towards the end, hence the tolerance in the next line instead of a test for
        // equality.
        vertices[i] = Lerp(vertices[i], original[i], Clock::FrameTime() * vertsRestoreSpeed);
        isWhole &= Distance(vertices[i], original[i]) <= minVertsDistanceToRestore;
    }
    Publish(index);
    return isWhole;
}

void VehicleMeshesDeformation::Publish(std::size_t index)
{
    // Needs a mesh renderer at this index; a collider is optional, and their list may be shorter.
    Mesh& mesh = meshFilters[index]->OwnMesh();
    mesh.RecalculateNormals();
    mesh.Changed();
    if (index < colliders.size() && colliders[index])
        colliders[index]->SetSharedMesh(&mesh);
}

void DescribeVehicleMeshesDeformation(Engine::Types& types)
{
    types.Add<VehicleMeshesDeformation>("VehicleMeshesDeformation")
        .Base<Component>()
        .Field("UseMeshesDeformation", &VehicleMeshesDeformation::UseMeshesDeformation)
        .Field("meshFilters", &VehicleMeshesDeformation::meshFilters)
        .Field("colliders", &VehicleMeshesDeformation::colliders)
        .Field("collideLayers", &VehicleMeshesDeformation::collideLayers)
        .Field("impactDamage", &VehicleMeshesDeformation::impactDamage)
        .Field("deformationRadius", &VehicleMeshesDeformation::deformationRadius)
        .Field("maxDeformation", &VehicleMeshesDeformation::maxDeformation)
        .Field("minVelocity", &VehicleMeshesDeformation::minVelocity)
        .Field("delayTimeDeform", &VehicleMeshesDeformation::delayTimeDeform)
        .Field("minVertsDistanceToRestore", &VehicleMeshesDeformation::minVertsDistanceToRestore)
        .Field("vertsRestoreSpeed", &VehicleMeshesDeformation::vertsRestoreSpeed)
        .Operation("Repair", &VehicleMeshesDeformation::Repair);
}
