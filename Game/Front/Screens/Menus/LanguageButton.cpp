/*
 * Puts one language on a button. Init fills it in, a press hands its stored name to the window
 * above, and that window answers by calling UpdateView on its buttons, which moves the mark.
 */
#include "Game/Front/Screens/Menus/LanguageButton.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Menus/LanguageWindow.h"
#include "UI/Controls/Label.h"

void LanguageButton::Init(const std::string& langName, const std::string& translatedLangName)
{
    Object().SetName(langName);
    languageName = langName;
    title->SetTextDirectly(translatedLangName);
    // A clone may be made from a marked template, so the mark starts off until the window's next
    // UpdateView.
    SetActive(toggleOn, false);
}

void LanguageButton::SelectLangeButton()
{
    if (auto* window = Object().GetComponentInParents<LanguageWindow>())
        window->Choose(languageName);
}

void LanguageButton::UpdateView(const std::string& lang)
{
    SetActive(toggleOn, languageName == lang);
}

void DescribeLanguageButton(Engine::Types& types)
{
    types.Add<LanguageButton>("LanguageButton")
        .Base<Component>()
        .Field("title", &LanguageButton::title)
        .Field("toggleOn", &LanguageButton::toggleOn)
        .Operation("SelectLangeButton", &LanguageButton::SelectLangeButton);
}
