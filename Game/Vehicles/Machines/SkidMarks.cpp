/*
 * Lays flat strips where the wheels of a running vehicle slide, all in one mesh that serves as a
 * ring of 256 pieces. Each physics step compares a wheel's sliding point with the end remembered
 * for it, and Lay joins the two once they are far enough apart.
 */
#include "Game/Vehicles/Machines/SkidMarks.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Vehicles/Machines/VehicleController.h"

#include <array>

namespace {

constexpr std::size_t MostPieces = 256;
constexpr float PieceLength = 0.3f;  // Metres.
constexpr float SlidingSpeed = 0.6f; // Metres a second.
constexpr float AboveGround = 0.015f;

// Where the wheel touches the ground, if it slides there.
std::optional<Vector3> SlidingAt(const Engine::WheelCollider& wheel, const RigidBody& body)
{
    if (!wheel.IsGrounded())
        return std::nullopt;
    Vector3 axle;
    Quaternion rotation;
    wheel.GetWorldPose(axle, rotation);
    const Vector3 up = wheel.Object().Up();
    // The velocity of a wheel that rolls without slipping. At 10 radians a second and a radius of
    // 0.35 that is 3.5 metres a second; a locked wheel gives 0, so the whole speed of the body
    // counts as sliding, as does any sideways drift.
    const Vector3 rolling =
        Cross(rotation * Vector3::Right(), up) * (wheel.SpinSpeed() * DegreesToRadians * wheel.radius);
    if (Distance(body.VelocityAt(axle), rolling) < SlidingSpeed)
        return std::nullopt;
    return axle - up * (wheel.radius - AboveGround);
}

} // namespace

void SkidMarks::Clear()
{
    Destroy(canvas.Get());
    canvas = nullptr;
    mesh.CopyFrom(Mesh());
    ends.clear();
    // Must go back to 0 together with the mesh, or Lay would write its corners past the end of the
    // emptied vertices.
    laid = 0;
}

void SkidMarks::OnPhysicsStep()
{
    const auto* vehicle = Object().GetComponent<VehicleController>();
    const auto* body = Object().GetComponent<RigidBody>();
    if (!vehicle || !vehicle->isRunning || !body)
        return;
    ends.resize(vehicle->Wheels().size());
    for (std::size_t i = 0; i < ends.size(); i++) {
        std::optional<Vector3>& end = ends[i];
        const auto point = vehicle->Wheels()[i] ? SlidingAt(*vehicle->Wheels()[i], *body) : std::nullopt;
        // The old end is kept, so short steps add up: at 0.2 metres a step, every second one lays
        // a piece.
        if (point && end && Distance(*point, *end) < PieceLength)
            continue;
        if (point && end)
            Lay(*end, *point);
        // No point clears the end, so the next slide starts a new strip instead of being joined to
        // this one.
        end = point;
    }
}

void SkidMarks::Lay(Vector3 from, Vector3 to)
{
    if (!canvas) {
        canvas = SceneObject::Create("Skid Marks");
        // The corners are world positions, so the marks get an object of their own in the scene
        // and do not move with the vehicle.
        Object().Scene()->Adopt(*canvas);
        auto& renderer = canvas->AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.materials = {material};
        renderer.castsShadows = false;
    }
    const Vector3 up = Object().Up();
    const Vector3 right = Cross(up, to - from).Normalized() * (width / 2);
    const std::array corners{from - right, to - right, to + right, from + right};
    // The fourth piece starts at vertex 12; the 257th starts at 0 again and replaces the oldest.
    const auto first = static_cast<std::uint32_t>(laid++ % MostPieces * corners.size());
    // True only on the first round. Later pieces reuse the triangles and just move their corners.
    if (first == mesh.vertices.size()) {
        mesh.vertices.resize(first + corners.size());
        mesh.normals.resize(mesh.vertices.size(), up);
        mesh.parts.resize(1);
        mesh.parts[0].insert(mesh.parts[0].end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    std::ranges::copy(corners, mesh.vertices.begin() + first);
    mesh.Changed();
}

void DescribeSkidMarks(Engine::Types& types)
{
    types.Add<SkidMarks>("SkidMarks")
        .Base<Component>()
        .Field("material", &SkidMarks::material)
        .Field("width", &SkidMarks::width);
}
