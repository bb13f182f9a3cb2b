/*
 * Polls the observed conditions once a frame and calls back for those that hold. The one instance
 * is created on demand and kept in the current world's storage, so each world has its own.
 */
#include "Audio/Playback/Supervisor.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::Audio {
namespace {

Engine::Ref<Supervisor>& Instance()
{
    struct Statics {
        Engine::Ref<Supervisor> instance;
    };
    return Engine::World::Current().Room<Statics>().instance;
}

} // namespace

void Supervisor::Observe(std::function<bool()> isCompleted, std::function<void()> conditionFulfilled)
{
    if (!Instance()) {
        Engine::SceneObject& object = Engine::SceneObject::Create("Supervisor");
        object.Persist();
        Instance() = object.AddComponent<Supervisor>();
    }
    Instance()->observedObjects.push_back({std::move(isCompleted), std::move(conditionFulfilled)});
}

void Supervisor::StopWatchingAll()
{
    // Does not create an instance merely to empty it.
    if (Instance())
        Instance()->observedObjects.clear();
}

void Supervisor::Deinitialize()
{
    StopWatchingAll();
    // The reference is cleared before the destruction, so a later request creates a fresh
    // instance.
    if (const auto instance = std::exchange(Instance(), nullptr))
        Engine::Destroy(&instance->Object());
}

void Supervisor::OnUpdate()
{
    // Callbacks are collected first and run after the removal, because they may call Observe, and
    // adding to the list while it is being filtered would invalidate the iteration.
    std::vector<std::function<void()>> due;
    std::erase_if(observedObjects, [&due](const ObservationRequest& request) {
        const bool isCompleted = !request.isCompleted || request.isCompleted();
        if (isCompleted && request.conditionFulfilled)
            due.push_back(request.conditionFulfilled);
        return isCompleted;
    });
    for (const auto& call : due)
        Engine::World::Guard(this, "the end of a sound", call);
}

void DescribeSupervisor(Engine::Types& types)
{
    types.Add<Supervisor>("Halvern.Audio.Supervisor").Base<Engine::Component>();
}

} // namespace Halvern::Audio
