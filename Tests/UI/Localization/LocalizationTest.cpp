/*
 * Runs the localization service on a small configuration written to a test folder, then checks
 * what it returns and what labels show. The tests cover the choice of the starting language,
 * lookup and formatting, right-to-left text, and the notification of followers when the language
 * changes. Labels and localized texts are then followed through changes of language, font,
 * parameters and size, and through the times before the framework starts and after it stops.
 */
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"
#include "UI/Controls/Label.h"
#include "UI/Describe.h"
#include "UI/Localization/CompositeFormat.h"
#include "UI/Localization/LanguageTranslationsCollection.h"
#include "UI/Localization/LocalizedTextMesh.h"
#include "UI/Localization/LocalizedTextSetter.h"

#include <gtest/gtest.h>

using namespace Halvern::Localization;
using Halvern::UI::Label;

namespace {

// The framework with a few languages; it starts when it is first asked for.
struct Languages {
    // The settings go in front of further keys of the localization object, so unless empty they
    // must end with a comma; facade is a whole JSON object.
    explicit Languages(const std::string& settings = "", const std::string& facade = "{}")
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeUI(Engine::Types::Registry());
        TestFolders::Write(folders.content / "Core/config.json",
            R"({"servicesFacade": )" + facade + R"(, "localization": {)" + settings + R"(
            "languages": [{"name": "German"}, {"name": "English_US"}, {"name": "Turkish"}, {"name": "Arabic"},
                {"name": "ChineseTraditional"}, {"name": "Polish", "isSupported": false}],
            "fontsConfiguration": [{"fontName": "Noto Sans Hebrew", "unsupportedLanguages": ["Turkish"]}],
            "languageTranslationsCollection": {
                "german": {"hi": "Hallo", "sum": "{0} von {1}"}, "turkish": {"hi": "iyi"},
                "arabic": {"hi": "نعم\nOK"}, "english_us": {"hi": "{0} ☃"}}}})");
    }
    static ILocalizationService& Service() { return *Core::Localization(); }
    static Label& AddLabel() { return SceneObject::Create("Label").AddComponent<Label>(); }

    TestWorld world;
    TestFolders folders;
};

// Keeps tests independent of the system's language, which an earlier test may have changed through
// LC_ALL.
constexpr const char* German = R"("forceDefaultLanguage": true, "defaultLanguage": "German",)";

} // namespace

TEST(Localization, StartsInTheSystemsLanguageOrFallsBack)
{
    struct Case {
        const char* system;
        const char* settings;
        const char* expected;
        const char* problem;
    };
    // With no match the configured default is used, whatever its case; a language listed as
    // unsupported counts as no match. With no default either, English_US is the result.
    for (const auto& [system, settings, expected, problem] :
        {Case{"de_AT.UTF-8", "", "German", nullptr}, {"zh_TW", "", "ChineseTraditional", nullptr},
            {"tr_TR", German, "German", nullptr}, {"xx_YY", R"("defaultLanguage": "TURKISH",)", "Turkish", nullptr},
            {"pl_PL", R"("defaultLanguage": "Arabic",)", "Arabic", "`Polish` is in config, but is unsupported"},
            {"fr_FR", "", "English_US", "There's no language with identifier"}}) {
        Languages run(settings);
        // Has to precede the first Service() call, which starts the framework and picks the
        // language. It changes the environment of the whole process, not just of this case.
        setenv("LC_ALL", system, 1);
        if (problem)
            run.world.ExpectProblem(problem);
        EXPECT_EQ(run.Service().ActiveLanguage()->Name(), expected) << system;
    }
}

TEST(Localization, AMissingTextReadsAsItsKeyAndAPatchShowsAtOnce)
{
    Languages run(German);
    EXPECT_EQ(run.Service().GetString(""), "");
    EXPECT_EQ(run.Service().GetString("hi", "turkish"), "iyi");
    EXPECT_EQ(run.Service().GetStringFormat("sum", {"1", "2"}), "1 von 2");
    EXPECT_EQ(run.Service().GetString("new"), "new");
    EXPECT_TRUE(run.world.HasLogged("Key 'new' not found in localization data for 'German'"));

    Halvern::ConfigTools::ApplyPatch(
        R"({"localization": {"languageTranslationsCollection": {"german": {"new": "Neu"}}}})", false);
    EXPECT_EQ(run.Service().GetString("new"), "Neu");
}

TEST(Localization, PlacesAreFilledAndBrokenOnesRefused)
{
    // {1} puts in the text "{0}", which isn't filled again; doubled braces become single ones; the
    // huge width and the N2 format are accepted but add nothing to a string.
    EXPECT_EQ(CompositeFormat("{1}{{{0}}} {0,999999999:N2}", {"a", "{0}"}), "{0}{a} a");
    // With two arguments the highest index is 1, so {2} is refused; the last number is too big for
    // an integer.
    for (const char* broken : {"{", "}", "{}", "{2}", "{-1}", "{x}", "{0", "{99999999999999999999}"})
        EXPECT_THROW(CompositeFormat(broken, {"a", "b"}), FormatException) << broken;
}

