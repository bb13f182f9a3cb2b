#include "Engine/Objects/Scene.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/Log.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr std::string_view SceneFolder = "Scenes/";
constexpr std::size_t ObjectsPerFrame = 500; // While loading over several frames.

std::string PathOf(std::string_view name)
{
    return std::string(SceneFolder) + std::string(name);
}

} // namespace

Scene::~Scene()
{
    for (SceneObject* root : roots)
        delete root;
}

void Scene::Adopt(SceneObject& object)
{
    if (object.scene == this)
        return;
    const Vector3 position = object.Position();
    const Quaternion rotation = object.Rotation();
    const Vector3 scale = object.Scale();
    object.Detach();
    object.localPosition = position;
    object.localRotation = rotation;
    object.localScale = scale;
    object.AttachTo(nullptr, this);
}

// What the static functions share.
struct SceneLoading {
    static void DropAll(World& world)
    {
        for (std::size_t i = world.scenes.size(); i-- > 0;)
            Drop(world, *world.scenes[i]);
    }

    static void Drop(World& world, Scene& scene)
    {
        const std::string name = scene.Name();
        world.DropScene(scene);
        std::erase_if(world.scenes, [&](const auto& own) { return own.get() == &scene; });
        world.sceneUnloaded.Raise(name);
    }

    // The new objects exist, but sleep.
    static Scene& Finish(std::unique_ptr<Scene> scene, SceneReader& reader, LoadMode mode)
    {
        reader.Finish();
        World& world = World::Current();
        if (mode == LoadMode::Single)
            DropAll(world);
        Scene& loaded = *scene;
        world.scenes.push_back(std::move(scene));
        loaded.isAsleep = false;
        loaded.isLoaded = true;
        for (std::size_t i = 0; i < loaded.roots.size();) {
            SceneObject* root = loaded.roots[i];
            if (!root->isActive || root->isActiveInTree || root->isDying) {
                i++;
                continue;
            }
            root->UpdateActiveInTree();
            i = i < loaded.roots.size() && loaded.roots[i] == root ? i + 1 : 0;
        }
        world.sceneLoaded.Raise(loaded);
        return loaded;
    }

    static Routine LoadSteps(std::string name, LoadMode mode, std::shared_ptr<SceneOperation> operation)
    {
        auto document = std::make_shared<JsonValue>();
        auto parsed = std::make_shared<int>(0);
        Background::Run([=] { *parsed = SceneReader::Parse(PathOf(name), *document) ? 1 : -1; }, [=] { *parsed *= 2; });
        co_await Until{[=] { return *parsed == 2 || *parsed == -2; }};
        if (*parsed < 0) {
            operation->hasFailed = operation->isDone = true;
            co_return;
        }
        auto scene = std::make_unique<Scene>(name);
        scene->isAsleep = true;
        SceneReader reader(PathOf(name), *scene);
        const JsonValue* objects = document->Find("objects");
        const std::size_t count = objects ? std::max<std::size_t>(objects->elements.size(), 1) : 1;
        std::size_t pause = ObjectsPerFrame;
        for (std::size_t built = 1; reader.BuildNext(*document); built++) {
            operation->progress = 0.1f + 0.8f * static_cast<float>(built) / static_cast<float>(count);
            if (reader.BuiltObjects() >= pause) {
                pause = reader.BuiltObjects() + ObjectsPerFrame;
                co_await NextFrame();
            }
        }
        Finish(std::move(scene), reader, mode);
        operation->progress = 1;
        operation->isDone = true;
    }

    static Routine UnloadSteps(Ref<Scene> scene, std::shared_ptr<SceneOperation> operation)
    {
        co_await EndOfFrame();
        if (scene)
            Drop(World::Current(), *scene);
        operation->progress = 1;
        operation->isDone = true;
    }
};

Scene* Scenes::Load(std::string_view name, LoadMode mode)
{
    JsonValue document;
    if (!SceneReader::Parse(PathOf(name), document))
        return nullptr;
    auto scene = std::make_unique<Scene>(std::string(name));
    scene->isAsleep = true;
    SceneReader reader(PathOf(name), *scene);
    while (reader.BuildNext(document)) { }
    return &SceneLoading::Finish(std::move(scene), reader, mode);
}

