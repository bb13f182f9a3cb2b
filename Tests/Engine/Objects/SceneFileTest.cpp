/*
 * Writes scenes and templates as JSON into a temporary folder, loads them and checks the objects,
 * values and problems that come out. The fixture first enters Cart and its helpers in the
 * registry, as the files name types and fields by the names given there, and points Resources at
 * the folder. A test then calls Write, loads through Scenes or world.Spawn and looks at the live
 * objects. Problems that a test provokes have to be expected or taken, or the world fails the test
 * when it ends.
 */
#include "Engine/Names.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <optional>

#include <unistd.h>

using Engine::LoadMode;
using Engine::Scenes;
using testing::ElementsAre;

namespace {

enum class Metal { Iron, Gold };

// Held through a pointer to the base, so it needs the virtual destructor; that also lets a test
// ask by dynamic_cast which type the file has made.
struct Cargo {
    virtual ~Cargo() = default;
    int weight = 1;
};
struct Letter : Cargo {
    Ref<SceneObject> receiver;
};

// Has fields of many kinds for the loader to fill. The initial values count too: a field whose
// value is refused keeps them, such as speed 3 and wheels 4.
struct Cart : Component {
    bool isOpen = false;
    int wheels = 4;
    // Holds 0 to 255, so 200 can be loaded and 300 is refused.
    std::uint8_t speed = 3;
    float load = 0;
    std::string label;
    Metal metal = Metal::Iron;
    Vector3 offset;
    std::vector<int> numbers;
    std::map<std::string, float> prices;
    std::optional<int> limit;
    std::unique_ptr<Cargo> cargo;
    std::vector<Ref<SceneObject>> stops;
    Ref<Cart> trailer;
    int running = 0;
};

void DescribeCart(Engine::Types& types)
{
    types.AddEnumeration<Metal>("TestMetal", {{"Iron", Metal::Iron}, {"Gold", Metal::Gold}});
    types.Add<Cargo>("TestCargo").Field("weight", &Cargo::weight);
    types.Add<Letter>("TestLetter").Base<Cargo>().Field("receiver", &Letter::receiver);
    // The former name lets a file that says "wheelCount" still set wheels. The field that is not
    // authored is refused in a file as if it did not exist.
    types.Add<Cart>("TestCart")
        .Base<Component>()
        .Field("isOpen", &Cart::isOpen)
        .Field("wheels", &Cart::wheels, Engine::FormerName("wheelCount"))
        .Field("speed", &Cart::speed)
        .Field("load", &Cart::load)
        .Field("label", &Cart::label)
        .Field("metal", &Cart::metal)
        .Field("offset", &Cart::offset)
        .Field("numbers", &Cart::numbers)
        .Field("prices", &Cart::prices)
        .Field("limit", &Cart::limit)
        .Field("cargo", &Cart::cargo)
        .Field("stops", &Cart::stops)
        .Field("trailer", &Cart::trailer)
        .Field("running", &Cart::running, Engine::NotAuthored());
}

// A world whose content is what a test writes.
struct SceneFiles : testing::Test {
    TestWorld world;
    // The process number keeps test processes that run at the same time out of each other's
    // folders.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("SceneFiles" + std::to_string(::getpid()));

    SceneFiles()
    {
        DescribeCart(Engine::Types::Registry());
        Engine::Resources::SetFolders({folder});
    }
    ~SceneFiles() override { std::filesystem::remove_all(folder); }

