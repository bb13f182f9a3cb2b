/*
 * Settles whether the world's billboards are on and which titles they promote, then watches for
 * clicks on them. The set-up reads the remote values, builds crossPromoOrder and raises the event;
 * GetCrossPromoInfo then deals titles from that order through a pool kept in the world's room.
 * Each frame OnUpdate feeds the mouse and the touches to FollowPointer, and a press that ends with
 * little movement goes to Click, which casts a ray and tells the billboard it hits.
 */
#include "Game/Front/Monetisation/Billboards/GadsmeBinding.h"

#include "Core/Text/TextUtility.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/Billboards/GadsmeSceneObject.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoConfig.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Controls/GameInput.h"

#include <algorithm>
#include <limits>
#include <utility>

using Config = DisplayAppCrossPromoConfig;

namespace {

constexpr float ClickReach = 0.7f; // Of what the camera sees.

struct Shared {
    Event<> isInitialized;
    std::vector<DisplayAppEnumType> crossPromoPool; // Not dealt out in this round.
};

Shared& TheShared()
{
    return World::Current().Room<Shared>();
}

// By its name in any letter case, or by its number.
DisplayAppEnumType ReadTitle(const std::string& text)
{
    using Halvern::Utility::TextCaseFormat;
    const auto upper = [](const std::string& name) {
        return Halvern::Utility::TextUtility::ToCase(name, TextCaseFormat::UpperCase);
    };
    for (const auto& member : Engine::TypeOf<DisplayAppEnumType>().Members()) {
        // Text such as "12" matches the member with the value 12. What matches nothing is logged
        // and becomes NONE, which the caller leaves out.
        if (upper(member.name) == upper(text) || std::to_string(member.value) == text)
            return static_cast<DisplayAppEnumType>(member.value);
    }
    Log::ErrorFormat("[Vortle] [GadsmeBinding] Cross Promo order: There is no title \"{0}\".", text);
    return DisplayAppEnumType::NONE;
}

// By the interface, or by a button that floats in the world.
bool IsTaken(const Engine::Touch& press)
{
    const SceneObject* control = press.id == Engine::PointerEvent::Mouse ? Engine::Pointer::ObjectAt(press.position)
                                                                         : Engine::Pointer::ObjectAt(press);
    return control || GameInput::ButtonAt(press.position);
}

} // namespace

Event<>& GadsmeBinding::IsInitializedEvent()
{
    return TheShared().isInitialized;
}

void GadsmeBinding::OnStart()
{
    Listen(QuixPluginsBinding::InitializationEvent(), [this] { QuixPluginsBindingInitialized(); });
    if (QuixPluginsBinding::IsReady())
        QuixPluginsBindingInitialized();
}

void GadsmeBinding::QuixPluginsBindingInitialized()
{
    // Both OnStart and the event can lead here; only the first call does the work.
    if (std::exchange(isInitialized, true))
        return;
    isGadsmeEnabled = RemoteValue::GetParameter(RemoteKeys::HasBillboards) && !QuixPluginsBinding::IsInReviewMode();
    // The authored value goes in as the fallback, so it stays where no remote one is given.
    useOnlyCP = RemoteValue::GetParameter(RemoteKeys::OnlyOwnBillboards, useOnlyCP);
    forceClicableOnGameplay = RemoteValue::GetParameter(RemoteKeys::AllBillboardsTakeClicks, forceClicableOnGameplay);
    if (isGadsmeEnabled)
        InitCrossPromoButtons();
    // Raised with billboards off as well, and after the order is built, so a listener can ask for
    // a title at once.
    IsInitializedEvent().Raise();
}

void GadsmeBinding::InitCrossPromoButtons()
{
    std::vector<DisplayAppEnumType> wanted;
    for (const std::string& name : RemoteValue::GetSplitParameters(';', RemoteKeys::BillboardGames)) {
        if (const DisplayAppEnumType title = ReadTitle(name); title != DisplayAppEnumType::NONE)
            wanted.push_back(title);
    }
    // The remote list replaces the authored order only if it names at least one known title.
    if (wanted.empty())
        wanted = crossPromoOrder;
    if (RemoteValue::GetParameter(RemoteKeys::AllGamesOnBillboards, useAllAvailableCP)) {
        // Added behind the others; those named already are dropped by the loop below.
        for (const DisplayAppCrossPromoInfo* info : Config::AllAvailableIconInfos())
            wanted.push_back(info->AppEnumType());
    }
    crossPromoOrder.clear();
    for (const DisplayAppEnumType title : wanted) {
        // Keeps the first of each title and skips those without an icon: A, B, A, C with no icon
        // for B becomes A, C.
        if (std::ranges::find(crossPromoOrder, title) == crossPromoOrder.end()
            && Config::IsUrlIconAvailable(NameOf(title)))
            crossPromoOrder.push_back(title);
    }
}

