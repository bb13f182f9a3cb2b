/*
 * Opens the windows of each title in every language and on several screen shapes, looking for
 * labels that shrink too far or leave the screen. Complaints are gathered per label and reported
 * at the end, so one run shows all the labels in trouble and not just the first. Mission texts are
 * filled in during play and would be missed that way, so a second test puts them one after another
 * into the labels that display them.
 */
#include "Core/Configuration/Config.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Render/Screenshot.h"
#include "ScreenWorld.h"
#include "UI/Controls/Label.h"
#include "UI/Localization/LanguageTranslationsCollection.h"
#include "UI/Windows/Window.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <optional>
#include <ranges>

using Halvern::UI::Label;

namespace {

// Labels shrink until they fit, so one that is too long shows by its size. The canvas is 1080 high.
constexpr float SmallestReadable = 16;
// Wide, narrow, upright and square. The size used most recently stays set, so the pictures are
// taken at 1280 by 720, and so is the opening of the next window.
constexpr std::pair<int, int> Screens[] = {{1600, 720}, {960, 720}, {800, 1280}, {720, 720}, {1280, 720}};

// The first complaint about each label.
using Complaints = std::map<std::string, std::string>;

// Tests two opposite corners of the label's box, each moved in by one unit so that a label lying
// exactly on the edge still passes.
bool IsOnScreen(const Label& label)
{
    const Engine::Rect box = label.Object().GetComponent<LayoutRect>()->Rectangle();
    const Engine::Rect screen = Engine::Display::Screen().safeArea;
    const auto holds = [&](float x, float y) {
        const Vector3 point = label.Object().ToWorld({x, y, 0});
        return screen.Contains({point.x, point.y});
    };
    return holds(box.x + 1, box.y + 1) && holds(box.x + box.width - 1, box.y + box.height - 1);
}

// Only the first complaint about a label is kept, because emplace does not replace an entry that
// is already there.
void CheckSize(const Label& label, const std::string& occasion, Complaints& complaints)
{
    if (!label.Text().empty() && label.ShownFontSize() < SmallestReadable)
        complaints.emplace(label.Object().Path(), occasion + ": \"" + label.Text() + "\" is too long for its box");
}

// For a moment, with everything above it. Not what waits for a layout to give it its width.
void CheckHidden(const Label& label, const std::string& occasion, Complaints& complaints)
{
    std::vector<SceneObject*> hidden;
    // Climbs from the label to the first ancestor that is active in the tree. There has to be one,
    // and the visible window provides it.
    for (SceneObject* object = &label.Object(); !object->IsActiveInTree(); object = object->Parent()) {
        const auto* rect = object->GetComponent<LayoutRect>();
        const auto* layout = object->Parent()->GetComponent<Engine::LayoutGroup>();
        // These get their size from their content or from a layout that has not run while they are
        // hidden. Their box means nothing yet, so measuring it would give false complaints.
        if (!rect || rect->fitsWidth || rect->fitsHeight
            || (layout && (layout->sharesWidth || layout->direction == Engine::LayoutDirection::Grid)))
            return;
        // Only objects that are themselves switched off are noted. Those hidden merely by a parent
        // must not be switched off afterwards.
        if (!object->IsActive())
            hidden.push_back(object);
    }
    for (SceneObject* object : hidden)
        object->SetActive(true);
    CheckSize(label, occasion, complaints);
    // Undone from the top down, so the whole branch disappears with the first step.
    for (SceneObject* object : hidden | std::views::reverse)
        object->SetActive(false);
}

void CheckTexts(const SceneObject& window, const std::string& occasion, Complaints& complaints)
{
    const std::vector<Label*> labels = window.GetComponentsInChildren<Label>(true);
    // Switching objects on and off may destroy labels further down the list. The Refs turn false
    // then, and the loop passes over them.
    for (const Ref<Label>& label : std::vector<Ref<Label>>(labels.begin(), labels.end())) {
        if (label && label->IsActiveAndEnabled()) {
            CheckSize(*label, occasion, complaints);
            // Inside a clip mask, as in a scrolling list, reaching beyond the screen is normal.
            if (!label->Object().GetComponentInParents<Engine::ClipMask>() && !IsOnScreen(*label))
                complaints.emplace(label->Object().Path(), occasion + ": it reaches beyond the screen");
        } else if (label && !label->LocalizedStringKey().empty() && label->Parameters().empty()
            && Core::Localization()->GetString(label->LocalizedStringKey()).find('{') == std::string::npos) {
            // Only fixed texts are checked while hidden. One with parameters or a { in it gets its
            // real words later, so its present length proves nothing.
            CheckHidden(*label, occasion, complaints);
        }
    }
}

class EveryWindow : public testing::TestWithParam<const char*> { };

} // namespace

