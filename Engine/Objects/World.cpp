/*
 * Drives components from waking to destruction and sets the order of a frame. Switching a
 * component on wakes it, enters it in the per-frame call lists and queues its start; those lists
 * pass over it until RunFrame has started it. Destruction has two steps: the last calls run and
 * the object leaves its tree, then the memory waits in dead until DestroyPending. Component calls
 * go through Guard, so an exception in one is logged and the rest of the frame still runs. The
 * free Destroy functions reach all this through the one current world.
 */
#include "Engine/Objects/World.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Base/Task.h"

#include <algorithm>
#include <atomic>
#include <stdexcept>

namespace Engine {
namespace {

World* current = nullptr;
constexpr double Tolerance = 1e-6; // Sums of frame times are not exact.

} // namespace

// The place is kept in the component, so Remove finds it without a search.
void World::CallList::Add(Component& component)
{
    auto& components = groups[component.type->CallOrder()].components;
    component.listPlaces[index] = static_cast<std::uint32_t>(components.size());
    components.push_back(&component);
}

// Leaves a hole instead of erasing: ForEach may be walking this group, and the places stored in
// the others must stay right.
void World::CallList::Remove(Component& component)
{
    Group& group = groups[component.type->CallOrder()];
    group.components[component.listPlaces[index]] = nullptr;
    group.hasGaps = true;
}

// Those that are switched on meanwhile wait for the next time.
template<class Function>
void World::CallList::ForEach(Function function)
{
    for (auto& [order, group] : groups) {
        const std::size_t count = group.components.size();
        for (std::size_t i = 0; i < count; i++) {
            Component* component = group.components[i];
            if (component && component->isStarted)
                function(*component);
        }
    }
    for (auto& [order, group] : groups) {
        if (!std::exchange(group.hasGaps, false))
            continue;
        // Holes are closed only after all calls. From [A, none, C], C moves from place 2 to 1, and
        // its stored place must follow.
        std::erase(group.components, nullptr);
        for (std::size_t i = 0; i < group.components.size(); i++)
            group.components[i]->listPlaces[index] = static_cast<std::uint32_t>(i);
    }
}

World::World(std::unique_ptr<IFrameClock> clock)
    : clock(std::move(clock))
    , lastingScene(std::make_unique<Scene>("Lasting"))
{
    // Thrown before current is touched, so the world that exists stays the current one.
    if (current)
        throw std::logic_error("There is a world already.");
    current = this;
    lastingScene->isLoaded = true;
    Clock::Reset();
}

World::~World()
{
    isEnding = true;
    DropAllObjects();
    // Rooms go after the objects, whose last calls may still use them. A room's destructor may
    // make objects again, hence the second drop. current is cleared last because destroying needs
    // it.
    while (!rooms.empty()) {
        DropLatestRoom();
        DropAllObjects();
    }
    scenes.clear();
    lastingScene.reset();
    current = nullptr;
}

// Last calls may make new objects, also in a scene that was emptied before.
void World::DropAllObjects()
{
    const auto hasRoots = [](const std::unique_ptr<Scene>& scene) { return !scene->roots.empty(); };
    do {
        for (std::size_t i = scenes.size(); i-- > 0;)
            DropScene(*scenes[i]);
        DropScene(*lastingScene);
        routines.Clear();
        DropDelays();
        DestroyPending();
    } while (hasRoots(lastingScene) || std::ranges::any_of(scenes, hasRoots));
}

std::size_t World::NextRoomNumber()
{
    // Numbers hold for the whole process, not for one world, so a type keeps its number when a new
    // world is made.
    static std::atomic<std::size_t> next = 0;
    return next++;
}

void World::AddRoom(std::size_t number, std::shared_ptr<void> room)
{
    // Numbers that this world has no room for stay null, which HasRoom takes as none: if number 4
    // comes first, places 0 to 3 are empty. Room builds the room before this call, so rooms
    // requested in its constructor stand earlier in the list and are dropped later.
    roomsByNumber.resize(std::max(roomsByNumber.size(), number + 1));
    roomsByNumber[number] = room.get();
    rooms.emplace_back(number, std::move(room));
}

// It can be found until its destructor has ended, so that what it owns does not ask a new one into being.
void World::DropLatestRoom()
{
    auto [number, room] = std::move(rooms.back());
    rooms.pop_back();
    room.reset();
    roomsByNumber[number] = nullptr;
}

World& World::Current()
{
    if (!current)
        throw std::logic_error("There is no world.");
    return *current;
}

bool World::Exists()
{
    return current != nullptr;
}

void World::RunFrame()
{
    if (clock->IsStepped())
        Background::Wait();
    Clock::BeginFrame(clock->NextFrameSeconds());
    Beginning.Raise();
    StartPending();

    unsimulated += Clock::FrameTime();
    // With a step of 0.02 and a frame of 0.05, two steps run, at time - 0.03 and time - 0.01, and
    // 0.01 is carried over. A remainder just short of a step still counts as one and leaves a tiny
    // negative rest.
    while (unsimulated >= Clock::PhysicsStep - Tolerance) {
        unsimulated -= Clock::PhysicsStep;
        Clock::physicsTime = Clock::time - unsimulated;
        Clock::inPhysics = true;
        physicsSteps.ForEach(
            [](Component& component) { Guard(&component, "OnPhysicsStep", [&] { component.OnPhysicsStep(); }); });
        Simulating.Raise();
        routines.StepPhysics();
        Clock::inPhysics = false;
    }

    Reading.Raise();
    // Again, so that what physics or input switched on gets its OnStart before its first OnUpdate.
    StartPending();
    updates.ForEach([](Component& component) { Guard(&component, "OnUpdate", [&] { component.OnUpdate(); }); });
    MainThread::Drain();
    EndDelays();
    RunDelayedCalls();
    routines.StepFrame();
    Animating.Raise();
    lateUpdates.ForEach(
        [](Component& component) { Guard(&component, "OnLateUpdate", [&] { component.OnLateUpdate(); }); });
    LayingOut.Raise();
    Drawing.Raise();
    routines.StepEndOfFrame();
    // Objects given to Destroy during the frame are still drawn in it; handlers of FrameEnded find
    // them gone.
    DestroyPending();
    FrameEnded.Raise();
}

// Starts, delayed calls and pending destruction are left waiting for the next RunFrame, and
// unsimulated does not grow.
void World::RunHeldFrame(const std::function<void()>& overlay)
{
    Clock::BeginHeldFrame(clock->NextFrameSeconds());
    Beginning.Raise();
    try {
        if (overlay)
            overlay();
    } catch (...) {
        PlainLog::CurrentException("overlay");
    }
    Drawing.Raise();
    FrameEnded.Raise();
}

template<class Function>
void World::TellComponents(const char* call, Function function)
{
    for (Component* component : Scenes::FindAll<Component>()) {
        // Being on is enough: a component may be told before its OnStart has run.
        if (component->isOn && (component->type->Calls() & Call::Application))
            Guard(component, call, [&] { function(*component); });
    }
}

void World::Pause(bool pause)
{
    // Set first, so that handlers asking IsPaused see the new value. A repeated value is told
    // again.
    isPaused = pause;
    TellComponents("OnApplicationPause", [&](Component& component) { component.OnApplicationPause(pause); });
    Paused.Raise(pause);
}

void World::Focus(bool focus)
{
    hasFocus = focus;
    TellComponents("OnApplicationFocus", [&](Component& component) { component.OnApplicationFocus(focus); });
    Focused.Raise(focus);
}

void World::Quit()
{
    TellComponents("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
    Quitting.Raise();
}

void World::LogException(const Component* component, const char* call)
{
    if (!component)
        return PlainLog::CurrentException(call);
    const Type& type = *component->type;
    const std::string name = type.FullName().empty() ? type.CppType().name() : type.FullName();
    PlainLog::CurrentException(std::string(call) + " of " + name + " on \"" + component->object->Path() + "\"");
}

void World::SwitchOn(Component& component)
{
    if (component.isDying)
        return;
    // Waking happens once, and also for a component that is not enabled. OnWake may disable,
    // destroy or switch on the component, so all conditions are tested after it.
    if (!std::exchange(component.isAwake, true))
        Guard(&component, "OnWake", [&] { component.OnWake(); });
    if (!component.isEnabled || component.isOn || component.isDying || !component.object->isActiveInTree)
        return;
    component.isOn = true;
    const std::uint32_t calls = component.type->Calls();
    if (calls & Call::PhysicsStep)
        physicsSteps.Add(component);
    if (calls & Call::Update)
        updates.Add(component);
    if (calls & Call::LateUpdate)
        lateUpdates.Add(component);
    // Switched off and on again before its start, a component is queued twice; StartPending starts
    // it once.
    if (!component.isStarted)
        pendingStarts.emplace_back(component);
    Guard(&component, "OnEnabled", [&] { component.OnEnabled(); });
}

void World::SwitchOff(Component& component)
{
    // The queue of starts is left alone: StartPending passes over what is off, and SwitchOn queues
    // it anew.
    if (!std::exchange(component.isOn, false))
        return;
    const std::uint32_t calls = component.type->Calls();
    if (calls & Call::PhysicsStep)
        physicsSteps.Remove(component);
    if (calls & Call::Update)
        updates.Remove(component);
    if (calls & Call::LateUpdate)
        lateUpdates.Remove(component);
    Guard(&component, "OnDisabled", [&] { component.OnDisabled(); });
}

void World::StartPending()
{
    // Starts may bring further ones.
    for (std::size_t i = 0; i < pendingStarts.size(); i++) {
        Component* component = pendingStarts[i].Get();
        // The exchange comes last, so a component that is off is not marked as started. Types
        // without OnStart are marked too, as ForEach calls only started ones.
        if (!component || !component->isOn || std::exchange(component->isStarted, true))
            continue;
        if (component->type->Calls() & Call::Start)
            Guard(component, "OnStart", [&] { component->OnStart(); });
    }
    pendingStarts.clear();
}

void World::RunDelayedCalls()
{
    // Calls added by these calls lie beyond count and wait for a later frame. Entries are reached
    // by index and erased only at the end, so i stays right.
    const std::size_t count = delayedCalls.size();
    for (std::size_t i = 0; i < count; i++) {
        const auto isAlive = [&] {
            // An empty reference alone does not tell an engine call from one whose component has
            // died; belongsToComponent does.
            return !delayedCalls[i].isCancelled && (!delayedCalls[i].belongsToComponent || delayedCalls[i].component);
        };
        if (!isAlive()) {
            delayedCalls[i].isCancelled = true;
            continue;
        }
        // Even a delay of zero waits for the next frame.
        if (delayedCalls[i].begunInFrame == Clock::FrameCount() || delayedCalls[i].due > Clock::Time() + Tolerance)
            continue;
        // Counted from the due time, not from now, so lateness does not add up: every 0.5, due at
        // 2.0 and run at 2.03, it is next due at 2.5. It runs at most once a frame and catches up
        // over later ones.
        if (delayedCalls[i].repeatEvery > 0)
            delayedCalls[i].due += delayedCalls[i].repeatEvery;
        else
            delayedCalls[i].isCancelled = true;
        const auto call = delayedCalls[i].call; // The list may grow meanwhile.
        Guard(delayedCalls[i].component.Get(), "a delayed call", call);
    }
    std::erase_if(delayedCalls, [](const DelayedCall& delayed) { return delayed.isCancelled; });
}

void World::TearDown(Component& component)
{
    // Set before the last calls, so destroying it again from within them does nothing and SwitchOn
    // refuses it.
    if (std::exchange(component.isDying, true))
        return;
    SwitchOff(component);
    component.StopRoutines();
    if (component.isAwake)
        Guard(&component, "OnDestroyed", [&] { component.OnDestroyed(); });
    component.Die();
}

// The caller has marked the object as dying. Its own components go before its children.
// DestroyAtOnce turns away what is dying already, so it removes only entries behind i and the
// index stays right.
void World::TearDown(SceneObject& object)
{
    // The calls may destroy others here at once; only those still alive leave the lists then.
    for (std::size_t i = 0; i < object.components.size(); i++)
        TearDown(*object.components[i]);
    for (std::size_t i = 0; i < object.children.size(); i++) {
        if (!std::exchange(object.children[i]->isDying, true))
            TearDown(*object.children[i]);
    }
    object.Forget();
}

void World::DestroyPending()
{
    for (std::size_t i = 0; i < pendingDestruction.size(); i++) {
        // Copied, since last calls may add to the list and move its entries. One side of each pair
        // is empty, which DestroyNow ignores.
        const auto [object, component] = pendingDestruction[i];
        DestroyNow(object.Get());
        DestroyNow(component.Get());
    }
    pendingDestruction.clear();
    // Moved out first, so that destructors run while dead is empty and can take in new entries.
    const Dead freed = std::exchange(dead, {});
}

void World::DropScene(Scene& scene)
{
    while (!scene.roots.empty()) {
        SceneObject* root = scene.roots.back();
        DestroyNow(root);
        // DestroyNow returns at once for a root that is dying already; without this the loop would
        // never end.
        root->Detach(); // One whose own last call brought this about is still there.
    }
    scene.isLoaded = false;
}

void Destroy(SceneObject* object)
{
    if (object)
        World::Current().pendingDestruction.emplace_back(object, nullptr);
}

void Destroy(Component* component)
{
    if (component)
        World::Current().pendingDestruction.emplace_back(nullptr, component);
}

void Destroy(SceneObject* object, float seconds)
{
    if (!object)
        return;
    // Holds a Ref, so an object destroyed earlier is simply skipped. When due, it joins the
    // pending destruction and goes at the end of that frame.
    World::Current().delayedCalls.push_back({.call = [target = Ref(object)] { Destroy(target.Get()); },
        .due = Clock::Time() + seconds,
        .begunInFrame = Clock::FrameCount()});
}

// The last calls have run when this returns, but the memory stays until DestroyPending.
void DestroyNow(SceneObject* object)
{
    if (object)
        World::Current().DestroyAtOnce(*object);
}

void DestroyNow(Component* component)
{
    if (component)
        World::Current().DestroyAtOnce(*component);
}

void World::DestroyAtOnce(SceneObject& object)
{
    if (std::exchange(object.isDying, true))
        return;
    if (object.isActiveInTree)
        object.SwitchOff();
    TearDown(object);
    // Detach must give up ownership without deleting, because dead takes the object over next.
    object.Detach();
    dead.objects.emplace_back(&object);
}

void World::DestroyAtOnce(Component& component)
{
    // Only tested here: TearDown sets the flag itself and would skip the last calls if it were set
    // already.
    if (component.isDying)
        return;
    TearDown(component);
    auto& components = component.object->components;
    // Searched after TearDown, since the last calls may have shifted the list.
    const auto place =
        std::find_if(components.begin(), components.end(), [&](const auto& own) { return own.get() == &component; });
    if (place == components.end())
        return;
    dead.components.push_back(std::move(*place));
    components.erase(place);
}

} // namespace Engine
