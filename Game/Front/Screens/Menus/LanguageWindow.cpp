/*
 * Builds one button for each language of the localization service, and keeps the stored choice,
 * the active language and the marks on the buttons in step. Initialize leads to Init, at once or
 * when the services are up. Init ends by restoring the choice through Choose, the same way a press
 * on a button takes.
 */
#include "Game/Front/Screens/Menus/LanguageWindow.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Front/Screens/Menus/LanguageButton.h"

#include <algorithm>

using Halvern::Localization::ILanguage;

namespace {

StoredValue<std::string> Chosen()
{
    return {"ChoosedLanguage"};
}

} // namespace

void LanguageWindow::Initialize()
{
    StandardWindow::Initialize();
    Listen(Core::InitializationSucceeded(), [this] { Init(); });
    // The services may be up already or come up later. Init does nothing once there are buttons,
    // so it may be called from both places.
    if (Core::IsInitialized())
        Init();
}

void LanguageWindow::Init()
{
    if (!buttons.empty() || !Core::Localization() || !Core::Localization()->ActiveLanguage())
        return;
    std::vector<const ILanguage*> languages = Core::Localization()->GetAllLanguages();
    // The sort key is the place in languageOrder. A name that is not listed gets the end iterator
    // and so sorts behind the listed ones, where the stable sort keeps the service's order.
    std::ranges::stable_sort(languages, {},
        [this](const ILanguage* language) { return std::ranges::find(languageOrder, language->Name()); });
    for (const ILanguage* language : languages) {
        SceneObject& first = buttonTemplate->Object();
        SceneObject& button = buttons.empty() ? first : Clone(first, {.parent = first.Parent()});
        buttons.emplace_back(button.GetComponent<LanguageButton>())->Init(language->Name(), language->TranslatedName());
    }

    auto chosen = std::ranges::find(languages, Chosen().Get(), &ILanguage::Name);
    // With no stored name, or one that is no longer offered, the active language counts as the
    // choice.
    if (chosen == languages.end())
        chosen = std::ranges::find(languages, Core::Localization()->ActiveLanguage());
    Choose((*chosen)->Name());
    // At least 1, so that a single language does not divide by 0. With five languages, the third
    // gives 1 - 2/4 = 0.5.
    const auto last = static_cast<float>(std::max<std::size_t>(languages.size() - 1, 1));
    firstScrollPosition = 1 - static_cast<float>(chosen - languages.begin()) / last;
}

void LanguageWindow::Choose(const std::string& languageName)
{
    if (Core::Localization()->ActiveLanguage()->Name() != languageName)
        Core::Localization()->SetActiveLanguage(languageName);
    Chosen().Set(languageName);
    RefreshView();
}

void LanguageWindow::OnWillShow()
{
    StandardWindow::OnWillShow();
    auto* scrollRect = Object().GetComponentInChildren<Engine::ScrollArea>(true);
    if (scrollRect && firstScrollPosition)
        scrollRect->SetPosition({0, *firstScrollPosition});
    // Used up by the first show; after that the list stays where the player left it.
    firstScrollPosition.reset();
    RefreshView();
}

void LanguageWindow::RefreshView()
{
    for (const Ref<LanguageButton>& button : buttons)
        button->UpdateView(Chosen().Get());
}

void DescribeLanguageWindow(Engine::Types& types)
{
    types.Add<LanguageWindow>("LanguageWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("buttonTemplate", &LanguageWindow::buttonTemplate)
        .Field("languageOrder", &LanguageWindow::languageOrder);
}