    // Takes a path below the folder without its ending. An existing file is replaced, which the
    // loops over damaged scenes rely on, and the stream closes at the end of its statement, so the
    // content can be loaded right after.
    void Write(const std::string& path, const std::string& content) const
    {
        const std::filesystem::path file = folder / (path + ".json");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << content;
    }
};

// References are paths: "Square/Fountain" starts at the roots of the scene, "./Bell" at the object
// that holds the component. "Trailer" and "./Bell" stand further down than the cart that refers to
// them, so references can be resolved only after the objects exist.
constexpr const char* Street = R"({ "objects": [
    { "name": "Square", "tag": "Place", "position": [1, 0, 0], "children": [
        { "name": "Fountain", "layer": "Ignore Raycast", "rotation": [0, 90, 0], "scale": 2 } ] },
    { "name": "Cart", "active": true, "components": [ {
        "type": "TestCart", "isOpen": true, "wheelCount": 6, "speed": 200, "load": 1.5, "label": "Käse",
        "metal": "Gold", "offset": [1, 2, 3], "numbers": [1, 2], "prices": { "milk": 0.5 }, "limit": 9,
        "cargo": { "type": "TestLetter", "weight": 7, "receiver": "Square" },
        "stops": [ "Square/Fountain", "./Bell" ], "trailer": "Trailer" } ],
      "children": [ { "name": "Bell" } ] },
    { "name": "Trailer", "components": [ { "type": "TestCart", "enabled": false } ] }
] })";

} // namespace

TEST_F(SceneFiles, HoldObjectsWithEveryKindOfValue)
{
    Write("Scenes/Street", Street);
    ASSERT_TRUE(Scenes::Load("Street"));
    EXPECT_THAT(world.log, ElementsAre());

    SceneObject* fountain = Scenes::FindObject("Square/Fountain");
    ASSERT_TRUE(fountain);
    EXPECT_EQ(fountain->Layer(), Engine::Layers::IgnoreRaycast);
    // The file gives the fountain no position, so it stands where its parent does.
    EXPECT_EQ(fountain->Position(), Vector3(1, 0, 0));
    EXPECT_NEAR(fountain->EulerAngles().y, 90, 1e-3f);
    EXPECT_EQ(fountain->LocalScale(), Vector3(2, 2, 2));
    EXPECT_EQ(Scenes::FindWithTag("Place"), fountain->Parent());

    const Cart& cart = *Scenes::FindFirst<Cart>();
    EXPECT_TRUE(cart.isOpen);
    EXPECT_EQ(cart.wheels, 6);
    EXPECT_EQ(cart.speed, 200);
    EXPECT_EQ(cart.load, 1.5f);
    EXPECT_EQ(cart.label, "Käse");
    EXPECT_EQ(cart.metal, Metal::Gold);
    EXPECT_EQ(cart.offset, Vector3(1, 2, 3));
    EXPECT_THAT(cart.numbers, ElementsAre(1, 2));
    EXPECT_EQ(cart.prices.at("milk"), 0.5f);
    EXPECT_EQ(cart.limit, 9);
    EXPECT_EQ(cart.cargo->weight, 7);
    EXPECT_EQ(dynamic_cast<Letter&>(*cart.cargo).receiver, fountain->Parent());
    EXPECT_EQ(cart.stops[0], fountain);
    EXPECT_EQ(cart.stops[1], cart.Object().Find("Bell"));
    EXPECT_EQ(&cart.trailer->Object(), Scenes::FindObject("Trailer"));
    EXPECT_FALSE(cart.trailer->IsEnabled());
}

