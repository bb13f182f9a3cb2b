#pragma once

#include "Engine/Base/Clock.h"
#include "Engine/Base/Event.h"
#include "Engine/Objects/Routines.h"
#include "Engine/Objects/Scene.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Engine {

// Everything that the engine holds while it runs: scenes, components to call, routines, and the rooms' own state. One
// at a time; tests make and drop it as they like.
class World {
public:
    explicit World(std::unique_ptr<IFrameClock> clock = std::make_unique<SteppedClock>());
    World(const World&) = delete;
    World& operator=(const World&) = delete;
    ~World();

    // Throws std::logic_error when there is none.
    static World& Current();
    static bool Exists();

    // Runs one frame: physics steps, input, updates, routines, animation, late updates, layout, picture, end-of-frame
    // routines, destruction.
    void RunFrame();
    // One in which the game stands still: only real time, input, the overlay's call and the picture go on.
    void RunHeldFrame(const std::function<void()>& overlay = {});

    // State that lasts as long as the world, an engine room's or the game's: made at the first request and dropped
    // after the last object, the latest first. A room joins the frame by subscribing to the stages below in its
    // constructor.
    template<class T>
    T& Room()
    {
        if (!HasRoom<T>())
            AddRoom(RoomNumber<T>(), std::make_shared<T>());
        return *static_cast<T*>(roomsByNumber[RoomNumber<T>()]);
    }
    template<class T>
    bool HasRoom() const
    {
        return RoomNumber<T>() < roomsByNumber.size() && roomsByNumber[RoomNumber<T>()];
    }

    // The stages of a frame that rooms fill.
    Event<> Beginning;  // Before any call into a component; also when the game stands still.
    Event<> Simulating; // In every physics step, after the components' own.
    Event<> Reading;    // Input and pointer events.
    Event<> Animating;
    Event<> LayingOut;
    Event<> Drawing;
    Event<> FrameEnded;

    // Told to components and rooms. The handlers run to their end before these return.
    void Pause(bool isPaused);
    void Focus(bool hasFocus);
    void Quit();
    Event<bool> Paused;
    Event<bool> Focused;
    Event<> Quitting;
    bool IsPaused() const { return isPaused; }
    bool HasFocus() const { return hasFocus; }

    IFrameClock& FrameClock() { return *clock; }
    void SetFrameClock(std::unique_ptr<IFrameClock> value) { clock = std::move(value); }

    Routines& RunningRoutines() { return routines; }

    // Runs a call into a component, or with none into whatever else was plugged in: a service, a provider, a callback.
    // What leaves it is logged with its origin, and the caller goes on. Any thread, without a component.
    template<class Function>
    static void Guard(const Component* component, const char* call, Function function)
    {
        try {
            function();
        } catch (...) {
            LogException(component, call);
        }
    }

private:
    friend class SceneObject;
    friend class Component;
    friend class Scene;
    friend class Scenes;
    friend class SceneReader;
    friend struct SceneLoading;
    friend class Cloner;
    friend void Destroy(SceneObject*);
    friend void Destroy(Component*);
    friend void Destroy(SceneObject*, float);
    friend void DestroyNow(SceneObject*);
    friend void DestroyNow(Component*);

    // Components that answer one of the per-frame calls, by CallOrder. A place is none once its component is off.
    struct CallList {
        struct Group {
            std::vector<Component*> components;
            bool hasGaps = false;
        };
        explicit CallList(int index)
            : index(index)
        {
        }
        void Add(Component& component);
        void Remove(Component& component);
        template<class Function>
        void ForEach(Function function);
        int index; // Into Component::listPlaces.
        std::map<int, Group> groups;
    };
    struct DelayedCall {
        Ref<Component> component; // None for the engine's own.
        bool belongsToComponent = false;
        std::uint64_t key = 0;
        std::function<void()> call;
        double due = 0;
        double repeatEvery = 0;
        int begunInFrame = 0;
        bool isCancelled = false;
    };

    // Not by typeid, which takes two files' private types of one name for the same.
    template<class T>
    static std::size_t RoomNumber()
    {
        static const std::size_t number = NextRoomNumber();
        return number;
    }
    static std::size_t NextRoomNumber();
    void AddRoom(std::size_t number, std::shared_ptr<void> room);
    void DropLatestRoom();

    template<class Function>
    void TellComponents(const char* call, Function function);
    static void LogException(const Component* component, const char* call);

    void SwitchOn(Component& component);
    void SwitchOff(Component& component);
    void StartPending();
    void RunDelayedCalls();
    void DestroyAtOnce(SceneObject& object);
    void DestroyAtOnce(Component& component);
    void TearDown(SceneObject& object);
    void TearDown(Component& component);
    void DestroyPending();
    void DropScene(Scene& scene);
    void DropAllObjects();

    std::unique_ptr<IFrameClock> clock;
    double unsimulated = 0;
    bool isEnding = false; // No scene comes any more.
    bool isPaused = false;
    bool hasFocus = true;

    Routines routines;
    CallList physicsSteps{0};
    CallList updates{1};
    CallList lateUpdates{2};
    std::vector<Ref<Component>> pendingStarts;
    std::vector<DelayedCall> delayedCalls;
    std::vector<std::pair<Ref<SceneObject>, Ref<Component>>> pendingDestruction;
    // Torn down, but perhaps still on the stack: freed between the frames.
    struct Dead {
        std::vector<std::unique_ptr<Scene>> scenes;
        std::vector<std::unique_ptr<SceneObject>> objects;
        std::vector<std::unique_ptr<Component>> components; // Go first.
    } dead;

    std::vector<std::unique_ptr<Scene>> scenes;
    std::unique_ptr<Scene> lastingScene;
    Ref<Scene> activeScene;
    Event<Scene&> sceneLoaded;
    Event<const std::string&> sceneUnloaded;

    std::vector<std::pair<std::size_t, std::shared_ptr<void>>> rooms; // With their numbers, in the order of making.
    std::vector<void*> roomsByNumber;
};

} // namespace Engine