TEST(Localization, DisplayOrderTurnsAndJoinsArabic)
{
    Languages run(German);
    EXPECT_EQ(run.Service().ApplyBiDi("abc"), "abc");
    // The letters in the order they are drawn from the left: final meem, medial ain, initial noon,
    // then a right-to-left mark. Plain Latin text stays as it was.
    EXPECT_EQ(run.Service().ApplyBiDi("نعم"), "\uFEE2\uFECC\uFEE7\u200F");
}

TEST(Localization, TranslationsAreWrittenAsTheConfigurationHoldsThem)
{
    Configuration::LanguageTranslationsCollection all;
    all.languageTranslations = {{"German", {{"hi", "Hallo"}, {"", "lost"}}}, {"", {{"hi", "lost"}}}};
    // Language names are written in lower case, and entries with an empty key or language are
    // dropped.
    EXPECT_EQ(Halvern::Json::GetJsonFromPropertyTree(*all.Serialize()), R"({"german":{"hi":"Hallo"}})");
}

TEST(Localization, AnObserverThatThrowsOrEndsAnotherStopsNobody)
{
    Languages run(German);
    struct Thrower : LanguageFollower {
        Thrower() { RegisterToLanguageChanges(); }
        void FollowLanguage() override
        {
            // Destroys a registered follower in the middle of the notifications, before its turn.
            // It therefore can't throw as well, and a single problem is reported at the end.
            other.reset();
            throw std::runtime_error("No words");
        }
        std::unique_ptr<Thrower> other;
    } first;
    first.other = std::make_unique<Thrower>();
    Label& label = run.AddLabel();
    label.SetText("hi");
    int changes = 0;
    const Subscription counting = run.Service().LanguageChanged().Subscribe([&](const ILanguage&) { changes++; });
    run.Service().SetActiveLanguage(SystemLanguage{"tr-TR"});
    run.Service().SetActiveLanguage("Turkish");
    EXPECT_EQ(label.Text(), "iyi");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(run.world.TakeProblems().size(), 1u);
}

TEST(Label, FollowsTheLanguageWithItsCaseDirectionAndFont)
{
    Languages run(German);
    Label& label = run.AddLabel();
    label.SetFont(Engine::Resources::Load<Engine::Font>("Fonts/NotoSansHebrew"));
    label.SetText("hi");
    label.SetCaseFormat(Halvern::Utility::TextCaseFormat::UpperCase);
    EXPECT_EQ(label.Text(), "HALLO");
    EXPECT_FALSE(label.UsingReplacementFont());
    run.Service().SetActiveLanguage("Turkish");
    // Turkish casing turns i into a dotted capital. The font is replaced because the configuration
    // lists Turkish as unsupported for it.
    EXPECT_EQ(label.Text(), "İYİ");
    EXPECT_TRUE(label.UsingReplacementFont());

    label.Object().SetActive(false);
    run.Service().SetActiveLanguage("Arabic");
    // The language changed while the label was inactive, so it must catch up when it is switched
    // on.
    label.Object().SetActive(true);
    EXPECT_EQ(label.Text(), "نعم\n\u200FOK");
    EXPECT_FALSE(label.UsingReplacementFont());

    EXPECT_FALSE(run.Service().ValidateFont(Engine::Font::Default(), "English_US"));
    EXPECT_TRUE(run.world.HasLogged("Unsupported character '☃' (9731)"));
}

TEST(Label, AsksNothingOfAServiceThatHasStopped)
{
    Languages run(German);
    Label& label = run.AddLabel();
    label.SetCaseFormat(Halvern::Utility::TextCaseFormat::UpperCase);
    run.Service().SetActiveLanguage("Turkish");
    const Subscription stopped = run.Service().Deinitialized().Subscribe([&] { label.SetText("hi"); });
    Core::Deinitialize();
    run.world.RunFrames(1);
    // The key stands in for the text, and its capital is the plain I: Turkish casing would have
    // made "Hİ".
    EXPECT_EQ(label.Text(), "HI");
}

