#include "Engine/Base/Log.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Render/MeshBuilder.h"
#include "Engine/Types/Types.h"

namespace Engine {
namespace {

// One entry of "parts" in a mesh file. Which sizes count depends on the shape.
struct Part {
    std::string shape; // Box, Sphere, Cylinder, Cone, Capsule, Gable, Lump, Quad, or the path of another mesh.
    Vector3 size = Vector3::One();
    float radius = 0.5f;
    float topRadius = -1; // Below 0: as wide as the bottom.
    float height = 1;
    float bevel = 0;
    float roughness = 0.5f;
    int sides = 12;
    int seed = 1;
    Vector3 position;
    Vector3 rotation;
    Vector3 scale = Vector3::One();
    Color color;
    int slot = 0;
    int count = 1; // Copies, each moved on by one step.
    Vector3 step;

    bool operator==(const Part&) const = default;
};

struct MeshText {
    std::vector<Part> parts;
};

void Build(const Part& part, MeshBuilder& builder, const std::string& path)
{
    const float topRadius = part.topRadius < 0 ? part.radius : part.topRadius;
    if (part.shape == "Box")
        builder.Box(part.size, part.bevel);
    else if (part.shape == "Sphere")
        builder.Sphere(part.radius, part.sides);
    else if (part.shape == "Cylinder")
        builder.Cylinder(part.radius, topRadius, part.height, part.sides);
    else if (part.shape == "Cone")
        builder.Cylinder(part.radius, 0, part.height, part.sides);
    else if (part.shape == "Capsule")
        builder.Capsule(part.radius, part.height, part.sides);
    else if (part.shape == "Gable")
        builder.Gable(part.size);
    else if (part.shape == "Lump")
        builder.Lump(part.size, part.roughness, part.seed);
    else if (part.shape == "Quad")
        builder.Quad({part.size.x, part.size.y});
    else if (const Mesh* mesh = part.shape.find('/') != std::string::npos ? Resources::Load<Mesh>(part.shape) : nullptr)
        builder.Add(*mesh);
    else
        Log::Error(path + ".json: there is no shape \"" + part.shape + "\".");
}

std::unique_ptr<Mesh> ReadMesh(const std::string& path, const std::string& content)
{
    MeshText text;
    if (!SceneReader::ReadAsset(path, content, text))
        return nullptr;
    MeshBuilder builder;
    for (const Part& part : text.parts) {
        builder.Paint(part.color, part.slot);
        for (int copy = 0; copy < std::min(part.count, 1000); copy++) {
            const Vector3 place = part.position + part.step * static_cast<float>(copy);
            builder.Place(Matrix4x4::FromPose(place, Quaternion::Euler(part.rotation), part.scale));
            Build(part, builder, path);
        }
    }
    return builder.Finish();
}

void AddShape(std::string name, void (*build)(MeshBuilder&))
{
    Resources::SetMaker<Mesh>("Shapes/" + std::move(name), [build] {
        MeshBuilder builder;
        build(builder);
        return builder.Finish();
    });
}

} // namespace

Mesh& Mesh::Cube()
{
    return *Resources::Load<Mesh>("Shapes/Cube");
}
Mesh& Mesh::SoftCube()
{
    return *Resources::Load<Mesh>("Shapes/SoftCube");
}
Mesh& Mesh::Sphere()
{
    return *Resources::Load<Mesh>("Shapes/Sphere");
}
Mesh& Mesh::Cylinder()
{
    return *Resources::Load<Mesh>("Shapes/Cylinder");
}
Mesh& Mesh::Capsule()
{
    return *Resources::Load<Mesh>("Shapes/Capsule");
}
Mesh& Mesh::Quad()
{
    return *Resources::Load<Mesh>("Shapes/Quad");
}
Mesh& Mesh::Plane()
{
    return *Resources::Load<Mesh>("Shapes/Plane");
}

void DescribeMesh(Types& types)
{
    types.Add<Mesh>("Mesh");
    types.Add<Part>("MeshPart")
        .Field("shape", &Part::shape)
        .Field("size", &Part::size)
        .Field("radius", &Part::radius)
        .Field("topRadius", &Part::topRadius)
        .Field("height", &Part::height)
        .Field("bevel", &Part::bevel)
        .Field("roughness", &Part::roughness)
        .Field("sides", &Part::sides)
        .Field("seed", &Part::seed)
        .Field("position", &Part::position)
        .Field("rotation", &Part::rotation)
        .Field("scale", &Part::scale)
        .Field("color", &Part::color)
        .Field("slot", &Part::slot)
        .Field("count", &Part::count)
        .Field("step", &Part::step);
    types.Add<MeshText>("MeshText").Field("parts", &MeshText::parts);
    Resources::SetLoader<Mesh>({".json"}, ReadMesh);
    AddShape("Cube", [](MeshBuilder& builder) { builder.Box(Vector3::One()); });
    AddShape("SoftCube", [](MeshBuilder& builder) { builder.Box(Vector3::One(), 0.06f); });
    AddShape("Sphere", [](MeshBuilder& builder) { builder.Sphere(0.5f); });
    AddShape("Cylinder", [](MeshBuilder& builder) { builder.Cylinder(0.5f, 0.5f, 1); });
    AddShape("Capsule", [](MeshBuilder& builder) { builder.Capsule(0.5f, 2); });
    AddShape("Quad", [](MeshBuilder& builder) { builder.Quad(Vector2::One()); });
    AddShape("Plane", [](MeshBuilder& builder) {
        builder.Place(Matrix4x4::FromPose({}, Quaternion::Euler(90, 0, 0), Vector3::One()));
        builder.Quad(Vector2::One());
    });
}

} // namespace Engine
