/*
 * Small components that act on their own object, or on objects listed in their fields, when the
 * engine wakes, starts, enables or updates them. They share no state; what needs time, the
 * switching off and the counting, goes through delayed calls. DescribeSmallHelpers registers them
 * by name, with the fields that can be set from outside.
 */
#include "Game/Shell/Helpers/SmallHelpers.h"

#include "Engine/Input/Input.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/World/MultiProjectTypeConfig.h"

using namespace Engine;

void DisableAfter::OnEnabled()
{
    // A call still pending from an earlier switch-on goes first, so the time starts afresh: with
    // 20 s and a second switch-on after 5, the object goes off at 25.
    CancelCall(&DisableAfter::Disable);
    CallLater(&DisableAfter::Disable, disableTime);
}

void SetLayer::OnStart()
{
    const int layer = Layers::Find(layerName);
    // A negative index means that the name is unknown; the object then keeps the layer it has.
    if (layer < 0)
        return Log::Warning("There is no layer \"" + layerName + "\".");
    Object().SetLayer(layer);
}

void DisableOnChineseBuild::OnWake()
{
    const auto show = [](const std::vector<Ref<SceneObject>>& objects, bool isShown) {
        for (const auto& object : objects) {
            if (object)
                object->SetActive(isShown);
        }
    };
    // An object in both lists ends up as the second call leaves it.
    show(disableObjects, !MultiProjectTypeConfig::ItsChineseBuild());
    show(enableObjects, MultiProjectTypeConfig::ItsChineseBuild());
}

void ObjectCounter::Report()
{
    int all = 0;
    int active = 0;
    // The lambda is handed itself as self, because it cannot name itself while its own type is
    // being deduced. It counts an object before its children and enters inactive branches too.
    const auto count = [&](const auto& self, const SceneObject& object) -> void {
        all++;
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

void PlayAudioTest::OnUpdate()
{
    if (!Input::WasPressed(Key::Space))
        return;
    if (auto* source = Object().GetComponent<AudioSource>())
        source->Play();
}

void DescribeSmallHelpers(Types& types)
{
    types.Add<DisableAfter>("DisableAfter").Base<Component>().Field("disableTime", &DisableAfter::disableTime);
    types.Add<SetLayer>("SetLayer").Base<Component>().Field("layerName", &SetLayer::layerName);
    types.Add<DisableOnChineseBuild>("DisableOnChineseBuild")
        .Base<Component>()
        .Field("disableObjects", &DisableOnChineseBuild::disableObjects)
        .Field("enableObjects", &DisableOnChineseBuild::enableObjects);
    types.Add<ObjectCounter>("ObjectCounter").Base<Component>();
    types.Add<PlayAudioTest>("PlayAudioTest").Base<Component>();
    types.Add<WorldGround>("WorldGround").Base<Component>();
    types.Add<MaterialIdentifier>("MaterialIdentifier").Base<Component>();
    types.Add<SFXPlayer>("SFXPlayer").Base<Component>();
}
