/*
 * Tests how the console's output panel gathers, filters, colours, records and replays log lines,
 * together with the bounded list and the handler that turns a message into a label. Most tests
 * make a ConsoleWorld, open the console, write with Engine::PlainLog and compare what Shown
 * returns. Controls are looked up by their text, so a page has to be opened before its toggles,
 * fields and buttons can be used. Recordings go through real files in the world's persistent
 * folder, from which the panel reads them back.
 */
#include "ConsoleWorld.h"
#include "Core/Logging/Log.h"
#include "TestSupport/FullDisk.h"
#include "TesterGUI/Console/ConsoleLineHandler.h"

#include <algorithm>
#include <filesystem>

using namespace Halvern::TesterGUI;
using Halvern::Log;

namespace {

// Copies the texts out, so a result can still be compared after later log calls or filters have
// changed the panel's list.
std::vector<std::string> Shown(OutputPanel& panel)
{
    std::vector<std::string> texts;
    for (const auto& message : panel.GetList().List())
        texts.push_back(message->message);
    return texts;
}

// Binds the message as the sole entry of a fresh list. The handler is made anew for each call, so
// a change to the configuration between two calls takes effect in the second.
std::string LineOf(ConsoleMessage message, const ConsoleLineHandlerConfiguration& config)
{
    MessageList list;
    list.Add(std::make_shared<ConsoleMessage>(std::move(message)));
    ConsoleLineHandler handler(config);
    handler.SetBuffer(list);
    Label line("");
    handler.BindItem(line, 0);
    return line.text;
}

constexpr const char* WithFiles = R"({"enabledStatusConfiguration":{"foldoutStatus":[
    {"foldoutName":"ConsoleLogReplayFoldout","enabled":true}]}})";

} // namespace

TEST(LimitedList, DropsTheOldestInChunks)
{
    // Limit 10 and chunk 3 let the list grow to 13. The 14th entry drops 1, 2 and 3 at once, which
    // leaves 11 entries beginning with 4.
    LimitedList<int> list(10, 3);
    for (int i = 1; i <= 13; i++)
        list.Add(i);
    EXPECT_EQ(list.Count(), 13u);
    list.Add(14);
    EXPECT_EQ(list.Count(), 11u);
    EXPECT_EQ(list.List().front(), 4);
    // A chunk of 0 must neither stop the trimming nor empty the list: it settles at 11, as a chunk
    // of 1 would.
    LimitedList<int> withoutChunk(10, 0);
    for (int i = 1; i <= 20; i++)
        withoutChunk.Add(i);
    EXPECT_EQ(withoutChunk.Count(), 11u);
}

TEST(ConsoleLineHandler, CutsLongMessages)
{
    ConsoleConfiguration settings;
    settings.maxMessageLen = 5;
    ConsoleLineHandlerConfiguration config{settings};
    const auto line = [&](const char* text) { return LineOf({text, "", LogType::Log}, config); };
    // The limit counts characters, not bytes: "straß" has five characters but six bytes in UTF-8
    // and stays whole.
    EXPECT_EQ(line("straß"), "straß");
    EXPECT_EQ(line("straße"), "straß (log trimmed)");
    // A negative length switches the limit off.
    config.maxMessageLen = -1;
    EXPECT_EQ(line("a long message"), "a long message");
    config.useMessageZoom = true;
    config.zoomStart = 2;
    config.zoomLength = 4;
    // Counted from zero, characters 2 to 5 of "a long message" are "long".
    EXPECT_EQ(line("a long message"), "〖  long 〗");
    // A text that ends before zoomStart gives an empty section instead of an error.
    EXPECT_EQ(line("a"), "〖   〗");
    config.useMessageZoom = false;
    // The second text is shown for an exception, on a line of its own, but not for a warning.
    EXPECT_EQ(LineOf({"Ouch", "here", LogType::Exception}, config), "Ouch\nhere");
    EXPECT_EQ(LineOf({"Ouch", "here", LogType::Warning}, config), "Ouch");
}

TEST(OutputPanel, HearsTheLogWhileTheConsoleIsClosed)
{
    ConsoleWorld world;
    Engine::PlainLog::Info("The mill turns.");
    const OutputPanel& panel = world.Service().Console();
    EXPECT_EQ(panel.AllMessages().List().back()->message, "The mill turns.");
    world.Open();
    const auto number = panel.AllMessages().List().back()->sequenceNumber;
    // Sequence numbers start at 1 and have no gaps, so the newest one equals the count as long as
    // nothing has been dropped.
    EXPECT_EQ(static_cast<std::size_t>(number), panel.AllMessages().Count());
}

TEST(OutputPanel, HearsTheLogFromItsFirstOpeningWhenItWasDisabled)
{
    ConsoleWorld world(R"({"generalConfiguration":{"disableTesterGUI":true}})");
    world.Open();
    Engine::PlainLog::Info("The mill turns.");
    EXPECT_EQ(Shown(world.Service().Console()).back(), "The mill turns.");
}

