/*
 * Runs the game in a temporary folder with the scripted player and throws as soon as something
 * goes wrong. Each frame passes through RunFrame: the world advances, KeepBooks compares money,
 * wins and results with how they stood after the last frame, Check looks for faults, and
 * LeaveTraces writes pictures and saves. A Session holds what ends with one start of the program,
 * while Playthrough holds the folder and the totals that outlive it. Whoever replaces a session
 * must therefore carry the books across, as Restart and Kill do.
 */
#include "Career/Playthrough.h"

#include "Career/Me.h"
#include "Core/Application/Application.h"
#include "Engine/Application/Application.h"
#include "Engine/Display/Display.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "GameWorld.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <optional>
#include <stdexcept>

namespace Files = std::filesystem;

namespace {

constexpr double SecondsBetweenPictures = 10;
// Parts of messages that Check drops from the log; a match anywhere in the message is enough.
constexpr const char* AfterRestartOfServices[] = {
    "Unload the scene before deinitializing Core.", "Couldn't match banner on unload event!"};

std::optional<Files::path> FolderNamedBy(const char* variable)
{
    // A variable that is set but empty counts as not set.
    const char* name = std::getenv(variable);
    return name && *name ? std::optional<Files::path>(name) : std::nullopt;
}

void CopyFolder(const Files::path& from, const Files::path& to)
{
    Files::create_directories(to);
    Files::copy(from, to, Files::copy_options::recursive | Files::copy_options::overwrite_existing);
}

std::unique_ptr<Engine::Application> OpenWindowForPictures()
{
    if (!FolderNamedBy("CAREER_PICTURES"))
        return nullptr;
    return std::make_unique<Engine::Application>(Engine::ApplicationOptions{.isHeadless = true, .drawsHeadless = true});
}

} // namespace

// From one start of the program to its end.
class Playthrough::Session {
public:
    Session(const std::string& title, const Files::path& folder, unsigned seed, int character,
        const std::string& remoteValues)
    {
        const Files::path content = CONTENT_FOLDER;
        // The folders, the preferences, the seed and the title must all be in place before Launch.
        // Because the preferences lie in the given folder, a later session on it goes on with the
        // same game.
        Halvern::Vantor::Application::SetValues(
            {content, folder, world.folders.cache, content / "StreamingAssets", true});
        Preferences::Open(folder / "Preferences.db");
        if (!remoteValues.empty())
            TestFolders::Write(world.folders.content / "Core/RemoteValues.json", remoteValues);
        Random::SetSeed(seed);
        if (!MultiProjectTypeConfig::ChooseTitle(title))
            throw std::runtime_error("There is no title " + title);
        world.Launch(MultiProjectTypeConfig::GameScene());
        // Made only now, which is why he is optional: his constructor subscribes to an event of
        // the game.
        player.emplace(character);
    }

    // The order of these members matters. They are built from the top and destroyed from the
    // bottom, so the application outlives the world, and the subscription ends before the list
    // that it fills.
    std::unique_ptr<Engine::Application> application = OpenWindowForPictures();
    GameWorld world;
    std::optional<ScriptedPlayer> player;
    std::vector<std::string> purchases; // Vehicles, since the last frame.
    Subscription shopping = VehicleCatalogue::OnVehicleBoughtEvent().Subscribe(
        [this](const std::string& name) { purchases.push_back(name); });

    // As they stood after the last frame.
    int money = 0;
    bool wereResultsPending = false;
};

Playthrough::Playthrough(std::string title, unsigned seed, std::string remoteValues)
    : title(std::move(title))
    , seed(seed)
    , remoteValues(std::move(remoteValues))
{
    // mkdtemp writes over the six X in place, so name holds the real path afterwards.
    std::string name = Files::temp_directory_path() / "career-XXXXXX";
    if (!mkdtemp(name.data()))
        throw std::runtime_error("There is no room for temporary files.");
    folder = name;
    // Has to happen before Start, which opens the preferences in this folder.
    if (const auto save = FolderNamedBy("CAREER_FROM"))
        CopyFolder(*save, folder);
    Start();
    // Wins from an earlier game are filled in with the id -1, because KeepBooks takes a completed
    // count above wins.size() for a new win. Counting them as saved keeps LeaveTraces from copying
    // them again.
    wins.resize(static_cast<std::size_t>(MissionController::MissionsCompletedAmount()), {.id = -1});
    winsSaved = wins.size();
}

