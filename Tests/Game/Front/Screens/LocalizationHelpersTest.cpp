/*
 * Checks what text a lookup, a label or a number gives in a language. GameWorld supplies the
 * scene, and the lookups also run while the services are down, where the caller's default has to
 * serve. Once StartServices has run, SetActiveLanguage switches the language in mid-test, and
 * labels that already exist must follow without being set again.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Game/Base/Economy/KiloFormat.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Front/Screens/Localization/IgnoreLabelParameters.h"
#include "Game/Front/Screens/Localization/SetTextParameter.h"
#include "GameWorld.h"
#include "UI/Controls/Label.h"

#include <gtest/gtest.h>

using namespace Utils::Localizations;
using Halvern::UI::Label;

TEST(LocalizeString, TheDefaultStandsInWithoutServicesAndForWhatIsMissing)
{
    GameWorld world;
    Core::Deinitialize();
    world.RunFrames(3);
    EXPECT_EQ(LocalizeString::GetLocalize("sorry", "Oops"), "Oops");
    // Placeholders go by index, not by position: {1} takes "2" and {0} takes "3", so a translation
    // may reorder them.
    EXPECT_EQ(LocalizeString::GetStringFormat("sorry", "{1} of {0}", {"3", "2"}), "2 of 3");
    world.StartServices();
    Core::Localization()->SetActiveLanguage("German");
    EXPECT_EQ(LocalizeString::GetLocalize(LocalizeKeys::Sorry), "Entschuldigung");
    world.ExpectProblem("no_such_text");
    // With no default given, the key itself becomes the text, its underscores turned into spaces.
    EXPECT_EQ(LocalizeString::GetLocalizeOrReplaceKey("no_such_text"), "no such text");
    EXPECT_EQ(LocalizeString::GetStringFormat("no_such_text", "{0} left", {"3"}), "3 left");
    // One argument fills only {0}; an index beyond the arguments stays in the text as written.
    EXPECT_EQ(LocalizeString::GetStringFormat("no_such_text", "{5} left", {"3"}), "{5} left");
}

TEST(SetTextParameter, FillsBothKindsOfLabel)
{
    GameWorld world;
    world.StartServices();
    auto& plain = SceneObject::Create("Plain").AddComponent<Engine::Label>();
    SetTextParameter::SetValueTxt(&plain, 1234567, "x", "");
    EXPECT_EQ(plain.text, "x1234567");

    auto& label = SceneObject::Create("Translated").AddComponent<Label>();
    label.SetText("common.yes");
    SetTextParameter::ClearValueTxt(&label);
    EXPECT_EQ(label.Text(), "");
    // Clearing has emptied the text but not the key, so the translation returns. The number
    // arrives as a grouped parameter, and the prefix "x" is not part of it.
    SetTextParameter::SetValueTxt(&label, 1234567, "x", "");
    EXPECT_EQ(label.Text(), "Yes");
    EXPECT_EQ(label.Parameters(), std::vector<std::string>{"1,234,567"});
}

TEST(SetTextParameter, WritesNumbersAsTheLanguageDoes)
{
    GameWorld world;
    world.StartServices();
    struct Case {
        const char* language;
        const char* full;
        const char* brief;
    };
    // 12345 is 12.345 thousand and rounds to two decimals as 12.35K. Spanish leaves a number of
    // four digits ungrouped, and French groups with a narrow no-break space.
    for (const auto& [language, full, brief] :
        {Case{"German", "2.000", "12,35K"}, {"French", "2\u202f000", "12,35K"}, {"Spanish", "2000", "12,35K"},
            {"Portuguese", "2.000", "12,35K"}, {"Arabic", "2,000", "12.35K"}, {"English", "2,000", "12.35K"}}) {
        Core::Localization()->SetActiveLanguage(language);
        EXPECT_EQ(WithSeparators(2000), full) << language;
        EXPECT_EQ(KiloFormat(12345), brief) << language;
    }
}

TEST(IgnoreLabelParameters, TakesThemAwayForItsLanguagesOnly)
{
    GameWorld world;
    SceneObject& object = SceneObject::Create("Text");
    auto& label = object.AddComponent<Label>();
    label.SetText("common.yes", "7");
    object.AddComponent<IgnoreLabelParameters>().ignoreLanguages = {"Arabic"};
    world.StartServices();
    Core::Localization()->SetActiveLanguage("Arabic");
    EXPECT_TRUE(label.Parameters().empty());
    // The parameter is withheld, not deleted: a language outside the list brings "7" back.
    Core::Localization()->SetActiveLanguage("Polish");
    EXPECT_EQ(label.Parameters(), std::vector<std::string>{"7"});
}