DisplayAppCrossPromoInfo* GadsmeBinding::GetCrossPromoInfo() const
{
    auto& pool = TheShared().crossPromoPool;
    if (crossPromoOrder.empty())
        return nullptr;
    // A new round starts when the last one is used up. With three titles, three calls give each
    // once in random order and the fourth refills the pool, so the last title of a round may also
    // open the next.
    if (pool.empty())
        pool = crossPromoOrder;
    const auto dealt = pool.begin() + Random::Range(0, static_cast<int>(pool.size()));
    const DisplayAppEnumType title = *dealt;
    pool.erase(dealt);
    return Config::GetAppSettingsInfo(NameOf(title));
}

void GadsmeBinding::SetGadsmeCamera(Camera* camera)
{
    gadsmeCamera = camera;
}

void GadsmeBinding::CrossPromoClicked(DisplayAppEnumType displayApp)
{
    DisplayAppController::DisplayAppPage(displayApp, "gadsme_billboard");
}

void GadsmeBinding::OnUpdate()
{
    if (!isGadsmeEnabled)
        return;
    // Asked anew each frame, so the clicks follow when another camera becomes active.
    if (const Ref<CameraManager>& cameras = CameraManager::Ins; cameras && cameras->setGadsmeCamera)
        SetGadsmeCamera(cameras->GetActiveCamera());
    // The mouse goes in as one more pointer under its own id, so one rule serves it and the
    // touches.
    FollowPointer(
        {.id = Engine::PointerEvent::Mouse, .position = Input::MousePosition(), .movement = Input::MouseMovement()},
        Input::WasPressed(MouseButton::Left), Input::WasReleased(MouseButton::Left));
    for (const Engine::Touch& touch : Input::Touches())
        FollowPointer(touch, touch.phase == Engine::TouchPhase::Began, touch.phase == Engine::TouchPhase::Ended);
}

void GadsmeBinding::FollowPointer(const Engine::Touch& pointer, bool begins, bool ends)
{
    float& slip = slipped[pointer.id];
    // A press that something else took starts at infinity, and adding movement leaves it there, so
    // its release is never a click. Otherwise the length of the path counts, not the distance: 6
    // pixels right and 6 back make 12, which is a drag if the threshold is 10.
    if (begins)
        slip = IsTaken(pointer) ? std::numeric_limits<float>::infinity() : 0;
    else
        slip += pointer.movement.Length();
    if (ends && slip < Engine::Pointer::DragThreshold())
        Click(pointer.position);
}

// Only while nothing lies over the running game, and nothing stands before the billboard.
void GadsmeBinding::Click(Vector2 screenPoint) const
{
    const auto* ui = Core::UI();
    const Camera* camera = gadsmeCamera ? gadsmeCamera.Get() : Camera::Main();
    // The interface is asked again at the release, since a control may have come under the pointer
    // after the press.
    if (!camera || !ui || !dynamic_cast<GameplayWindow*>(ui->GetCurrentFocusedWindow())
        || Engine::Pointer::ObjectAt(screenPoint))
        return;
    const Engine::Ray ray = camera->ScreenRay(screenPoint);
    // With a far distance of 1000 the ray reaches 700. Triggers do not stop it, but a wall in
    // front does, and the layer test below then rejects the hit.
    const auto hit = Physics::Raycast(
        ray.origin, ray.direction, camera->farDistance * ClickReach, Physics::QueryLayers, Triggers::Ignore);
    if (!hit || hit->object->Layer() != GameLayers::Billboard)
        return;
    // The collider that was hit may be a child of the object that carries the component.
    if (const auto* billboard = hit->object->GetComponentInParents<GadsmeSceneObject>())
        billboard->Click();
}

void DescribeGadsmeBinding(Engine::Types& types)
{
    types.Add<GadsmeBinding>("GadsmeBinding")
        .Base<Component>()
        .Field("useOnlyCP", &GadsmeBinding::useOnlyCP)
        .Field("useAllAvailableCP", &GadsmeBinding::useAllAvailableCP)
        .Field("forceClicableOnGameplay", &GadsmeBinding::forceClicableOnGameplay)
        .Field("crossPromoOrder", &GadsmeBinding::crossPromoOrder);
}