// A missing key is a logged warning, and fails it too. With SAVE_WINDOWS=folder it leaves pictures to look at.
TEST_P(EveryWindow, ShowsItsTextsInEveryLanguageOnEveryScreen)
{
    const char* folder = std::getenv("SAVE_WINDOWS");
    // Declared before the world, so that the world starts with an application that draws and is
    // destroyed before it.
    std::optional<Engine::Application> application;
    if (folder)
        application.emplace(Engine::ApplicationOptions{.isHeadless = true, .drawsHeadless = true});
    ScreenWorld world(GetParam());
    world.Start();
    Complaints complaints;
    int opened = 0;
    for (Halvern::UI::Window* window : Core::UI()->GetWindows<Halvern::UI::Window>()) {
        if (window->SourceScene().empty())
            continue; // The framework's own.
        opened++;
        // Windows that were open from the start stay open; the others are closed again so that
        // they do not lie over the next one.
        const bool wasShown = window->IsVisible();
        for (const std::string& language : Core::Localization()->GetAllLanguageNames()) {
            // The language changes before the window is shown, so the first one already applies
            // while it opens. For the later ones the open window has to follow the change.
            Core::Localization()->SetActiveLanguage(language);
            if (!window->IsVisible())
                window->Show();
            world.Settle();
            ASSERT_TRUE(window->IsVisible()) << window->Key();
            for (const auto& [width, height] : Screens) {
                world.SetScreen(width, height);
                // The layout needs frames to adapt to the new size before the labels are measured.
                world.RunFrames(2);
                CheckTexts(window->Object(), Format("{0}, {1} wide", language, width), complaints);
            }
            if (folder && (language == "English" || language == "Arabic"))
                Engine::SavePicture(Format(
                    "{0}/{1} {2} {3}.png", std::string(folder), std::string(GetParam()), language, window->Key()));
        }
        if (!wasShown)
            window->Hide();
        world.Settle();
    }
    // Without this the test would pass if no window were found at all.
    EXPECT_GE(opened, 4);
    for (const auto& [label, complaint] : complaints)
        ADD_FAILURE() << label << " in " << complaint;
}

// The title becomes the end of the test's name, so that a single title can be run by filter.
INSTANTIATE_TEST_SUITE_P(, EveryWindow, testing::Values("Brevantor", "Farrowind", "Glenmorvy"),
    [](const auto& title) { return title.param; });

// A window that is merely shown holds no mission's text.
TEST(MissionTexts, FitWhereverTheyAreShown)
{
    struct Place {
        const char* title;
        const char* window;
        const char* label;
        const char* partOfKeys;
    };
    // The last field picks the keys by a part of their name, which may stand anywhere in it:
    // _fail_ lies in the middle, .title names the kind of text.
    for (const Place& place : {Place{"Brevantor", "Missions Window", "MissionsWindow/FirstEntry/Name", ".title"},
             {"Brevantor", "Missions Window", "MissionsWindow/FirstEntry/Detail", ".text"},
             {"Brevantor", "Results Window", "ResultsWindow/Summary", ".done"},
             {"Brevantor", "Results Window", "ResultsWindow/Summary", "_fail_"},
             {"Brevantor", "Results Window", "ResultsWindow/Summary", ".failed"},
             {"Farrowind", "Mission Window", "MissionWindow/Description", ".text"}}) {
        ScreenWorld world(place.title);
        world.Start();
        ShowWindow(place.window);
        world.Settle();
        Label& label = *world.Find(place.label).GetComponent<Label>();
        // The label may sit in a part that is hidden until a mission fills it.
        label.Object().Parent()->SetActive(true);
        using Halvern::Localization::Configuration::LanguageTranslationsCollection;
        // The keys come from the English collection for every language, so a text that was never
        // translated is tried as well.
        const auto english = Core::Config().GetPropertyTree("localization/languageTranslationsCollection/"
            + LanguageTranslationsCollection::ConvertLanguageToConfigString("English"));
        int shown = 0;
        for (const std::string& language : Core::Localization()->GetAllLanguageNames()) {
            Core::Localization()->SetActiveLanguage(language);
            for (const auto& [key, text] : english->Properties()) {
                if (!key.starts_with("mission") || key.find(place.partOfKeys) == std::string::npos)
                    continue;
                label.SetText(key);
                EXPECT_GE(label.ShownFontSize(), SmallestReadable) << place.label << ", " << language << ": " << key;
                shown++;
            }
        }
        // Guards against a renamed key: if no key matched, no label would have been checked and
        // the test would pass.
        EXPECT_GT(shown, 0) << place.label;
    }
}
