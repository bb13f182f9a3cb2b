/*
 * Loads, unloads and searches the scenes of the current world. A load parses the scene's document
 * and builds its objects in a sleeping Scene that the world does not list yet;
 * SceneLoading::Finish then lists it, drops the others in Single mode and wakes the objects. Load
 * does this in one call, while LoadOverFrames and Unload start a routine that reports through a
 * SceneOperation shared with the caller. Calls made on objects along the way may themselves load
 * scenes, so references are checked again after them. The searches go through ForEachRoot.
 */
#include "Engine/Objects/Scene.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr std::string_view SceneFolder = "Scenes/";
constexpr std::size_t ObjectsPerFrame = 500; // While loading over several frames.

// Kept in the world, so that a load spread over frames can compare the number before and after and
// notice a replacement in between.
struct Changes {
    int replacements = 0; // Loads that have put one scene in the place of all.
};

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
    if (object.scene != this)
        object.MoveTo(nullptr, this, KeepPose::World);
}

// What the static functions share.
struct SceneLoading {
    static void Drop(World& world, Scene& scene)
    {
        scene.Forget(); // First: the last calls of its objects may load another scene.
        world.DropScene(scene);
        // Searched for after DropScene, because calls made there may change world.scenes and
        // invalidate an earlier iterator.
        const auto place = std::find_if(
            world.scenes.begin(), world.scenes.end(), [&](const auto& own) { return own.get() == &scene; });
        // Moved and not destroyed: the name is still read below, and callers further up may be
        // working with the scene's objects.
        world.dead.scenes.push_back(std::move(*place));
        world.scenes.erase(place);
        world.sceneUnloaded.Raise(scene.name);
    }

    // The new objects exist, but sleep. None when one of their calls has loaded another scene in place of this one, and
    // when the world ends.
    static Scene* Finish(std::unique_ptr<Scene> built, SceneReader& reader, LoadMode mode)
    {
        World& world = World::Current();
        if (world.isEnding)
            return nullptr;
        // Counted before any object is called, so every load in Added mode that is still under way
        // will find itself obsolete.
        if (mode == LoadMode::Single)
            world.Room<Changes>().replacements++;
        reader.Finish();
        // Refs and not pointers, since the calls below can drop any of these scenes.
        const Ref<Scene> scene = built.get();
        std::vector<Ref<Scene>> others;
        // Collected before the new scene is listed, so that it does not drop itself.
        for (const auto& own : world.scenes)
            others.emplace_back(own.get());
        // Listed before the old ones go, so their last calls do not find an empty list, for which
        // Scenes::Active would create a scene.
        world.scenes.push_back(std::move(built));
        // In Single mode the scenes go from last to first: with {A, B}, B and then A. In Added
        // mode the loop does not run. One already dropped by an earlier call is skipped.
        for (std::size_t i = others.size(); mode == LoadMode::Single && i-- > 0;) {
            if (others[i])
                Drop(world, *others[i]);
        }
        // A last call of an old object has loaded another scene in place of this one.
        if (!scene)
            return nullptr;
        scene->isAsleep = false;
        scene->isLoaded = true;
        for (SceneObject* root : scene->roots) {
            if (root->isActive)
                root->BecomeActive();
        }
        SceneObject::WakeAll(scene->roots);
        // Waking runs code of the objects, which may have replaced this scene too. The same holds
        // for listeners of the event, hence the Get below.
        if (scene)
            world.sceneLoaded.Raise(*scene);
        return scene.Get();
    }

