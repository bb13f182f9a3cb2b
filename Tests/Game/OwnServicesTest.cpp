#include "Audio/AudioService.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Game/Base/Economy/Wallet.h"
#include "Missions/Story/StoryWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern;

namespace {

// Stands in the place of the game's own. It starts, and throws whenever it is asked.
class HoarseAudio final : public Audio::AudioService {
    using AudioService::SetMute;
    Audio::SoundHandle Play(const std::string&, const Audio::PlayRequest&) override { Fail(); }
    const Audio::IPredefinedSounds& PredefinedSounds() const override { Fail(); }
    void SetMute(bool, float) override { Fail(); }
    [[noreturn]] static void Fail() { throw std::runtime_error("Hoarse."); }
};

} // namespace

TEST(OwnServices, AJobIsWonAndPaidAlsoWithoutSounds)
{
    Engine::Types ownTypes;
    ownTypes.Add<HoarseAudio>("Tests.HoarseAudio")
        .Base<Audio::IAudioService>()
        .With(RequiredServices<Vantor::IStagehandHostService>());
    StoryWorld world;
    world.ExpectProblem("An exception left Halvern::Audio::IAudioService: Hoarse.");
    ConfigTools::ApplyPatch(R"({"servicesFacade":{"servicesConfig":{"audioServiceType":"Tests.HoarseAudio"}}})", false);
    world.Start();
    world.Win(1);
    Wallet::SetMoneyAmount(0);
    world.Press(Key::Escape);
    EXPECT_TRUE(world.WaitForResultsToGo());
    EXPECT_GT(Wallet::MoneyAmount(), 0);
}