Playthrough::~Playthrough()
{
    // The session goes first, as its preferences lie in the folder.
    session.reset();
    Files::remove_all(folder);
}

bool Playthrough::IsStoryOver()
{
    // False while there is no controller, and also while the last results still wait to be
    // collected.
    return MissionController::Ins && !MissionController::IsNextLevel()
        && MissionController::Ins->AllNormalMissionsCompleted() && !MissionOutcome::Current().IsPending();
}

void Playthrough::Restart()
{
    World::Current().Quit();
    // Books what quitting may have changed while the old session still exists. The new one must
    // then load exactly this balance.
    KeepBooks();
    const int money = session->money;
    session.reset();
    Start();
    if (session->money != money)
        throw std::runtime_error(fmt::format("He had {} before the start. {}", money, Situation()));
}

void Playthrough::Kill()
{
    Preferences::Flush();
    // The copy is taken before the session ends and put back afterwards, so whatever its
    // destruction writes does not reach the next start.
    const Files::path kept = folder.string() + "-kept";
    CopyFolder(folder, kept);
    const MissionOutcome& outcome = MissionOutcome::Current();
    // Remembers that a win was on show with its pay still open, so that KeepBooks can credit the
    // next income to it.
    isPageUnpaid = outcome.IsTold() && outcome.IsWon();
    const int money = session->money;
    session.reset(); // Whatever it still stores is lost.
    Files::remove_all(folder);
    Files::rename(kept, folder);
    Start();
    // Start has just set this to the loaded balance. The old amount goes back, so that a
    // difference shows up as income in the next KeepBooks.
    session->money = money; // What has come since is income.
}

void Playthrough::Start()
{
    // Each start gets its own random sequence but the same character: seed 7 gives 7, 1007, 2007
    // and always character 1.
    session = std::make_unique<Session>(title, folder, seed + 1000 * starts++, seed % 3, remoteValues);
    session->money = Wallet::MoneyAmount();
    lastWinOrStart = seconds;
}

void Playthrough::PlayByThumbs(int width, int height)
{
    const Engine::Rect safe{0, 0, static_cast<float>(width), static_cast<float>(height)};
    Engine::Display::SimulateScreen(Engine::ScreenInfo{width, height, safe});
    session->player->UseThumbs();
}

void Playthrough::Step()
{
    // Handed over each frame, so a change takes effect at once and reaches the new player after a
    // restart.
    session->player->destination = destination;
    session->player->Act();
    RunFrame();
}

void Playthrough::PassFrame()
{
    session->player->LetGo();
    RunFrame();
}

void Playthrough::RestartServices()
{
    Core::Deinitialize();
    Core::Initialize();
}

void Playthrough::RunFrame()
{
    const double before = Clock::RealTime();
    const auto begun = std::chrono::steady_clock::now();
    session->world.RunFrames(1);
    // Measured by the machine's own clock, whereas seconds below adds up the game's clock.
    lastFrameCost = std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
    seconds += Clock::RealTime() - before;
    // Books come before the check, since a win in this frame resets the time from which an overdue
    // win is reckoned.
    KeepBooks();
    Check();
    LeaveTraces();
}

void Playthrough::PlayUntil(const std::function<bool()>& isDone)
{
    while (!isDone())
        Step();
}

void Playthrough::WinMissions(int count)
{
    // Fixed at the call: with 5 wins, a count of 2 waits for the seventh and for its results to be
    // dealt with.
    const auto wanted = std::ssize(wins) + count;
    PlayUntil([&] { return std::ssize(wins) >= wanted && !MissionOutcome::Current().IsPending(); });
}

