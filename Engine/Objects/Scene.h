#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/SceneObject.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A set of object trees that are loaded and unloaded together.
class Scene final : public Tracked {
public:
    explicit Scene(std::string name)
        : name(std::move(name))
    {
    }
    ~Scene() override;

    const std::string& Name() const { return name; }
    bool IsLoaded() const { return isLoaded; }
    const std::vector<SceneObject*>& Roots() const { return roots; }
    // Makes the object, with all below it, a root of this scene. It keeps its place in the world.
    void Adopt(SceneObject& object);

private:
    friend class SceneObject;
    friend class Scenes;
    friend class World;
    friend class SceneReader;
    friend struct SceneLoading;
    friend class Cloner;

    std::string name;
    std::vector<SceneObject*> roots; // Owned.
    bool isLoaded = false;
    // Objects of a scene that only holds templates never wake.
    bool isAsleep = false;
};

enum class LoadMode {
    Single, // Everything that is not marked to last goes first.
    Added,
};

// A load or unload under way. Routines can wait for it.
class SceneOperation {
public:
    bool IsDone() const { return isDone; }
    bool HasFailed() const { return hasFailed; }
    float Progress() const { return progress; } // 0 to 1.

private:
    friend class Scenes;
    friend struct SceneLoading;
    bool isDone = false;
    bool hasFailed = false;
    float progress = 0;
};

// The loaded scenes of a world. Scene files lie in Content/Scenes, named without extension.
class Scenes {
public:
    // At once. None when there is no such scene or its file cannot be read; nothing has changed then.
    static Scene* Load(std::string_view name, LoadMode mode = LoadMode::Single);
    // Over several frames.
    static std::shared_ptr<SceneOperation> LoadOverFrames(std::string_view name, LoadMode mode = LoadMode::Single);
    // Its objects are destroyed at the end of this frame.
    static std::shared_ptr<SceneOperation> Unload(std::string_view name);

    static bool Exists(std::string_view name);
    static Scene* Find(std::string_view name); // Only loaded ones.
    // In the order of loading. The lasting scene is not among them.
    static std::vector<Scene*> All();
    static Scene* AtIndex(int index);
    // Where new objects go. The first loaded scene unless set.
    static Scene& Active();
    static void SetActive(Scene& scene);
    // An empty scene for objects made by code.
    static Scene& Create(std::string name);
    // The scene that outlives all changes.
    static Scene& Lasting();

    // After the new objects have woken, before they start.
    static Event<Scene&>& Loaded();
    static Event<const std::string&>& Unloaded();

    template<class T>
    static std::vector<T*> FindAll(bool withInactive = false)
    {
        std::vector<T*> found;
        ForEachRoot([&](SceneObject& root) { root.CollectBelow(found, withInactive); });
        return found;
    }
    template<class T>
    static T* FindFirst(bool withInactive = false)
    {
        T* found = nullptr;
        ForEachRoot([&](SceneObject& root) {
            if (!found)
                found = root.GetComponentInChildren<T>(withInactive);
        });
        return found;
    }
    // By name, or by a path from a root. Active objects only.
    static SceneObject* FindObject(std::string_view path);
    static SceneObject* FindWithTag(std::string_view tag);
    static std::vector<SceneObject*> FindAllWithTag(std::string_view tag);

private:
    static void ForEachRoot(const std::function<void(SceneObject&)>& visit);
};

} // namespace Engine
