#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Describe.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Describe.h"
#include "Engine/Input/Playback.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Types/Types.h"
#include "UI/Controls/Label.h"
#include "UI/Describe.h"
#include "UI/Windows/StandardWindow.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Engine;

namespace {

// The only scene, with the only window.
constexpr const char* Table = "Table";

constexpr const char* TapBothButtons = R"(
    1 touch 1 Began 390 196
    1.1 touch 1 Ended 390 196
    2 touch 1 Began 570 196
    2.1 touch 1 Ended 570 196
)";

// Shows the coins of the player whose turn it is. Its buttons call Earn and EndTurn.
class TurnWindow final : public Halvern::UI::StandardWindow {
public:
    void Earn()
    {
        coins->SetValue(coins->Value() + 1);
        Tell();
    }
    // The profile brings the coins of the next player. All services restart for it, and would take the window from a
    // scene that is still loaded.
    void EndTurn()
    {
        auto& data = *Core::Data();
        const auto players = data.GetProfiles();
        const auto current = std::ranges::find(players, data.CurrentProfileKey(), &Halvern::Data::Profile::key);
        Scenes::Unload(Table);
        data.SwitchProfile(current + 1 == players.end() ? players.front().key : (current + 1)->key);
    }

    Ref<Halvern::UI::Label> text;

private:
    void Initialize() override
    {
        StandardWindow::Initialize();
        coins = Core::Data()->GetProperty<int>("coins");
        Tell();
    }
    void Tell()
    {
        const std::string news = fmt::format("Coins of {}: {}", Core::Data()->CurrentProfileKey(), coins->Value());
        text->SetTextDirectly(news);
        fmt::print("{}\n", news);
    }

    std::shared_ptr<Halvern::SmartProperty<int>> coins;
};

// take_turns FOLDER [SCREENSHOT]: two players take turns in a window, and each has coins of his own, kept in the
// folder. With a file it needs no window: one earns a coin and ends his turn, and the picture shows the other one's.
int Run(int count, char** arguments)
{
    if (count < 2) {
        fmt::print("take_turns FOLDER [SCREENSHOT]\n");
        return 1;
    }
    const bool isHeadless = count > 2;

    MainThread::Adopt();
    Types& types = Types::Registry();
    for (const auto describe : {DescribeEngine, Halvern::DescribeCore, Halvern::DescribeData, Halvern::DescribeUI})
        describe(types);
    types.Add<TurnWindow>("TurnWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("text", &TurnWindow::text)
        .Operation("Earn", &TurnWindow::Earn)
        .Operation("EndTurn", &TurnWindow::EndTurn);
    Resources::SetFolders({OWN_CONTENT_FOLDER, CONTENT_FOLDER});
    Application application(
        {.isHeadless = isHeadless, .drawsHeadless = isHeadless, .dataFolder = arguments[1], .title = "Take turns"});
    World world(
        isHeadless ? std::unique_ptr<IFrameClock>(std::make_unique<SteppedClock>()) : std::make_unique<SystemClock>());
    // At the start, and after each restart.
    const Subscription started = Core::InitializationSucceeded().Subscribe([] { Scenes::Load(Table); });

    const InputPlayback taps(isHeadless ? TapBothButtons : "");
    application.Run(isHeadless ? std::optional(3.0) : std::nullopt);
    return isHeadless && !SavePicture(arguments[2]);
}

} // namespace

int main(int count, char** arguments)
{
    Application::EndProcess(Run(count, arguments));
}