TEST_F(SceneFiles, ReportWhatIsWrongAndLoadTheRest)
{
    // Expected beforehand, while the other problems are taken by HasLogged below.
    world.ExpectProblem("Templates/Nothing.json");
    Write("Scenes/Street", R"({ "objects": [
        { "name": "Cart", "colour": "red", "active": 1, "components": [
            { "type": "TestCart", "doors": 2, "enabled": "yes", "running": 1, "speed": 300, "wheels": 1e300, "metal": "Tin",
              "label": "kept", "trailer": "Square", "stops": [ "Nowhere", "Square" ], "numbers": 5 },
            { "type": "Balloon" } ] },
        { "name": "Square", "children": [ { "name": "Tree" }, { "name": "Tree" } ] },
        { "name": "Square", "template": "Nothing" },
        7
    ] })");
    ASSERT_TRUE(Scenes::Load("Street"));
    for (const char* problem : {"Scenes/Street.json:2: Cart: an object has no \"colour\"",
             "\"active\" must be true or false", "\"enabled\" must be true or false",
             "Scenes/Street.json:3: Cart: \"TestCart\" has no field \"doors\"", "no field \"running\"",
             "\"TestCart.speed\" must be a whole number that fits", "\"TestCart.wheels\" must be",
             "TestMetal has no \"Tin\"", "\"Square\" has no TestCart", "\"Nowhere\" does not exist",
             "\"TestCart.numbers\" must be a list", "Scenes/Street.json:5: Cart: there is no component \"Balloon\"",
             "Scenes/Street.json:6: Square: the name \"Tree\" stands twice", "the template \"Nothing\" is missing",
             "Scenes/Street.json:7: Square: this name stands twice", "an object was expected, not a number"})
        EXPECT_TRUE(world.HasLogged(problem)) << problem << testing::PrintToString(world.log);

    const Cart& cart = *Scenes::FindFirst<Cart>();
    EXPECT_EQ(cart.label, "kept");
    // 300 does not fit into the eight bits of speed, nor 1e300 into an int, so both fields keep
    // their initial values.
    EXPECT_EQ(cart.speed, 3);
    EXPECT_EQ(cart.wheels, 4);
    // The missing "Nowhere" keeps its place in the list, so "Square" is still the second stop.
    EXPECT_TRUE(cart.stops[1]);
    EXPECT_EQ(Scenes::FindAll<Cart>().size(), 1u);
}

TEST_F(SceneFiles, SurviveEveryCut)
{
    const std::string whole = Street;
    Write("Scenes/Street", whole);
    Scenes::Load("Street");
    const Ref<Cart> before = Scenes::FindFirst<Cart>();
    // Cuts the text at every seventh length, beginning with an empty file. The bound leaves out at
    // least the closing brace, so no cut is a whole document.
    for (std::size_t length = 0; length < whole.size() - 1; length += 7) {
        Write("Scenes/Cut", whole.substr(0, length));
        // Empties the log, so that the message looked for below must come from this cut.
        world.TakeLog();
        EXPECT_FALSE(Scenes::Load("Cut"));
        EXPECT_TRUE(world.HasLogged("Scenes/Cut.json:"));
        EXPECT_TRUE(before) << "What was loaded stays.";
    }
    // A wrong character may leave a document: then something is loaded, and the game goes on.
    for (std::size_t place = 0; place < whole.size(); place += 3) {
        for (const char wrong : {'"', '[', '}', '9', ','}) {
            std::string damaged = whole;
            damaged[place] = wrong;
            Write("Scenes/Damaged", damaged);
            // Added, so that the street stays loaded beside it; as a replacement it would remove
            // the scene that the count below relies on.
            Scenes::Load("Damaged", LoadMode::Added);
            world.RunFrames(1);
            if (Engine::Scene* scene = Scenes::Find("Damaged"))
                Scenes::Unload(scene->Name());
            // Unloading is finished by a frame, so the count would be too early without this one.
            world.RunFrames(1);
            ASSERT_EQ(Scenes::All().size(), 1u);
        }
    }
    // The damage can cause all sorts of problems. They are thrown away here so that the world does
    // not fail on them at its end.
    world.TakeProblems();
}

