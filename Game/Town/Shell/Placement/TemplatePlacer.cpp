/*
 * Keeps one copy of a template in step with a stored flag. Placing makes the copy and stores 1,
 * removing destroys it and stores 0, and waking reads the flag to decide whether to place it
 * again.
 */
#include "Game/Town/Shell/Placement/TemplatePlacer.h"

#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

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
    // With placeAtStart the copy comes back at each wake, even after RemoveTemplate has stored 0.
    if (TemplatePlaced() || placeAtStart)
        PlaceTemplate();
}

void TemplatePlacer::PlaceTemplate()
{
    if (!original || instance)
        return;
    instance = Clone(*original, Object().Position(), Object().Rotation(), &Object());
    SetTemplatePlaced(true);
}

void TemplatePlacer::RemoveTemplate()
{
    Destroy(instance.Get());
    // PlaceTemplate returns early while this is set, so it must be emptied before a new copy can
    // be made.
    instance = nullptr;
    SetTemplatePlaced(false);
}

void DescribeTemplatePlacer(Engine::Types& types)
{
    types.Add<TemplatePlacer>("TemplatePlacer")
        .Base<Component>()
        .Field("uniqueId", &TemplatePlacer::uniqueId)
        .Field("template", &TemplatePlacer::original)
        .Field("placeAtStart", &TemplatePlacer::placeAtStart)
        .Operation("PlaceTemplate", &TemplatePlacer::PlaceTemplate)
        .Operation("RemoveTemplate", &TemplatePlacer::RemoveTemplate);
}
