/*
 * Turns a building's plan into child objects in one of three forms: a whole with one collider,
 * loose blocks grouped in chunks, or a row of building steps. Build first looks for children of an
 * earlier build, then checks the measures, fetches the meshes for the plan and hands them to the
 * method for the form. The whole form also gets trigger boxes for the camera, and a sign and smoke
 * if the plan and fields ask for them.
 */
#include "Game/Town/Grounds/Building.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Grounds/Buildings/BuildingMeshes.h"
#include "Game/Town/Grounds/Buildings/BuildingSheets.h"
#include "Game/Town/Grounds/Buildings/Facade.h"
#include "Game/Town/Grounds/Pieces.h"

namespace {

// Shared by the far mesh of the house and the view distance of its sign, so the lettering goes as
// the detail does.
constexpr float DetailDistance = 55;
// Of a block, so that one that comes loose does not stick between the others.
constexpr float ColliderShare = 0.98f;

// The child takes over its parent's layer. The renderer is returned so that callers can add a
// collider to its object or place it.
MeshRenderer& AddShown(SceneObject& parent, std::string name, const Ref<Mesh>& mesh)
{
    SceneObject& object = SceneObject::Create(std::move(name), &parent);
    object.SetLayer(parent.Layer());
    auto& renderer = object.AddComponent<MeshRenderer>();
    renderer.mesh = mesh;
    renderer.materials = {Pieces::Painted()};
    return renderer;
}

// A trigger, so bodies pass through it; its layer is what makes it count for the camera.
void AddScreen(SceneObject& whole, std::string name, Vector3 centre, Vector3 size)
{
    SceneObject& screen = SceneObject::Create(std::move(name), &whole);
    screen.SetLayer(GameLayers::StopsCamera);
    auto& box = screen.AddComponent<BoxCollider>();
    box.SetTrigger(true);
    box.SetSize(size);
    box.SetCenter(centre);
}

// The walls' collider has neither ridge nor eaves, nor the awning of a shop or the canopy of a door.
void AddScreens(SceneObject& whole, const BuildingPlan& plan)
{
    constexpr float margin = 0.5f; // Metres.
    // A flat roof ignores roofHeight and gets a slab of just the margin. With walls of 6 and a
    // gable of 2, the box is 2.5 high around 7, from 5.75 to 8.25, and juts out by the margin on
    // each side.
    const float height = plan.roof == RoofKind::Flat ? 0 : plan.roofHeight;
    AddScreen(whole, "Roof", {0, plan.WallHeight() + height / 2, 0},
        {plan.size.x + 2 * margin, height + margin, plan.size.y + 2 * margin});
    constexpr Vector3 awning{0, 0.8f, 1.4f};
    // The box hangs down from the top of the ground storey and its back touches the front wall: at
    // a depth of 8 its centre lies at z -4.7, reaching from -4 to -5.4.
    if (plan.front == FrontKind::Shop)
        AddScreen(whole, "Awning", {0, plan.storeyHeight - awning.y / 2, -(plan.size.y + awning.z) / 2},
            awning + Vector3(plan.size.x, 0, 0));
    constexpr Vector3 canopy{2.1f, 0.45f, 0.9f};
    if (plan.front == FrontKind::House)
        AddScreen(whole, "Canopy", {Facade::DoorPlace(plan), 2.6f, -(plan.size.y + canopy.z) / 2}, canopy);
}

} // namespace

void Building::BeReady() const
{
    // The result is dropped here; the call is made for the work it does ahead of Build, which asks
    // for the same meshes.
    BuildingMeshes::Of(*this);
}

void Building::Build()
{
    // The first child's name is the mark of a finished build, and copies carry it along. Renaming
    // the children below without changing this test would build a house twice.
    if (Object().Find("Whole") || Object().Find("Chunk 1") || Object().Find("Step 1"))
        return;
    // The smallest measure decides: 8 by 1.5 is refused, while exactly 2 passes.
    if (std::min({size.x, size.y, storeyHeight}) < 2 || storeys < 1) {
        Log::WarningFormat("The building {0} is too small to be built.", Object().Path());
        return;
    }
    const BuildingMeshes& meshes = BuildingMeshes::Of(*this);
    if (form == BuildingForm::Whole)
        BuildWhole(meshes);
    else if (form == BuildingForm::Parts)
        BuildParts(meshes);
    else
        BuildSteps(meshes);
}

void Building::ShowWhole(MeshRenderer& renderer, const BuildingMeshes& meshes) const
{
    renderer.mesh = meshes.whole;
    renderer.materials = {Pieces::Painted()};
    renderer.farMesh = meshes.fromAfar;
    renderer.farDistance = DetailDistance;
    // Covers the walls without the roof, as a centre and half the size: 10 by 8 with walls of 6
    // gives a centre at height 3 and halves of 5, 3 and 4.
    renderer.opaqueBox = {{0, WallHeight() / 2, 0}, Vector3(size.x, WallHeight(), size.y) / 2};
}

