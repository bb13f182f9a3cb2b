/*
 * Passes a click of the Button on its own object to DisplayAppController, with the title set in
 * the scene and a fixed word for the place it came from.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppButtonUI.h"

#include "Engine/Canvas/Controls/Button.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"

void DisplayAppButtonUI::OnStart()
{
    // The Button must be on the object by the time this starts.
    Listen(Ref(Object().GetComponent<Engine::Button>())->clicked, [this] { ButtonClicked(); });
}

void DisplayAppButtonUI::ButtonClicked() const
{
    DisplayAppController::DisplayAppPage(crossPromoType, "gameplay");
}

void DescribeDisplayAppButtonUI(Engine::Types& types)
{
    types.Add<DisplayAppButtonUI>("DisplayAppButtonUI")
        .Base<Component>()
        .Field("crossPromoType", &DisplayAppButtonUI::crossPromoType);
}
