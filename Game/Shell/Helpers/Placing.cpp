/*
 * Places things in the scene: copies of templates, with or without a stored mark that they were
 * placed, and objects that are set onto the ground at intervals. The mark is written together with
 * making or removing the copy, and waking reads it to decide whether to make the copy again.
 */
#include "Game/Shell/Helpers/Placing.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

using namespace Engine;

bool TemplatePlacer::TemplatePlaced() const
{
    return Preferences::GetInt(uniqueId) == 1;
}

void TemplatePlacer::SetTemplatePlaced(bool value) const
{
    Preferences::SetInt(uniqueId, value);
}

void TemplatePlacer::OnWake()
{
    if (TemplatePlaced() || placeAtStart)
        PlaceTemplate();
}

void TemplatePlacer::PlaceTemplate()
{
    // An existing copy is kept, so repeated calls do not pile up copies; without a template the
    // stored mark stays as it was.
    if (!original || instance)
        return;
    instance = Clone(*original, Object().Position(), Object().Rotation(), &Object());
    SetTemplatePlaced(true);
}

void TemplatePlacer::RemoveTemplate()
{
    Destroy(instance.Get());
    instance = nullptr;
    // Without this the next OnWake would place the copy again.
    SetTemplatePlaced(false);
}

void TemplateInstancer::OnStart()
{
    if (templateToInstance)
        Clone(*templateToInstance, {.parent = &Object()}).Send("SetUniqueKeyName", uniqueKeyName);
}

void SnapToGround::OnWake()
{
    // Snap returns to this pose each time before it aligns the object.
    localStartPosition = Object().LocalPosition();
    localStartRotation = Object().LocalRotation();
}

void SnapToGround::OnUpdate()
{
    if (Clock::Time() - lastSnapTime <= interval)
        return;
    lastSnapTime = Clock::Time();
    Snap();
}

void SnapToGround::Snap()
{
    constexpr float rise = 3;
    constexpr float reach = 10;
    // The ray starts 3 above the object and is 10 long, so it finds ground from 3 above to 7 below
    // the present position.
    const auto ground = Physics::Raycast(Object().Position() + Vector3::Up() * rise, -Vector3::Up(), reach,
        LayerMask::Of({Layers::Default}), Triggers::Ignore);
    // Over something that has a body the object stays as it is.
    if (ground && ground->body)
        return;
    // Starting from the authored pose keeps tilts from adding up from one snap to the next; with
    // no ground below, the object stays in that pose.
    Object().SetLocalPosition(localStartPosition);
    Object().SetLocalRotation(localStartRotation);
    if (!ground)
        return;
    const Vector3 place = Object().Position();
    // Only the height comes from the ground: a place of (2, 7, 3) over ground at 4 with an offset
    // of (0, 0.1, 0) gives (2, 4.1, 3). The turn from the object's up to the ground's normal is
    // applied on top of the authored rotation.
    Object().SetPose(Vector3{place.x, ground->point.y, place.z} + hitPointOffset,
        Quaternion::FromTo(Object().Up(), ground->normal) * Object().Rotation());
}

void DescribePlacing(Types& types)
{
    // The field is registered as "template", a word that C++ reserves and a member cannot bear.
    types.Add<TemplatePlacer>("TemplatePlacer")
        .Base<Component>()
        .Field("uniqueId", &TemplatePlacer::uniqueId)
        .Field("template", &TemplatePlacer::original)
        .Field("placeAtStart", &TemplatePlacer::placeAtStart)
        .Operation("PlaceTemplate", &TemplatePlacer::PlaceTemplate)
        .Operation("RemoveTemplate", &TemplatePlacer::RemoveTemplate);
    types.Add<TemplateInstancer>("TemplateInstancer")
        .Base<Component>()
        .Field("templateToInstance", &TemplateInstancer::templateToInstance)
        .Field("uniqueKeyName", &TemplateInstancer::uniqueKeyName);
    types.Add<SnapToGround>("SnapToGround")
        .Base<Component>()
        .Field("hitPointOffset", &SnapToGround::hitPointOffset)
        .Field("interval", &SnapToGround::interval);
}