TEST(OutputPanel, FiltersByTextAndTheRest)
{
    ConsoleWorld world(R"({"console":{"predefinedFilters":["mill","error"]}})");
    world.Open();
    world.OpenPage("Console");
    OutputPanel& panel = world.Service().Console();
    // Removes what the start and the opening have logged, so that the counts below concern these
    // texts alone.
    panel.Clear();
    for (const char* text : {"The mill turns.", "An ERROR of the sky", "Rain"})
        Engine::PlainLog::Info(text);
    EXPECT_EQ(Shown(panel).size(), 3u);

    Foldout& section = world.OpenPage("Text match");
    // Searches just the direct children of this section, so that a toggle with the same text
    // elsewhere in the console is not taken by mistake.
    const auto toggle = [&](const char* text) -> Toggle& {
        for (const auto& child : section.Children()) {
            if (auto* found = dynamic_cast<Toggle*>(child.get()); found && found->text == text)
                return *found;
        }
        throw std::runtime_error(text);
    };
    // Both presets are on from the start. Case still matters here, so "error" does not find
    // "ERROR" and the mill line alone remains.
    toggle("Enabled").SetValue(true);
    EXPECT_EQ(Shown(panel), std::vector<std::string>{"The mill turns."});
    world.Get<Toggle>("Case insensitive").SetValue(true);
    EXPECT_EQ(Shown(panel).size(), 2u);
    // A message that arrives while the filter is on is checked too, not just those already in the
    // list.
    Engine::PlainLog::Info("No Error");
    EXPECT_EQ(Shown(panel).size(), 3u);
    // Inverting keeps the lines that fit none of the presets.
    world.Get<Toggle>("Exclude (invert)").SetValue(true);
    EXPECT_EQ(Shown(panel), std::vector<std::string>{"Rain"});
    world.Get<Toggle>("Exclude (invert)").SetValue(false);
    toggle("mill").SetValue(false);
    toggle("error").SetValue(false);
    world.Get<TextField>("Custom:").SetValue("rain");
    EXPECT_EQ(Shown(panel), std::vector<std::string>{"Rain"});
    world.Get<TextField>("Custom:").SetValue("");
    // With no preset on and no text typed, the enabled filter lets all four messages through.
    EXPECT_EQ(Shown(panel).size(), 4u);

    // A typed text may pass through one of the presets.
    toggle("error").SetValue(true);
    // The preset has to stay in force while the typed text equals it, grows beyond it and is
    // removed again. The two lines with "error" therefore remain in all three rounds.
    for (const char* typed : {"error", "errors", ""}) {
        world.Get<TextField>("Custom:").SetValue(typed);
        EXPECT_EQ(Shown(panel).size(), 2u) << typed;
    }
}

TEST(OutputPanel, ColorsLinesByTheFirstPresetThatFits)
{
    ConsoleWorld world(R"({"console":{"colorFilters":[
        {"filterString":"mill","color":{"r":0,"g":0,"b":1,"a":1}},{"filterString":"the","color":{"r":1,"g":0,"b":0,"a":1}}]}})");
    world.Open();
    world.OpenPage("Console");
    // Relies on the switch being the page's first child; the cast throws if something else is put
    // before it.
    dynamic_cast<Toggle&>(*world.OpenPage("Custom colors").Children().front()).SetValue(true);
    OutputPanel& panel = world.Service().Console();
    EXPECT_TRUE(panel.lineConfig.enableColorFiltering);
    MessageList list;
    // All three are errors, so the colours can differ by text alone. "the mill" fits both presets
    // and takes blue, the colour of the first; "Rain" fits neither and gets the grey.
    for (const char* text : {"the mill", "the sky", "Rain"})
        list.Add(std::make_shared<ConsoleMessage>(text, "", LogType::Error));
    ConsoleLineHandler handler(panel.lineConfig);
    handler.SetBuffer(list);
    Label line("");
    handler.BindItem(line, 0);
    EXPECT_EQ(line.color, Engine::Color(0, 0, 1, 1));
    handler.BindItem(line, 1);
    EXPECT_EQ(line.color, Engine::Color(1, 0, 0, 1));
    handler.BindItem(line, 2);
    EXPECT_EQ(line.color, Engine::Color(0.7f, 0.7f, 0.7f, 0.7f));
}