    static Routine LoadSteps(std::string name, LoadMode mode, std::shared_ptr<SceneOperation> operation)
    {
        const int& replacements = World::Current().Room<Changes>().replacements;
        // Taken before the first wait, to be compared with the live count once all objects are
        // built.
        const int replacementsBefore = replacements;
        // Shared with the background task, which copies the pointer: if this routine is ended
        // early, the task still has a document to write to.
        auto document = std::make_shared<JsonValue>();
        const Task<bool> parsed = Background::Compute([=] { return SceneReader::Parse(PathOf(name), *document); });
        co_await parsed;
        if (!parsed.Result()) {
            operation->hasFailed = operation->isDone = true;
            co_return;
        }
        // Owned by the routine until Finish takes it, so ending the routine halfway also destroys
        // what has been built.
        auto scene = std::make_unique<Scene>(name);
        scene->isAsleep = true;
        SceneReader reader(PathOf(name), *scene);
        const JsonValue* objects = document->Find("objects");
        // At least 1, so that the progress below never divides by zero when there are no objects.
        const std::size_t count = objects ? std::max<std::size_t>(objects->elements.size(), 1) : 1;
        std::size_t pause = ObjectsPerFrame;
        for (std::size_t built = 1; reader.BuildNext(*document); built++) {
            // Building covers 0.1 to 0.9: with 4 elements, the second call gives 0.1 + 0.8 * 2 / 4
            // = 0.5. The rest comes after Finish.
            operation->progress = 0.1f + 0.8f * static_cast<float>(built) / static_cast<float>(count);
            if (reader.BuiltObjects() >= pause) {
                // Checked between calls of BuildNext, one of which may build many objects. If 730
                // are built at the first pause, the next one comes at 1230 or later.
                pause = reader.BuiltObjects() + ObjectsPerFrame;
                co_await NextFrame();
            }
        }
        // What was to be added to those that are gone now has nobody who waits for it.
        const bool isObsolete = mode == LoadMode::Added && replacements != replacementsBefore;
        // An obsolete scene is not finished and goes away with the routine. A load also counts as
        // failed when the world is ending or the new scene was replaced while it woke.
        operation->hasFailed = isObsolete || !Finish(std::move(scene), reader, mode);
        operation->progress = 1;
        operation->isDone = true;
    }

    static Routine UnloadSteps(Ref<Scene> scene, std::shared_ptr<SceneOperation> operation)
    {
        co_await EndOfFrame();
        // A Single load may have dropped the scene since the request. The operation then ends as
        // done, not as failed.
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
    // Asleep until Finish, so that no object wakes before all of them are built.
    scene->isAsleep = true;
    SceneReader reader(PathOf(name), *scene);
    while (reader.BuildNext(document)) { }
    return SceneLoading::Finish(std::move(scene), reader, mode);
}

std::shared_ptr<SceneOperation> Scenes::LoadOverFrames(std::string_view name, LoadMode mode)
{
    auto operation = std::make_shared<SceneOperation>();
    // Without an owner, so the routine does not hang on a component that the load itself may
    // remove. Parsing begins inside this call.
    World::Current().routines.Start(SceneLoading::LoadSteps(std::string(name), mode, operation), nullptr);
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::Unload(std::string_view name)
{
    auto operation = std::make_shared<SceneOperation>();
    Scene* scene = Find(name);
    if (!scene) {
        PlainLog::Warning("The scene \"" + std::string(name) + "\" is not loaded.");
        // The caller gets a finished operation instead of none and can wait for it without a
        // check.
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
    // If several scenes share a name, the one listed first is found.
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
    // Indexes move when a scene goes: after A is dropped from {A, B, C}, B has index 0.
    return index >= 0 && index < static_cast<int>(scenes.size()) ? scenes[static_cast<std::size_t>(index)].get()
                                                                 : nullptr;
}

Scene& Scenes::Active()
{
    World& world = World::Current();
    if (world.activeScene)
        return *world.activeScene;
    // With no scene loaded one is created, since a reference must be returned.
    return world.scenes.empty() ? Create("Untitled") : *world.scenes.front();
}

void Scenes::SetActive(Scene& scene)
{
    World::Current().activeScene = scene;
}

Scene& Scenes::Create(std::string name)
{
    auto& scenes = World::Current().scenes;
    // Neither drops other scenes nor raises the loaded event, and its objects are not held asleep.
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
    // Walks the live lists, so visit must not load, create or drop scenes, nor add or remove
    // roots. The lasting scene comes last: a match in another scene is found before one there.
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
    // An inactive object hides everything below it. Otherwise the search goes depth first, the
    // object before its children.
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
        // A plain name matches at any depth. For "Door/Handle" the root must be named "Door", and
        // "Handle" is looked up from it.
        if (slash == std::string_view::npos)
            found = FindBelow(root, [&](SceneObject& object) { return object.Name() == path; });
        else if (root.Name() == path.substr(0, slash))
            found = root.Find(path.substr(slash + 1));
        // Cleared again, so that a later root can still supply an active match.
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
    // A std::function, so that it can call itself and be handed to ForEachRoot as it is.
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
