/*
 * Points the label controller at the WorldLabel on the same object, and sizes that label to a box
 * given in metres.
 */
#include "UI/Localization/LocalizedTextMesh.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

namespace Halvern::Localization {

void DescribeLocalizedTextMesh(Engine::Types& types)
{
    types.Add<LocalizedTextMesh>("Halvern.Localization.LocalizedTextMesh")
        .Base<Engine::Component>()
        .Base<LocalizedLabelController>()
        .Field("maximumWidth", &LocalizedTextMesh::maximumWidth)
        .Field("maximumHeight", &LocalizedTextMesh::maximumHeight);
}

void LocalizedTextMesh::OnEnabled()
{
    textMesh = Object().GetComponent<Engine::WorldLabel>();
    if (!textMesh)
        Log::Error("TextMesh is missing on LocalizedTextMesh!");
    UpdateIfDirty();
}

LocalizedTextMesh::Shown LocalizedTextMesh::Target()
{
    // Without a label, or while the component is off, there is nothing to write to.
    return textMesh && IsActiveAndEnabled() ? Shown{&textMesh->text, textMesh.Get()} : Shown();
}

void LocalizedTextMesh::UpdatedInternal()
{
    // The box counts only with both sides set, and the divisions below need a unit size above
    // zero. A width of 3 at a unit size of 0.5 gives 6 units.
    if (maximumWidth <= 0 || maximumHeight <= 0 || textMesh->unitSize <= 0)
        return;
    Fit(*textMesh);
    textMesh->width = maximumWidth / textMesh->unitSize;
    textMesh->height = maximumHeight / textMesh->unitSize;
}

} // namespace Halvern::Localization
