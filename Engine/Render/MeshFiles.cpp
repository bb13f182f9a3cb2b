/*
 * Builds meshes from files that list simple shapes, and registers makers for the built-in shapes.
 * ReadMesh reads the description, BuildMesh puts its parts one after another into a MeshBuilder,
 * and AddSimplerOnes repeats that with coarser parts. Each blend shape is one more build with the
 * parts moved, from which the first mesh's vertices are subtracted; this holds only while a pose
 * changes neither the number nor the order of vertices. DescribeMesh has to run before any mesh is
 * loaded.
 */
#include "Engine/Animation/Joints.h"
#include "Engine/Base/Maths.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

#include <numbers>

namespace Engine {
namespace {

struct Ring {
    std::string joint; // Empty: the part's.
    Vector3 position;  // In the joint.
    // Full widths, not radii; WidestRadius halves them.
    Vector2 size;

    bool operator==(const Ring&) const = default;
};

// Where a part stands in a blend shape. What is left out stays as in the part.
struct Pose {
    std::optional<Vector3> position;
    std::optional<Vector3> rotation;
    std::optional<Vector3> scale;

    bool operator==(const Pose&) const = default;
};

// One entry of "parts" in a mesh file. Which sizes count depends on the shape.
struct Part {
    std::string shape; // Box, Sphere, Cylinder, Cone, Capsule, Gable, Profile, Lump, Quad, Tube, or a mesh's path.
    std::string joint; // With which it moves, in a mesh that has joints; its position counts there.
    Vector3 size = Vector3::One();
    float radius = 0.5f;
    float topRadius = -1; // Below 0: as wide as the bottom.
    float height = 1;
    float bevel = 0;
    float roughness = 0.5f;
    int sides = 12;
    int seed = 1;
    bool isCoarse = false; // A lump of a quarter of the faces.
    Vector3 position;
    Vector3 rotation;
    Vector3 scale = Vector3::One();
    Color color;
    int slot = 0;
    std::vector<Pose> poses; // One for each blend shape of the mesh.
    int count = 1;           // Copies, each moved on by one step.
    Vector3 step;
    std::vector<Vector2> outline; // Of a profile: its side view as (z, y), drawn out to the width along x.
    float width = 1;
    std::vector<Ring> rings; // Of a tube.
    bool mirrored = false;   // Stands once more on the other side, with left and right exchanged.

    float deviation = 0; // Not in the file: how far another mesh that it names may stray.