void Playthrough::KeepBooks()
{
    const bool hasWon = MissionController::MissionsCompletedAmount() > std::ssize(wins);
    // Uses the missionId of an earlier frame, the last one seen live. It must stay above the
    // update below, which may already name the next mission.
    if (hasWon)
        wins.push_back({.id = missionId, .seconds = seconds - std::exchange(lastWinOrStart, seconds)});
    if (const auto& missions = MissionController::Ins) {
        if (missions->IsMissionInitialized())
            missionId = missions->GetCurrentMissionDetails()->id;
        const bool isUntold = MissionOutcome::IsWinUntold();
        // A win that was untold in this world and no longer is must show up as a completed mission
        // in the same call. The flags live outside the session, so this holds across restarts too.
        if (std::exchange(untoldWins[missions->WorldOfMissions()], isUntold) && !isUntold && !hasWon)
            throw std::runtime_error("A win was lost. " + Situation());
    }

    // A repeated purchase keeps its first entry, since emplace does not overwrite.
    for (const std::string& vehicle : std::exchange(session->purchases, {}))
        bought.emplace(vehicle, std::ssize(wins));
    // The change since the last call, below zero when he has spent: from 500 to 650 it is 150.
    const int income = Wallet::MoneyAmount() - std::exchange(session->money, Wallet::MoneyAmount());
    const bool isPending = MissionOutcome::Current().IsPending();
    // True only in the frame in which the results stop being pending. Income in that same frame is
    // the pay, and a win that already has some must not get more.
    if (std::exchange(session->wereResultsPending, isPending) && !isPending) {
        if (!MissionOutcome::Current().IsWon())
            losses++;
        else if (income > 0 && std::exchange(wins.back().pay, income) != 0)
            throw std::runtime_error("A win was paid twice. " + Situation());
    } else if (isPageUnpaid && income > 0) {
        // The game was killed before the pay was booked, so the first income afterwards belongs to
        // the last win, once.
        isPageUnpaid = false;
        wins.back().pay = income;
    }
}

void Playthrough::Check()
{
    std::string fault;
    std::vector<std::string> problems = session->world.TakeProblems();
    // Known messages go first, so that they cannot hide a real problem behind them.
    std::erase_if(problems, [](const std::string& problem) {
        return std::ranges::any_of(
            AfterRestartOfServices, [&](const char* part) { return problem.find(part) != std::string::npos; });
    });
    if (!problems.empty())
        fault = "A problem was logged: " + problems.front();
    else if (std::min({Wallet::MoneyAmount(), Wallet::RedDiamondsAmount(), Wallet::TicketsAmount()}) < 0)
        fault = "A balance is below zero.";
    else if (MissionController::Ins
        && seconds - lastWinOrStart > allowedSeconds(MissionController::Ins->GetCurrentMissionDetails()->id))
        fault = "The next win is overdue.";
    if (!fault.empty())
        throw std::runtime_error(fault + " " + Situation());
}

void Playthrough::LeaveTraces()
{
    if (const auto pictures = seconds >= nextPictureTime ? FolderNamedBy("CAREER_PICTURES") : std::nullopt) {
        Files::create_directories(*pictures);
        Engine::SavePicture(*pictures / fmt::format("{}-{}-{:04.0f}.png", title, seed, seconds));
        // Adds to the planned time, not to the present one, so the pictures do not drift: one
        // taken at 10.3 s is followed by one at 20.
        nextPictureTime += SecondsBetweenPictures;
    }
    // Waits until the results are settled, so that the saved files include the pay.
    if (winsSaved == wins.size() || MissionOutcome::Current().IsPending())
        return;
    winsSaved = wins.size();
    if (const auto saves = FolderNamedBy("CAREER_SAVES")) {
        // Writes out what is still in memory, because the copy is made from the files.
        Preferences::Flush();
        CopyFolder(folder, *saves / fmt::format("{}-{}-{}", title, seed, winsSaved));
    }
}

std::string Playthrough::Situation() const
{
    std::string text =
        fmt::format("{:.0f} s, {} won, {} lost, money {}", seconds, wins.size(), losses, Wallet::MoneyAmount());
    // While a scene loads there may be no mission or player to describe, and the lines below need
    // both.
    if (!MissionController::Ins || !Player::Instance)
        return text + ", loading.";
    MissionDetails& details = *MissionController::Ins->GetCurrentMissionDetails();
    const Vector3 place = Me::Body().Position();
    text += fmt::format("; mission {} {}; {} at {:.1f}, {:.1f} heading {:.0f}, health {:.0f};", details.id,
        MissionController::Ins->IsMissionInitialized() ? fmt::format("at {:.0f}%", 100 * details.GetProgress())
                                                       : "waits",
        Me::Body().Name(), place.x, place.z, Me::Body().EulerAngles().y, Player::Instance->healthModule->currentHealth);
    for (const auto* window : Core::UI()->GetWindows<Halvern::UI::Window>()) {
        if (!window->IsHidden())
            text += " " + window->Object().Name();
    }
    return text;
}