TEST(Label, KeepsItsParametersAndShowsABrokenTextAsItIs)
{
    Languages run(German);
    Label& label = run.AddLabel();
    label.SetText("sum", "1");
    EXPECT_EQ(label.Text(), "{0} von {1}");
    EXPECT_TRUE(run.world.HasLogged("Incorrect parameters count (1) in label using translated string key \"sum\""));
    // Sets the third parameter ahead of the second; SetParameters then fills the first two and
    // leaves this one in place for the {2} below.
    label.SetParameter(2, "x");
    label.SetParameters("3", "4");
    EXPECT_EQ(label.Text(), "3 von 4");
    label.SetTextDirectly("hi{2}");
    label.SetLocalizedStringKey("hi");
    // Text set directly outranks the key, which would have read "Hallo"; its {2} is still filled.
    EXPECT_EQ(label.Text(), "hix");
    label.SetContent(3.5f);
    EXPECT_EQ(label.FloatContent(), 3.5f);
    EXPECT_EQ(label.IntContent(), 0);
    label.SetContent("1,234.5");
    EXPECT_EQ(label.FloatContent(), 1234.5f);
}

TEST(Label, ShrinksAndWrapsIntoItsBox)
{
    struct Case {
        const char* text;
        const char* wrapping;
        bool keepsSize;
        int lines;
    };
    Languages run(German);
    // Without wrapping, a long text shrinks to one line. With it the size stays until the
    // permitted lines run out, and a single long word shrinks because it has no space to break at.
    for (const auto& [text, wrapping, keepsSize, lines] :
        {Case{"Kurz", "", true, 1}, {"eins zwei drei vier fünf sechs sieben acht", "", false, 1},
            {"eins zwei drei vier fünf sechs sieben acht", R"("wrapMode": "Allowed",)", true, 3},
            {"eins zwei drei vier fünf sechs sieben acht", R"("wrapMode": "Allowed", "maxWrapLines": 2,)", false, 2},
            {"Geschwindigkeitsbegrenzung", R"("wrapMode": "Allowed",)", false, 1}}) {
        const std::string name = std::to_string(std::hash<std::string>()(std::string(text) + wrapping));
        TestFolders::Write(run.folders.content / "Templates" / (name + ".json"),
            fmt::format(R"({{"name": "A", "rect": [320, 170], "components": [
                {{"type": "Halvern.UI.Label", {} "fontSize": 40, "text": "{}"}}]}})",
                wrapping, text));
        const auto& label = *run.world.Spawn(name).GetComponent<Label>();
        EXPECT_EQ(label.ShownFontSize() == 40, keepsSize) << text << wrapping;
        const Rect first = label.CaretAt(0);
        const Rect last = label.CaretAt(label.Text().size());
        // Counts lines by how far the caret falls from the first to the last character, in caret
        // heights.
        EXPECT_NEAR((first.y - last.y) / first.height + 1, lines, 0.01) << text << wrapping;
        EXPECT_LE(last.x, 160.01f);
    }
}

TEST(LocalizedText, ThoseThatWokeBeforeTheFrameworkShowOnceItIsUp)
{
    // Nothing starts the framework by itself here, which leaves the components awake without it
    // until Core::Initialize.
    Languages run(German, R"({"initializeCoreAutomatically": false})");
    auto& sign = SceneObject::Create("Sign");
    auto& shown = sign.AddComponent<Engine::WorldLabel>();
    auto& mesh = sign.AddComponent<LocalizedTextMesh>();
    mesh.SetText("hi");
    mesh.SetMaxWidth(2);
    mesh.SetMaxHeight(0.5f);
    auto& setter = sign.AddComponent<LocalizedTextSetter>();
    setter.localizedStringKey = "hi";
    std::string heard;
    const Subscription hearing = setter.textChanged.Subscribe([&](const std::string& text) { heard += text + " "; });
    run.world.RunFrames(2);
    EXPECT_EQ(shown.text + heard, "");

    Core::Initialize();
    run.world.RunFrames(5);
    EXPECT_EQ(shown.text, "Hallo");
    // Sizes set on the mesh reach the label times 100: 2 becomes 200 and 0.5 becomes 50.
    EXPECT_FLOAT_EQ(shown.width, 200);
    EXPECT_FLOAT_EQ(shown.height, 50);
    run.Service().SetActiveLanguage("Turkish");
    EXPECT_EQ(heard, "Hallo iyi ");
}

TEST(LocalizedText, ABatchOfChangesIsResolvedOnce)
{
    Languages run(German);
    LocalizedText text("sum");
    int updates = 0;
    const Subscription counting = text.ValueUpdated.Subscribe([&] { updates++; });
    // Holds back updates until EndBatchEdit, so two parameter changes are told once. The raw "hi"
    // stays as it is, while the localized one is looked up and becomes "Hallo".
    text.BeginBatchEdit();
    text.SetRawStringParameter(0, "hi");
    text.SetLocalizedStringParameter(1, "hi");
    text.EndBatchEdit();
    EXPECT_EQ(text.ToString(), "hi von Hallo");
    EXPECT_EQ(updates, 1);
    text.SetRawString("{2}");
    EXPECT_EQ(text.Value(), "{2}");
    EXPECT_TRUE(run.world.HasLogged("Incorrect parameters count (2) in LocalizedText"));
}
