/*
 * Walks the scenes from their roots down and logs how many objects there are and how many are
 * active.
 */
#include "Game/Town/Shell/Debug/ObjectCounter.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"

void ObjectCounter::Report()
{
    int all = 0;
    int active = 0;
    // A lambda has no name to call itself by, so it is passed to itself; the recursion also needs
    // the stated return type.
    const auto count = [&](const auto& self, const SceneObject& object) -> void {
        all++;
        // Adds 1 for true and 0 for false.
        active += object.IsActiveInTree();
        for (int i = 0; i < object.ChildCount(); i++)
            self(self, object.Child(i));
    };
    for (const Scene* scene : Scenes::All()) {
        for (const SceneObject* root : scene->Roots())
            count(count, *root);
    }
    Log::Error("Objects in the scene: " + std::to_string(all));
    Log::Error("Active objects in the scene: " + std::to_string(active));
}

void DescribeObjectCounter(Engine::Types& types)
{
    types.Add<ObjectCounter>("ObjectCounter").Base<Component>();
}
