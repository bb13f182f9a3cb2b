/*
 * Fills a billboard with the icon and name of one title and remembers which title that is. The
 * icon, the label and the title's picture must be set before Initialize, which uses them untested.
 */
#include "Game/Front/Monetisation/Billboards/GadsmeCrossPromoObject.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/Billboards/Poster.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoInfo.h"

void GadsmeCrossPromoObject::Initialize(const DisplayAppCrossPromoInfo& displayAppInfo)
{
    displayApp = displayAppInfo.AppEnumType();
    ShowPoster(*icon, *displayAppInfo.AppIcon);
    title->text = displayAppInfo.AppName;
}

void DescribeGadsmeCrossPromoObject(Engine::Types& types)
{
    // Only the parts set in the scene are registered; displayApp comes from Initialize.
    types.Add<GadsmeCrossPromoObject>("GadsmeCrossPromoObject")
        .Base<Component>()
        .Field("crossPromoContent", &GadsmeCrossPromoObject::crossPromoContent)
        .Field("icon", &GadsmeCrossPromoObject::icon)
        .Field("title", &GadsmeCrossPromoObject::title);
}