TEST(OutputPanel, RecordsAndShowsTheRecordingAgain)
{
    ConsoleWorld world(WithFiles);
    world.Open();
    world.OpenPage("Console Log Files");
    OutputPanel& panel = world.Service().Console();
    panel.Clear();
    Engine::PlainLog::Info("Before");
    world.Press("Save current and record");
    Engine::PlainLog::Info("Meanwhile");
    EXPECT_FALSE(world.Get<Button>("Record from now on").isEnabled);
    world.Press("Stop and back to live");
    Engine::PlainLog::Info("After");

    std::filesystem::path file;
    for (const auto& entry : std::filesystem::directory_iterator(world.folders.persistent)) {
        if (entry.path().extension() == ".log")
            file = entry.path();
    }
    EXPECT_TRUE(file.filename().string().starts_with("Log "));
    panel.OpenFile(file);
    // The recording holds the line that was there before, the panel's own notice and the line
    // logged meanwhile. "After" came once it had stopped.
    EXPECT_EQ(Shown(panel), (std::vector<std::string>{"Before", "Started writing log", "Meanwhile"}));
    // While a file is shown, the live log goes on collecting out of sight; StartLiveFeed brings
    // this line up.
    Engine::PlainLog::Info("Unseen");
    EXPECT_EQ(Shown(panel).size(), 3u);
    panel.SetFilters({"een"}, false); // Concerns the live log too.
    EXPECT_TRUE(Shown(panel).empty());
    panel.StartLiveFeed();
    EXPECT_EQ(Shown(panel), std::vector<std::string>{"Unseen"});
    panel.SetFilters({}, false);
    // A file that is missing is reported in the log and leaves the panel on the live feed.
    panel.OpenFile(world.folders.persistent / "Missing.log");
    EXPECT_TRUE(world.HasLogged("File not found: "));
    EXPECT_TRUE(panel.IsLive());
}

TEST(OutputPanel, FilesAreReadFromTheirBeginningAndTheLogFromItsEnd)
{
    ConsoleWorld world;
    world.Open();
    OutputPanel& panel = world.Service().Console();
    std::string text;
    for (int i = 0; i < 100; i++) {
        Engine::PlainLog::Info("A line");
        text += "A recorded line\n";
    }
    TestFolders::Write(world.folders.persistent / "Long.log", text);
    const ListView& list = world.Get<ListView>("");
    world.RunFrames(3);
    // The index of the topmost line is above 50 of about 100, so the list has scrolled towards its
    // end.
    EXPECT_GT(list.first, 50u);
    panel.OpenFile(world.folders.persistent / "Long.log");
    Engine::PlainLog::Info("Unseen");
    world.RunFrames(3);
    EXPECT_EQ(list.first, 0u);

    // The bar at its right leads to the end.
    const auto& screen = Engine::Display::Screen();
    // Twelve pixels from the right edge. Heights count from the bottom of the screen, so moving to
    // 0 pulls the bar down.
    const Engine::Vector2 bar(static_cast<float>(screen.width) - 12, static_cast<float>(screen.height) * 0.77f);
    using enum Engine::TouchPhase;
    // Each phase gets a frame of its own, so that the press is noticed before the movement.
    for (const auto& [phase, point] : {std::pair(Began, bar), {Moved, {bar.x, 0}}, {Ended, {bar.x, 0}}}) {
        Engine::Input::SetTouch(1, phase, point);
        world.RunFrames(1);
    }
    EXPECT_GT(list.first, 50u);

    panel.StartLiveFeed();
    world.RunFrames(3);
    EXPECT_GT(list.first, 50u);
}

TEST(OutputPanel, PageTellsWhetherTheLogScrolls)
{
    ConsoleWorld world;
    world.Open();
    world.Get<Toggle>("Auto Scroll").SetValue(false);
    world.OpenPage("Console");
    EXPECT_FALSE(world.Get<Toggle>("Auto scroll").Value());
}

TEST(OutputPanel, RecordingsOfOneSecondHaveFilesOfTheirOwn)
{
    ConsoleWorld world;
    OutputPanel& panel = world.Service().Console();
    for (int i = 0; i < 3; i++) {
        // The three follow each other without a pause. If two of them got the same file name,
        // fewer than three files would be left.
        panel.StartRecordingLog(false);
        panel.StopRecordingLog();
    }
    const std::filesystem::directory_iterator files(world.folders.persistent);
    EXPECT_EQ(
        std::count_if(begin(files), end(files), [](const auto& file) { return file.path().extension() == ".log"; }), 3);
}

TEST(OutputPanel, RecordingEndsWhenItCannotBeWritten)
{
    ConsoleWorld world(WithFiles);
    world.Open();
    world.OpenPage("Console Log Files");
    const auto& start = world.Get<Button>("Record from now on");
    const auto& stop = world.Get<Button>("Stop and back to live");
    world.Press("Record from now on");
    EXPECT_TRUE(stop.isEnabled);
    {
        // The disk is full until the end of this block; the recording started after it has to work
        // again.
        const FullDisk disk;
        Engine::PlainLog::Info("No room for this");
        EXPECT_TRUE(world.HasLogged("its file cannot be written"));
        EXPECT_TRUE(start.isEnabled);
        EXPECT_FALSE(stop.isEnabled);
        // Empties the collected log, so that the checks below speak of the second attempt and not
        // of the first.
        world.TakeLog();
        world.Press("Save current and record");
        EXPECT_TRUE(world.HasLogged("its file cannot be written"));
        EXPECT_FALSE(world.HasLogged("Started writing log"));
    }
    world.Press("Record from now on");
    EXPECT_FALSE(start.isEnabled);
}

TEST(OutputPanel, QuittingClosesTheRecording)
{
    ConsoleWorld world(WithFiles);
    world.Service().Console().StartRecordingLog(false);
    world.RunFrames(2);
    Engine::World::Current().Quit();
    EXPECT_FALSE(world.Service().Console().IsRecording());
}