    bool operator==(const Part&) const = default;
};

struct MeshText {
    std::string joints; // A template. The mesh bends with everything below its root, listed from the top down.
    std::vector<Part> parts;
    float shadeHeight = 0; // Metres below which the colours darken towards the ground.
};

// The joints of a mesh that bends, as they stand in their template.
class Joints {
public:
    // Goes depth first, so a parent comes before its children, and leaves out the root itself. A
    // joint's place in the list is its bone number in the parts, the rings and the bind poses
    // alike. Only pointers are kept, so the template must outlive this object.
    void Add(const SceneObject& parent)
    {
        for (int i = 0; i < parent.ChildCount(); i++) {
            all.push_back(&parent.Child(i));
            Add(parent.Child(i));
        }
    }
    bool IsEmpty() const { return all.empty(); }
    // 0 for an unknown one, after logging it.
    int Find(const std::string& name, const std::string& path) const
    {
        // Where several joints share a name, the first in the list is taken.
        const auto found = std::ranges::find(all, name, [](const SceneObject* joint) { return joint->Name(); });
        if (found != all.end())
            return static_cast<int>(found - all.begin());
        PlainLog::Error(path + ".json: there is no joint \"" + name + "\".");
        return 0;
    }
    Matrix4x4 PoseOf(int joint) const { return all[joint]->LocalToWorld(); }
    std::vector<Matrix4x4> BindPoses() const
    {
        std::vector<Matrix4x4> poses;
        // The inverse takes a vertex from where it stands in the template into the joint's own
        // space, from which the moving joint can carry it along.
        for (const SceneObject* joint : all)
            poses.push_back(joint->LocalToWorld().Inverse());
        return poses;
    }

private:
    std::vector<const SceneObject*> all;
};

// Adds one shape at the place the builder was given before. A shape with a slash is the path of
// another mesh, of which the simplest version within the part's deviation is added; in the full
// mesh that deviation is 0. The slash is tested first so that a misspelt shape is logged rather
// than looked up as a file.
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
    else if (part.shape == "Profile")
        builder.Profile(part.outline, part.width, part.bevel);
    else if (part.shape == "Lump")
        builder.Lump(part.size, part.roughness, part.seed, part.isCoarse);
    else if (part.shape == "Quad")
        builder.Quad({part.size.x, part.size.y});
    else if (const Mesh* mesh = part.shape.find('/') != std::string::npos ? Resources::Load<Mesh>(part.shape) : nullptr)
        builder.Add(mesh->SimplestWithin(part.deviation), part.color);
    else
        PlainLog::Error(path + ".json: there is no shape \"" + part.shape + "\".");
}

Vector3 Mirrored(Vector3 place)
{
    return {-place.x, place.y, place.z};
}

// Reflects the part in the plane x = 0. A turn about x stays the same under that, while turns
// about y and z reverse: (10, 20, 30) becomes (10, -20, -30). Poses need no treatment here,
// because InPose has already put them into the part before BuildMesh mirrors it.
Part Mirrored(Part part)
{
    part.joint = OtherSide(part.joint);
    part.position = Mirrored(part.position);
    part.step = Mirrored(part.step);
    part.rotation = {part.rotation.x, -part.rotation.y, -part.rotation.z};
    for (Ring& ring : part.rings) {
        ring.joint = OtherSide(ring.joint);
        ring.position = Mirrored(ring.position);
    }
    return part;
}

void BuildTube(const Part& part, const Joints& joints, MeshBuilder& builder, const std::string& path)
{
    std::vector<MeshBuilder::TubeRing> rings;
    for (const Ring& ring : part.rings) {
        MeshBuilder::TubeRing& added = rings.emplace_back(ring.position, ring.size);
        if (joints.IsEmpty())
            continue;
        const int joint = joints.Find(part.joint, path);
        added.bone = ring.joint.empty() ? joint : joints.Find(ring.joint, path);
        // The tube is built in the space of the part's joint, but a ring's position counts in its
        // own. So it goes out through the ring's joint and back in through the part's; where both
        // are the same, the two cancel out.
        added.center =
            joints.PoseOf(joint).Inverse().TransformPoint(joints.PoseOf(added.bone).TransformPoint(ring.position));
    }
    builder.Tube(rings, part.sides);
}

void ShadeTowardsGround(Mesh& mesh, float height)
{
    // The share of the colour left at y = 0, rising to all of it at the given height. Halfway up
    // it is 0.84, so a red of 0.5 becomes 0.42. Opacity is kept.
    constexpr float AtGround = 0.68f;
    for (std::size_t i = 0; i < mesh.colors.size(); i++) {
        const float share = Lerp(AtGround, 1.0f, mesh.vertices[i].y / height);
        const Color color = mesh.colors[i].Unpacked();
        mesh.colors[i] = Color{color.r * share, color.g * share, color.b * share, color.a};
    }
}

std::unique_ptr<Mesh> BuildMesh(const MeshText& text, const std::string& path)
{
    std::vector<Part> parts;
    for (const Part& part : text.parts) {
        // The mirrored twin follows its original directly. Poses and simpler versions pass through
        // here too, so each build has the same order of parts.
        parts.push_back(part);
        if (part.mirrored)
            parts.push_back(Mirrored(part));
    }
    MeshBuilder builder;
    Joints joints;
    // Without a template, or if it can't be loaded, the list stays empty and no part is bound to a
    // bone.
    if (const SceneObject* body = text.joints.empty() ? nullptr : Resources::Load<SceneObject>(text.joints))
        joints.Add(*body);
    for (const Part& part : parts) {
        builder.Paint(part.color, part.slot);
        Matrix4x4 origin;
        if (!joints.IsEmpty()) {
            const int joint = joints.Find(part.joint, path);
            builder.Bind(joint);
            origin = joints.PoseOf(joint);
        }
        // The cap keeps a mistyped count from filling the memory; 0 or less builds nothing. The
        // copy's number multiplies the step: from x = 1 with a step of 0.5, three copies stand at
        // 1, 1.5 and 2.
        for (int copy = 0; copy < std::min(part.count, 1000); copy++) {
            const Vector3 place = part.position + part.step * static_cast<float>(copy);
            builder.Place(origin * Matrix4x4::FromPose(place, Quaternion::Euler(part.rotation), part.scale));
            if (part.shape == "Tube")
                BuildTube(part, joints, builder, path);
            else
                Build(part, builder, path);
        }
    }
    auto mesh = builder.Finish();
    mesh->bindPoses = joints.BindPoses();
    if (text.shadeHeight > 0)
        ShadeTowardsGround(*mesh, text.shadeHeight);
    return mesh;
}

// Works on its own copy of the description. A part with fewer poses than the index stays where it
// is.
MeshText InPose(MeshText text, std::size_t index)
{
    for (Part& part : text.parts) {
        const Pose pose = index < part.poses.size() ? part.poses[index] : Pose();
        part.position = pose.position.value_or(part.position);
        part.rotation = pose.rotation.value_or(part.rotation);
        part.scale = pose.scale.value_or(part.scale);
    }
    return text;
}

float Largest(Vector3 size)
{
    return std::max({std::abs(size.x), std::abs(size.y), std::abs(size.z)});
}

// Of the shapes that are round; else 0.
float WidestRadius(const Part& part)
{
    // A topRadius below 0, meaning as wide as the bottom, loses against the radius here.
    if (part.shape == "Sphere" || part.shape == "Cylinder" || part.shape == "Cone" || part.shape == "Capsule")
        return std::max(part.radius, part.topRadius);
    float radius = 0;
    for (const Ring& ring : part.rings)
        radius = std::max({radius, ring.size.x / 2, ring.size.y / 2});
    return radius;
}

// Tells whether a part is too small to be missed. With a deviation of 0.07 the limit is 0.175: a
// box whose longest side is 0.17 goes, one of 0.2 stays. Round parts are judged by diameter and
// also by height, except spheres, which don't use it. Tubes stay, and so do shapes without a
// radius, for which WidestRadius gives 0.
bool IsSpeck(const Part& part)
{
    const float largest = 2.5f * part.deviation;
    if (part.shape == "Box" || part.shape == "Lump")
        return Largest(part.size) < largest;
    const bool isLong = part.shape != "Sphere" && part.height >= largest;
    return part.rings.empty() && WidestRadius(part) > 0 && 2 * WidestRadius(part) < largest && !isLong;
}

// Leaves out those that lie about where their neighbours would put the skin anyway, and the joints alone.
void ThinOut(std::vector<Ring>& rings, float deviation)
{
    // The first and last ring always stay, as they end the tube. After an erasure i is not raised,
    // since the next ring has moved to that place. Writing i + 1 < size rather than subtracting
    // keeps an empty list from wrapping around.
    for (std::size_t i = 1; i + 1 < rings.size();) {
        const Ring &before = rings[i - 1], &ring = rings[i], &after = rings[i + 1];
        const float toBefore = Distance(ring.position, before.position);
        // How far along the way between its neighbours the ring lies: 1 from one and 3 from the
        // other gives 0.25. The lower bound avoids dividing by 0 where all three coincide.
        const float share = toBefore / std::max(toBefore + Distance(ring.position, after.position), 1e-6f);
        const float error = Distance(ring.position, Lerp(before.position, after.position, share))
            + Distance(ring.size, before.size + (after.size - before.size) * share) / 2;
        if (before.joint == ring.joint && ring.joint == after.joint && error < deviation)
            rings.erase(rings.begin() + static_cast<std::ptrdiff_t>(i));
        else
            i++;
    }
}

// With only those sides, bevels and parts that matter when the surface may stray so far.
MeshText Simplified(MeshText text, float deviation)
{
    constexpr int FewestSides = 4;
    for (Part& part : text.parts) {
        // The limit is turned into the part's own measure, because its scale is applied
        // afterwards: at a scale of 2, 0.025 becomes 0.0125.
        part.deviation = deviation / std::max(Largest(part.scale), 1e-6f);
        // At a deviation of 0.025 a bevel of 0.04 goes, since 0.024 is less, while one of 0.05
        // stays.
        if (part.bevel * 0.6f < part.deviation)
            part.bevel = 0;
        // Half of it, since a side cuts into the shape from both edges of its outline.
        const float cut = std::min(part.deviation / 2 / std::max(WidestRadius(part), 1e-6f), 1.0f);
        // Finds how many sides keep the flat faces within the cut, counted in pairs so that the
        // number is even. Radius 0.5 and deviation 0.07 give a cut of 0.07, then 4.17, rounded up
        // to 5 pairs: 10 sides instead of 12. A cut of 0 would divide by 0, which the cap of 1000
        // catches. A part never gets more sides than it had.
        const auto pairs =
            static_cast<int>(std::min(std::ceil(std::numbers::pi_v<float> / 2 / std::acos(1 - cut)), 1e3f));
        part.sides = std::min(part.sides, std::max(2 * pairs, FewestSides));
        ThinOut(part.rings, part.deviation);
    }
    // Comes after the loop, because IsSpeck reads the deviation set there.
    std::erase_if(text.parts, IsSpeck);
    return text;
}

// Hangs the simpler versions behind the mesh as a chain, each owned by the one before. Every one
// is built from the full description, so errors don't add up from step to step.
void AddSimplerOnes(Mesh& mesh, const MeshText& text, const std::string& path)
{
    constexpr std::size_t FewTriangles = 40;
    Mesh* last = &mesh;
    for (const float deviation : {0.025f, 0.07f}) {
        if (last->TriangleCount() <= FewTriangles)
            return;
        auto simpler = BuildMesh(Simplified(text, deviation), path);
        // Worth keeping only with at most four fifths of the triangles: against 100, 80 will do
        // and 81 won't. The next deviation is still tried then, compared with the same mesh.
        if (simpler->TriangleCount() * 5 > last->TriangleCount() * 4)
            continue;
        // Taken before the move, which empties the unique_ptr.
        Mesh* added = simpler.get();
        last->SetSimpler(std::move(simpler), deviation);
        last = added;
    }
}

std::unique_ptr<Mesh> ReadMesh(const std::string& path, const std::string& content)
{
    MeshText text;
    if (!SceneReader::ReadAsset(path, content, text))
        return nullptr;
    auto mesh = BuildMesh(text, path);
    AddSimplerOnes(*mesh, text, path);
    std::size_t poses = 0;
    // The part with the most poses decides how many blend shapes there are.
    for (const Part& part : text.parts)
        poses = std::max(poses, part.poses.size());
    for (std::size_t index = 0; index < poses; index++) {
        // The offsets start as the whole positions in the pose; the loop below takes away the
        // resting ones. A vertex at height 1 that the pose lifts to 1.2 ends up with 0.2.
        BlendShape shape{"Pose" + std::to_string(index), BuildMesh(InPose(text, index), path)->vertices};
        shape.offsets.resize(mesh->vertices.size());
        for (std::size_t i = 0; i < shape.offsets.size(); i++)
            shape.offsets[i] -= mesh->vertices[i];
        mesh->blendShapes.push_back(std::move(shape));
    }
    return mesh;
}

// The shape is built when the resource is asked for, not here. A plain function pointer is enough,
// so the lambdas given must capture nothing.
void AddShape(std::string name, void (*build)(MeshBuilder&))
{
    Resources::SetMaker<Mesh>("Shapes/" + std::move(name), [build] {
        MeshBuilder builder;
        build(builder);
        return builder.Finish();
    });
}

} // namespace