std::shared_ptr<SceneOperation> Scenes::LoadOverFrames(std::string_view name, LoadMode mode)
{
    auto operation = std::make_shared<SceneOperation>();
    World::Current().routines.Start(SceneLoading::LoadSteps(std::string(name), mode, operation), nullptr);
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::Unload(std::string_view name)
{
    auto operation = std::make_shared<SceneOperation>();
    Scene* scene = Find(name);
    if (!scene) {
        Log::Warning("The scene \"" + std::string(name) + "\" is not loaded.");
        operation->hasFailed = operation->isDone = true;
        return operation;
    }
    World::Current().routines.Start(SceneLoading::UnloadSteps(scene, operation), nullptr);
    return operation;
}

bool Scenes::Exists(std::string_view name)
{
    return Resources::Locate(PathOf(name), {".json"}).has_value();
}

Scene* Scenes::Find(std::string_view name)
{
    for (const auto& scene : World::Current().scenes) {
        if (scene->Name() == name)
            return scene.get();
    }
    return nullptr;
}

std::vector<Scene*> Scenes::All()
{
    std::vector<Scene*> all;
    for (const auto& scene : World::Current().scenes)
        all.push_back(scene.get());
    return all;
}

Scene* Scenes::AtIndex(int index)
{
    const auto& scenes = World::Current().scenes;
    return index >= 0 && index < static_cast<int>(scenes.size()) ? scenes[static_cast<std::size_t>(index)].get()
                                                                 : nullptr;
}

Scene& Scenes::Active()
{
    World& world = World::Current();
    if (world.activeScene)
        return *world.activeScene;
    return world.scenes.empty() ? Create("Untitled") : *world.scenes.front();
}

void Scenes::SetActive(Scene& scene)
{
    World::Current().activeScene = scene;
}

Scene& Scenes::Create(std::string name)
{
    auto& scenes = World::Current().scenes;
    scenes.push_back(std::make_unique<Scene>(std::move(name)));
    scenes.back()->isLoaded = true;
    return *scenes.back();
}

Scene& Scenes::Lasting()
{
    return *World::Current().lastingScene;
}

Event<Scene&>& Scenes::Loaded()
{
    return World::Current().sceneLoaded;
}

Event<const std::string&>& Scenes::Unloaded()
{
    return World::Current().sceneUnloaded;
}

void Scenes::ForEachRoot(const std::function<void(SceneObject&)>& visit)
{
    World& world = World::Current();
    for (const auto& scene : world.scenes) {
        for (SceneObject* root : scene->roots)
            visit(*root);
    }
    for (SceneObject* root : world.lastingScene->roots)
        visit(*root);
}

namespace {

template<class Fits>
SceneObject* FindBelow(SceneObject& object, const Fits& fits)
{
    if (!object.IsActiveInTree())
        return nullptr;
    if (fits(object))
        return &object;
    for (int i = 0; i < object.ChildCount(); i++) {
        if (SceneObject* found = FindBelow(object.Child(i), fits))
            return found;
    }
    return nullptr;
}

} // namespace

SceneObject* Scenes::FindObject(std::string_view path)
{
    const std::size_t slash = path.find('/');
    SceneObject* found = nullptr;
    ForEachRoot([&](SceneObject& root) {
        if (found)
            return;
        if (slash == std::string_view::npos)
            found = FindBelow(root, [&](SceneObject& object) { return object.Name() == path; });
        else if (root.Name() == path.substr(0, slash))
            found = root.Find(path.substr(slash + 1));
        if (found && !found->IsActiveInTree())
            found = nullptr;
    });
    return found;
}

SceneObject* Scenes::FindWithTag(std::string_view tag)
{
    SceneObject* found = nullptr;
    ForEachRoot([&](SceneObject& root) {
        if (!found)
            found = FindBelow(root, [&](SceneObject& object) { return object.HasTag(tag); });
    });
    return found;
}

std::vector<SceneObject*> Scenes::FindAllWithTag(std::string_view tag)
{
    std::vector<SceneObject*> found;
    const std::function<void(SceneObject&)> visit = [&](SceneObject& object) {
        if (!object.IsActiveInTree())
            return;
        if (object.HasTag(tag))
            found.push_back(&object);
        for (int i = 0; i < object.ChildCount(); i++)
            visit(object.Child(i));
    };
    ForEachRoot(visit);
    return found;
}

} // namespace Engine
