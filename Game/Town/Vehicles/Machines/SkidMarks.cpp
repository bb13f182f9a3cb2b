/*
 * Lays flat stripes on the ground behind sliding wheels, as one mesh of four-cornered pieces. The
 * physics step compares a wheel with the last edge kept for it, and joins a new piece to that edge
 * once the wheel has gone far enough. The pieces fill a ring of fixed size, whose oldest places
 * are written over.
 */
#include "Game/Town/Vehicles/Machines/SkidMarks.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

#include <array>

namespace {

constexpr std::size_t MostPieces = 256;
constexpr float PieceLength = 0.3f; // Metres.
constexpr float AboveGround = 0.015f;

Vector3 Below(const Engine::WheelCollider& wheel)
{
    Vector3 axle;
    Quaternion rotation;
    wheel.GetWorldPose(axle, rotation);
    return axle - wheel.Object().Up() * (wheel.radius - AboveGround);
}

} // namespace

void SkidMarks::Clear()
{
    Destroy(canvas.Get());
    canvas = nullptr;
    // Goes together with laid: Lay appends only where its index equals the vertex count, so an old
    // count over an empty mesh would write outside it.
    mesh.CopyFrom(Mesh());
    // Or a vehicle put elsewhere in mid-slide would draw a piece from the old place to the new
    // one.
    ends.clear();
    laid = 0;
}

void SkidMarks::OnStart()
{
    for (Engine::WheelCollider* wheel : Object().GetComponentsInChildren<Engine::WheelCollider>())
        wheels.emplace_back(wheel);
}

void SkidMarks::OnPhysicsStep()
{
    ends.resize(wheels.size());
    for (std::size_t i = 0; i < ends.size(); i++) {
        std::optional<Edge>& end = ends[i];
        if (!wheels[i])
            continue;
        // Starts at 0.6 but goes on down to 0.3, so that a speed wavering about one limit does not
        // chop up the stripe.
        const bool slides = wheels[i]->SlideSpeed() >= (end ? slidingSpeed / 2 : slidingSpeed);
        if (!slides && !end)
            continue;
        Edge next{.middle = Below(*wheels[i]), .toRight = {}};
        const bool isNear = end && Distance(next.middle, end->middle) < PieceLength;
        // The old edge stays, so short steps add up to a full piece.
        if (slides && isNear)
            continue;
        if (slides && end)
            next.toRight = Cross(Object().Up(), next.middle - end->middle).Normalized() * (width / 2);
        if (end && (slides || isNear)) // A vehicle that was put elsewhere leaves no point there.
            Lay(*end, next);
        end = slides ? std::optional(next) : std::nullopt;
    }
}

void SkidMarks::Lay(const Edge& from, const Edge& to)
{
    if (!canvas) {
        canvas = SceneObject::Create("Skid Marks");
        Object().Scene()->Adopt(*canvas);
        auto& renderer = canvas->AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.materials = {material};
        renderer.castsShadows = false;
    }
    const std::array corners{
        from.middle - from.toRight, to.middle - to.toRight, to.middle + to.toRight, from.middle + from.toRight};
    // With laid at 257 this is 257 % 256 * 4 = 4: the second place, by then the oldest.
    const auto first = static_cast<std::uint32_t>(laid++ % MostPieces * corners.size());
    // Only until the ring is full, at 1024 vertices. From then on the triangles stay and just the
    // corners move.
    if (first == mesh.vertices.size()) {
        mesh.vertices.resize(first + corners.size());
        mesh.normals.resize(mesh.vertices.size(), Object().Up());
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
        .Field("slidingSpeed", &SkidMarks::slidingSpeed)
        .Field("width", &SkidMarks::width);
}