// This and the shapes below dereference what Load returns, so DescribeMesh must have registered
// their makers under these very names first.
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
    types.Add<Ring>("MeshRing")
        .Field("joint", &Ring::joint)
        .Field("position", &Ring::position)
        .Field("size", &Ring::size);
    types.Add<Pose>("MeshPose")
        .Field("position", &Pose::position)
        .Field("rotation", &Pose::rotation)
        .Field("scale", &Pose::scale);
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
        .Field("isCoarse", &Part::isCoarse)
        .Field("position", &Part::position)
        .Field("rotation", &Part::rotation)
        .Field("scale", &Part::scale)
        .Field("color", &Part::color)
        .Field("slot", &Part::slot)
        .Field("poses", &Part::poses)
        .Field("count", &Part::count)
        .Field("step", &Part::step)
        .Field("joint", &Part::joint)
        .Field("outline", &Part::outline)
        .Field("width", &Part::width)
        .Field("rings", &Part::rings)
        .Field("mirrored", &Part::mirrored);
    types.Add<MeshText>("MeshText")
        .Field("joints", &MeshText::joints)
        .Field("parts", &MeshText::parts)
        .Field("shadeHeight", &MeshText::shadeHeight);
    Resources::SetLoader<Mesh>({".json"}, ReadMesh);
    AddShape("Cube", [](MeshBuilder& builder) { builder.Box(Vector3::One()); });
    AddShape("SoftCube", [](MeshBuilder& builder) { builder.Box(Vector3::One(), 0.06f); });
    AddShape("Sphere", [](MeshBuilder& builder) { builder.Sphere(0.5f); });
    AddShape("Cylinder", [](MeshBuilder& builder) { builder.Cylinder(0.5f, 0.5f, 1); });
    AddShape("Capsule", [](MeshBuilder& builder) { builder.Capsule(0.5f, 2); });
    AddShape("Quad", [](MeshBuilder& builder) { builder.Quad(Vector2::One()); });
    AddShape("Plane", [](MeshBuilder& builder) {
        // The place has to be set before the quad is added; the quarter turn about x lays the
        // upright quad flat.
        builder.Place(Matrix4x4::FromPose({}, Quaternion::Euler(90, 0, 0), Vector3::One()));
        builder.Quad(Vector2::One());
    });
}

} // namespace Engine
