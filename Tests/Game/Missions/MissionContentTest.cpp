/*
 * Searches loaded scenes through reflection for content that would break a mission and describes
 * what it finds as text. FindFaults visits the components, inactive ones too, and passes them to
 * the checks for calls, targets, names and save points, which append to one shared list. One test
 * builds a scene with known faults to prove that the search sees them; the other expects an empty
 * list from the scenes of the game.
 */
#include "Engine/Objects/Resources.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/IdleMachines.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionProgressInterface.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Missions/Triggers/TriggerGame.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <set>

using Engine::SceneCall;
using Engine::Type;
using Engine::TypeKind;
using Engine::TypeOf;

namespace {

using Faults = std::vector<std::string>;

// A call that names a class is looked up by that class alone, and its target is not considered.
// Otherwise it needs a target, and either SceneObject itself or one of the target's components
// must offer the operation.
bool IsAnswered(const SceneCall& call)
{
    const auto offers = [&](const Type* type) { return type && type->FindOperation(call.operation); };
    if (!call.classType.empty())
        return offers(Engine::Types::Registry().FindIncludingFormerNames(call.classType));
    if (!call.target)
        return false;
    return offers(&TypeOf<SceneObject>())
        || std::ranges::any_of(call.target->GetComponents<Component>(),
            [&](const Component* component) { return offers(&component->DynamicType()); });
}

// Descends through records and sequences until it meets a SceneCall, for example from a trigger's
// EnterEvent to its calls and their elements. The value must point to an object of exactly the
// given type, since it is cast without a check.
void CheckCalls(const Type& type, void* value, const SceneObject& owner, Faults& faults)
{
    // Compared before the kinds, so that a call is judged as a whole instead of being walked field
    // by field.
    if (&type == &TypeOf<SceneCall>()) {
        if (const auto& call = *static_cast<SceneCall*>(value); !IsAnswered(call))
            faults.push_back(Format("{0}: nothing answers {1}", owner.Path(), call.operation));
    } else if (type.Kind() == TypeKind::Sequence) {
        for (std::size_t i = 0; i < type.Sequence().size(value); i++)
            CheckCalls(type.Sequence().elementType(), type.Sequence().at(value, i), owner, faults);
    } else if (type.Kind() == TypeKind::Record) {
        for (const Type::InheritedField& field : type.AllFields())
            CheckCalls(field.field->ValueType(), field.In(value), owner, faults);
    }
}

// Once the mission itself is switched on.
bool HasActiveTarget(const Mission& mission)
{
    // Climbs from the target towards the mission and stops at the first inactive object. Only a
    // climb that reaches the mission's object counts, and that object's own state is not asked.
    return std::ranges::any_of(mission.Object().GetComponentsInChildren<MissionTarget>(true), [&](auto* target) {
        const SceneObject* object = &target->Object();
        while (object != &mission.Object() && object->IsActive())
            object = object->Parent();
        return object == &mission.Object();
    });
}

void CheckSavePoints(const MissionController& controller, Faults& faults)
{
    // Shared by both parents, so a point save and a trigger save with the same name clash too.
    std::set<std::string> names;
    for (const Ref<SceneObject>& parent :
        {controller.missionsPointSavesParent, controller.missionsTriggerSavesParent}) {
        // A parent that is not set ends the loop before its first pass.
        for (int i = 0; parent && i < parent->ChildCount(); i++) {
            if (const std::string& name = parent->Child(i).Name(); !names.insert(name).second)
                faults.push_back("two save points are named " + name);
        }
    }
}

// What would make a mission of the loaded scenes unwinnable, or mix up what is stored.
Faults FindFaults()
{
    Faults faults;
    std::set<std::string> sites;
    for (Component* component : Scenes::FindAll<Component>(true)) {
        const SceneObject& object = component->Object();
        const Type& type = component->DynamicType();
        CheckCalls(type, type.FromTracked(component), object, faults);
        if (dynamic_cast<MissionProgressInterface*>(component) && !sites.insert(object.Name()).second)
            faults.push_back("two sites are named " + object.Name());
        if (const auto* mission = dynamic_cast<Mission*>(component); mission && !HasActiveTarget(*mission))
            faults.push_back(object.Path() + ": no active target");
        const auto* controller = dynamic_cast<MissionController*>(component);
        if (!controller)
            continue;
        CheckSavePoints(*controller, faults);
        if (!controller->genericMissions.empty() && Scenes::FindAll<IdleMachines>().empty())
            faults.emplace_back("what he comes in stays in his way");
    }
    // Makes the result independent of the order in which the components were found.
    std::ranges::sort(faults);
    return faults;
}

} // namespace

TEST(MissionContent, TheCheckFindsWhatItLooksFor)
{
    GameWorld world;
    SceneObject& root = SceneObject::Create("Job");
    // The mission is off as a whole, yet it is the inactive Target below it that earns the fault.
    root.SetActive(false);
    root.AddComponent<Mission>();
    root.AddComponent<TriggerGame>().EnterEvent.calls = {
        {.target = root, .operation = "MissionCompleted"}, {.target = root, .operation = "Win"}};
    SceneObject& target = SceneObject::Create("Target", &root);
    target.AddComponent<MissionTarget>();
    target.SetActive(false);
    // The root doubles as the parent of the save points, so the two Sheds below repeat a name both
    // as save points and as sites.
    root.AddComponent<MissionController>().missionsPointSavesParent = root;
    for (int i = 0; i < 2; i++)
        SceneObject::Create("Shed", &root).AddComponent<DemolitionBuilding>();

    EXPECT_EQ(FindFaults(),
        (Faults{"Job: no active target", "Job: nothing answers Win", "two save points are named Shed",
            "two sites are named Shed"}));
}

TEST(MissionContent, NoSceneOfTheGameHasAFault)
{
    std::vector<std::string> scenes;
    {
        // This world serves just to list the scenes and is gone before the loop builds its own.
        GameWorld world;
        // Two steps up from the scene file lead to the folder that holds Scenes.
        Resources::SetFolders({Resources::Locate("Scenes/Game", {".json"}).value().parent_path().parent_path()});
        scenes = Resources::List("Scenes", ".json");
    }
    // With an empty list the loop would pass without having checked anything.
    EXPECT_FALSE(scenes.empty());
    for (const std::string& path : scenes) {
        GameWorld world(path.substr(path.find('/') + 1));
        EXPECT_EQ(FindFaults(), Faults()) << path;
    }
}