TEST_F(SceneFiles, TemplatesHoldTemplatesAndChangeThem)
{
    // The "." refers to the object that holds the component, so the trailer of each wheel made
    // from this template is its own cart.
    Write("Templates/Wheel",
        R"({ "name": "Wheel", "components": [ { "type": "TestCart", "wheels": 1, "label": "wheel", "trailer": "." } ],
             "children": [ { "name": "Hub", "position": [0, 1, 0] } ] })");
    // The first TestCart in Front changes the one from the template, which keeps its label
    // "wheel"; the second has no counterpart and is added. Children are matched by name in the
    // same way: Hub is scaled, Bolt is new.
    Write("Templates/Wagon", R"({ "name": "Wagon", "children": [
        { "name": "Front", "template": "Wheel", "position": [0, 0, 1],
          "components": [ { "type": "TestCart", "wheels": 2 }, { "type": "TestCart", "label": "second" } ],
          "children": [ { "name": "Hub", "scale": 3 }, { "name": "Bolt" } ] },
        { "name": "Back", "template": "Wheel" } ] })");
    // A template inside itself would have no end. The inner use is reported as missing, and Inner
    // remains as an object without it.
    Write("Templates/Endless", R"({ "name": "Endless", "children": [ { "name": "Inner", "template": "Endless" } ] })");

    const SceneObject& wagon = world.Spawn("Wagon", {5, 0, 0});
    EXPECT_THAT(world.log, ElementsAre());
    const SceneObject& front = *wagon.Find("Front");
    const auto carts = front.GetComponents<Cart>();
    ASSERT_EQ(carts.size(), 2u);
    EXPECT_EQ(carts[0]->wheels, 2);
    EXPECT_EQ(carts[0]->label, "wheel");
    EXPECT_EQ(carts[0]->trailer, carts[0]);
    EXPECT_EQ(carts[1]->label, "second");
    // The wagon gives x 5, Front z 1 and the hub's own place in the template y 1.
    EXPECT_EQ(front.Find("Hub")->Position(), Vector3(5, 1, 1));
    EXPECT_EQ(front.Find("Hub")->LocalScale(), Vector3(3, 3, 3));
    EXPECT_TRUE(front.Find("Bolt"));
    EXPECT_EQ(wagon.Find("Back")->GetComponent<Cart>()->wheels, 1);
    // Bolt was added to Front alone, so the template's other copy still has only its hub.
    EXPECT_EQ(wagon.Find("Back")->ChildCount(), 1);
    EXPECT_EQ(Scenes::FindAll<Cart>().size(), 3u) << "Templates themselves are in no scene.";

    EXPECT_TRUE(world.Spawn("Endless").Find("Inner"));
    EXPECT_TRUE(world.HasLogged("the template \"Endless\" is missing"));
}

TEST_F(SceneFiles, PathsStayInTheContentFolder)
{
    // Puts a real file beside the content folder, so that a refusal cannot come merely from the
    // file's absence.
    Write("../outside", "{}");
    for (const char* path : {"../outside", "Scenes/../../outside", "/etc/hostname", "", "..\\outside"})
        EXPECT_FALSE(Engine::Resources::Read(path, {".json", ""})) << path;
    // Lies outside the folder that the fixture removes.
    std::filesystem::remove(folder / "../outside.json");
}

TEST_F(SceneFiles, AChildIsChangedOrAddedByItsPath)
{
    Write("Templates/Tower",
        R"({ "name": "Tower", "children": [ { "name": "Loft", "children": [ { "name": "Bell" } ] } ] })");
    // The first path changes a bell that the template has, the second adds a clapper below it. The
    // third is left out with a problem, because no Cellar exists to hold the barrel.
    Write("Scenes/Church", R"({ "objects": [ { "template": "Tower", "children": [
        { "name": "Loft/Bell", "tag": "Bronze" }, { "name": "Loft/Bell/Clapper" }, { "name": "Cellar/Barrel" } ] } ] })");
    const SceneObject& tower = *Scenes::Load("Church")->Roots().front();
    EXPECT_EQ(tower.ChildCount(), 1);
    EXPECT_EQ(tower.Find("Loft")->ChildCount(), 1);
    EXPECT_EQ(tower.Find("Loft/Bell")->Tag(), "Bronze");
    EXPECT_TRUE(tower.Find("Loft/Bell/Clapper"));
    // Takes the problems out of the world and checks that there was exactly this one.
    EXPECT_THAT(std::exchange(world.problems, {}), ElementsAre(testing::HasSubstr("there is no \"Cellar\" below it")));
}
