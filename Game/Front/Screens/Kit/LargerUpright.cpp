/*
 * Scales an object up while its parent is higher than wide, and puts it back otherwise. The
 * authored place, size and scale are stored on waking, and Fit computes from them at each resize,
 * so repeated calls do not add up.
 */
#include "Game/Front/Screens/Kit/LargerUpright.h"

#include "Engine/Types/Types.h"
#include "UI/Effects/TransformationsController.h"

void LargerUpright::OnWake()
{
    rect = Object().GetComponent<LayoutRect>();
    room = Object().Parent() ? Object().Parent()->GetComponent<LayoutRect>() : nullptr;
    if (!rect || !room)
        return;
    place = rect->AnchoredPosition();
    size = rect->SizeDelta();
    ownScale = Object().LocalScale();
    Listen(room->Resized(), [this] { Fit(); });
    Fit();
}

void LargerUpright::Fit()
{
    const Vector2 around = room->Size();
    const bool isUpright = around.y > around.x;
    const float scale = isUpright ? factor : 1;
    Object().SetLocalScale(ownScale * scale);
    rect->SetAnchoredPosition(place * scale + (isUpright ? offset : Vector2()));
    // Takes back the scale for stretched sides. In a parent 700 wide, a size delta of -20 becomes
    // -220 at factor 1.4: 480 units, drawn as 672, which leaves margins of 28 instead of 20. With
    // anchors together the delta stays as it was.
    rect->SetSizeDelta(size + (rect->AnchorMax() - rect->AnchorMin()) * around * (1 / scale - 1));
    if (auto* effects = Object().GetComponent<Halvern::Effects::TransformationsController>())
        effects->FullRecache(); // Or the next one would bring the former size back.
}

void DescribeLargerUpright(Engine::Types& types)
{
    types.Add<LargerUpright>("LargerUpright")
        .Base<Component>()
        .Field("factor", &LargerUpright::factor)
        .Field("offset", &LargerUpright::offset);
}
