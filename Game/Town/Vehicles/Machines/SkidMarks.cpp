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

// Where the wheel touches the ground, if it slides there.
std::optional<Vector3> SlidingAt(const Engine::WheelCollider& wheel, float speed)
{
    if (wheel.SlideSpeed() < speed)
        return std::nullopt;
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
    mesh.CopyFrom(Mesh());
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
        std::optional<Vector3>& end = ends[i];
        const auto point = wheels[i] ? SlidingAt(*wheels[i], slidingSpeed) : std::nullopt;
        if (point && end && Distance(*point, *end) < PieceLength)
            continue;
        if (point && end)
            Lay(*end, *point);
        end = point;
    }
}

void SkidMarks::Lay(Vector3 from, Vector3 to)
{
    if (!canvas) {
        canvas = SceneObject::Create("Skid Marks");
        Object().Scene()->Adopt(*canvas);
        auto& renderer = canvas->AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.materials = {material};
        renderer.castsShadows = false;
    }
    const Vector3 up = Object().Up();
    const Vector3 right = Cross(up, to - from).Normalized() * (width / 2);
    const std::array corners{from - right, to - right, to + right, from + right};
    const auto first = static_cast<std::uint32_t>(laid++ % MostPieces * corners.size());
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
        .Field("slidingSpeed", &SkidMarks::slidingSpeed)
        .Field("width", &SkidMarks::width);
}