void Building::BuildWhole(const BuildingMeshes& meshes)
{
    MeshRenderer& renderer = AddShown(Object(), "Whole", meshes.whole);
    ShowWhole(renderer, meshes);
    auto& collider = renderer.Object().AddComponent<BoxCollider>();
    // A box cannot follow a slope, so it takes in half the roof: walls of 6 and a roof of 2 make
    // it 7 high, standing on the ground.
    const float height = WallHeight() + (roof == RoofKind::Flat ? 0 : roofHeight / 2);
    collider.SetSize({size.x, height, size.y});
    collider.SetCenter({0, height / 2, 0});
    AddScreens(renderer.Object(), *this);
    if (!sign.empty())
        AddSign();
    if (smoke && hasChimney)
        Engine::Clone(*smoke, {.parent = &Object()}).SetLocalPosition(ChimneyTop(*this));
}

void Building::BuildParts(const BuildingMeshes& meshes)
{
    // This renderer sits on the building itself, not on a child, so it stays apart from the
    // chunks.
    auto& whole = Object().AddComponent<MeshRenderer>();
    ShowWhole(whole, meshes);
    whole.SetEnabled(false);
    SceneObject* chunk = nullptr;
    int chunks = 0;
    for (std::size_t i = 0; i < meshes.blocks.size(); i++) {
        const BuildingMeshes::Block& block = meshes.blocks[i];
        // A new chunk begins wherever the number differs from that of the block before, so blocks
        // of one chunk must be neighbours in the list: 0, 0, 1 gives two chunks, of two blocks and
        // one. For the first block the null test comes first, which keeps i - 1 from being read.
        if (!chunk || block.chunk != meshes.blocks[i - 1].chunk) {
            chunk = &SceneObject::Create("Chunk " + std::to_string(++chunks), &Object());
            chunk->SetLayer(Object().Layer());
        }
        // The name is made before the child is added, hence the + 1: the first is "Block 1".
        SceneObject& part = AddShown(*chunk, "Block " + std::to_string(chunk->ChildCount() + 1), block.mesh).Object();
        part.SetLocalPosition(block.position);
        part.SetLocalRotation(block.rotation);
        part.AddComponent<BoxCollider>().SetSize(block.size * ColliderShare);
    }
}

void Building::BuildSteps(const BuildingMeshes& meshes)
{
    // Steps are for show and get no colliders; their numbers start at 1, which the test in Build
    // relies on.
    for (std::size_t i = 0; i < meshes.steps.size(); i++)
        AddShown(Object(), "Step " + std::to_string(i + 1), meshes.steps[i]);
}

void Building::AddSign()
{
    SceneObject& board = SceneObject::Create("Sign", &Object());
    // The front faces -z, so the sign lies beyond half the depth and the relief; the last 0.02
    // keeps the text clear of the surface behind it.
    board.SetLocalPosition({0, Facade::SignHeight(*this), -size.y / 2 - Facade::SignRelief - 0.02f});
    board.AddComponent<MeshRenderer>().viewDistance = DetailDistance;
    auto& label = board.AddComponent<Engine::WorldLabel>();
    label.text = sign;
    label.color = trimColor;
    label.fontSize = 50;
    label.fontStyle = Engine::FontStyle::Bold;
    label.alignment = Engine::Alignment::MiddleCenter;
}

void DescribeBuilding(Engine::Types& types)
{
    types.AddEnumeration<BuildingForm>("BuildingForm",
        {{"Whole", BuildingForm::Whole}, {"Parts", BuildingForm::Parts}, {"Steps", BuildingForm::Steps}});
    types.AddEnumeration<RoofKind>("RoofKind",
        {{"Gable", RoofKind::Gable}, {"FrontGable", RoofKind::FrontGable}, {"Hip", RoofKind::Hip},
            {"Flat", RoofKind::Flat}, {"Lean", RoofKind::Lean}});
    types.AddEnumeration<FrontKind>("FrontKind",
        {{"House", FrontKind::House}, {"Shop", FrontKind::Shop}, {"Barn", FrontKind::Barn}, {"Gate", FrontKind::Gate},
            {"Tower", FrontKind::Tower}});
    types.AddEnumeration<WallKind>("WallKind",
        {{"Plaster", WallKind::Plaster}, {"Planks", WallKind::Planks}, {"HalfTimbered", WallKind::HalfTimbered}});
    // The registry is told of Component as the only base, so the fields inherited from the plan
    // are registered here as the building's own.
    types.Add<Building>("Building")
        .Base<Component>()
        .Field("size", &Building::size)
        .Field("storeys", &Building::storeys)
        .Field("storeyHeight", &Building::storeyHeight)
        .Field("roof", &Building::roof)
        .Field("roofHeight", &Building::roofHeight)
        .Field("front", &Building::front)
        .Field("walls", &Building::walls)
        .Field("windowSpacing", &Building::windowSpacing)
        .Field("hasShutters", &Building::hasShutters)
        .Field("hasFlowers", &Building::hasFlowers)
        .Field("hasDormers", &Building::hasDormers)
        .Field("hasChimney", &Building::hasChimney)
        .Field("hasLeftNeighbour", &Building::hasLeftNeighbour)
        .Field("hasRightNeighbour", &Building::hasRightNeighbour)
        .Field("wallColor", &Building::wallColor)
        .Field("roofColor", &Building::roofColor)
        .Field("trimColor", &Building::trimColor)
        .Field("accentColor", &Building::accentColor)
        .Field("form", &Building::form)
        .Field("blockSize", &Building::blockSize)
        .Field("stepCount", &Building::stepCount)
        .Field("sign", &Building::sign)
        .Field("smoke", &Building::smoke);
}
