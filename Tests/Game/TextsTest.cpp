/*
 * Checks the game's texts and templates against the data that ships with them. KeysOf turns one
 * language's part of the configuration into a sorted set of keys and places, and both tests take
 * the English set as the measure. The first compares the other languages with it, the second the
 * keys that labels in the templates ask for. A GameWorld must have started its services before
 * KeysOf is called, since it reads the configuration through Core.
 */
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIElement.h"
#include "Engine/Canvas/Controls/TextField.h"
#include "GameWorld.h"
#include "UI/Controls/Button.h"
#include "UI/Controls/Label.h"
#include "UI/Localization/LanguageTranslationsCollection.h"

#include <gtest/gtest.h>

#include <regex>
#include <set>

namespace {

using Halvern::Localization::Configuration::LanguageTranslationsCollection;

// Each key with the places for values that its text has: "reward {0}{1}".
std::set<std::string> KeysOf(const std::string& language)
{
    // The closing brace is left out of the pattern, so a place with a format such as "{0:N0}" is
    // found too and is stored as plain "{0}".
    static const std::regex place(R"(\{\d+)");
    std::set<std::string> keys;
    const auto texts = Core::Config().GetPropertyTree("localization/languageTranslationsCollection/"
        + LanguageTranslationsCollection::ConvertLanguageToConfigString(language));
    // A language without texts gives an empty set, which then differs from the English one by all
    // its keys.
    if (!texts)
        return keys;
    for (const auto& [key, property] : texts->Properties()) {
        const std::string& text = property->Value();
        EXPECT_FALSE(text.empty()) << language << " " << key;
        keys.insert(key);
        // A place used twice in a text is kept once, and the order of places does not matter, so a
        // translation may turn its sentence round.
        for (std::sregex_iterator found(text.begin(), text.end(), place), end; found != end; ++found)
            keys.insert(key + " " + found->str() + "}");
    }
    return keys;
}

} // namespace

TEST(Texts, EveryLanguageHasEveryKeyWithItsPlacesAndOnlyCharactersOfTheFonts)
{
    GameWorld world;
    world.StartServices();
    const std::set<std::string> english = KeysOf("English");
    EXPECT_FALSE(english.empty());
    EXPECT_EQ(Core::Localization()->GetAllLanguageNames().size(), 10u);
    for (const std::string& language : Core::Localization()->GetAllLanguageNames()) {
        std::vector<std::string> differences;
        // The symmetric difference needs both sides sorted, which std::set gives. It holds what is
        // missing as well as what is extra: if only one side has "{1}" for the key "reward",
        // "reward {1}" is printed.
        std::ranges::set_symmetric_difference(english, KeysOf(language), std::back_inserter(differences));
        EXPECT_EQ(differences, std::vector<std::string>()) << language;
        EXPECT_TRUE(Core::Localization()->ValidateFont(Engine::Font::Default(), language)) << language;
    }
}

TEST(Texts, TemplatesNameKnownKeysAndTheirWindowsHoldTheFrameworksControls)
{
    GameWorld world;
    world.StartServices();
    // The game's own folder alone: the one of the tests holds broken files too.
    Engine::Resources::SetFolders(
        {Engine::Resources::Locate("Scenes/Game", {".json"}).value().parent_path().parent_path()});
    const std::set<std::string> keys = KeysOf("English");
    for (const std::string& path : Engine::Resources::List("Templates", ".json")) {
        // Load is given the path without its first folder, so "Templates/A/B" is asked for as
        // "A/B".
        const auto* root = Engine::Resources::Load<SceneObject>(path.substr(path.find('/') + 1));
        ASSERT_TRUE(root) << path;
        for (const auto* label : root->GetComponentsInChildren<Halvern::Localization::LocalizedLabelController>(true)) {
            const std::string& key = label->LocalizedStringKey();
            EXPECT_TRUE(key.empty() || keys.contains(key)) << path << ": " << key;
        }
        for (const Component* part : root->GetComponentsInChildren<Component>(true)) {
            // The types are compared exactly, so a class derived from the engine's Button or Label
            // passes. A plain Label inside a TextField is let through as well.
            const bool isEngines = &part->DynamicType() == &Engine::TypeOf<Engine::Button>()
                || (&part->DynamicType() == &Engine::TypeOf<Engine::Label>()
                    && !part->Object().GetComponentInParents<Engine::TextField>(true));
            EXPECT_FALSE(isEngines && part->Object().GetComponentInParents<Halvern::UI::IWindow>(true))
                << path << ": " << part->Object().Path() << " wants Halvern.UI." << part->DynamicType().ShortName();
        }
    }
}
