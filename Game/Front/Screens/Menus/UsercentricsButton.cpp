/*
 * Asks the consent service to open its management screen when pressed, without waiting for the
 * result; with no such service a press does nothing.
 */
#include "Game/Front/Screens/Menus/UsercentricsButton.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/Types/Types.h"

void UsercentricsButton::ButtonClick()
{
    if (auto* consents = Core::GetService<Halvern::Privacy::IConsentService>())
        consents->OpenConsentManagementAsync();
}

void DescribeUsercentricsButton(Engine::Types& types)
{
    types.Add<UsercentricsButton>("UsercentricsButton")
        .Base<Component>()
        .Operation("ButtonClick", &UsercentricsButton::ButtonClick);
}
