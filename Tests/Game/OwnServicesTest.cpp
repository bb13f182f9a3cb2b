/*
 * Plays a job up to its payment while the audio or the localization service is replaced by one
 * that throws from its overrides. Each replacement is registered under a name, and a configuration
 * patch applied before the start selects it. The registry stands outside the loop and so outlives
 * each world that uses its types.
 */
#include "Audio/AudioService.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/LocalizeString.h"
#include "Missions/Story/StoryWorld.h"
#include "UI/Localization/LocalizationService.h"

#include <gtest/gtest.h>

#include <array>
#include <stdexcept>

using namespace Halvern;

namespace {

// Services that others have put in the place of the game's own. They start, and throw whenever they are asked.
class HoarseAudio final : public Audio::AudioService {
    using AudioService::SetMute;
    Audio::SoundHandle Play(const std::string&, const Audio::PlayRequest&) override { Fail(); }
    const Audio::IPredefinedSounds& PredefinedSounds() const override { Fail(); }
    // Overriding one overload hides the others of that name, which the using-declaration above
    // brings back.
    void SetMute(bool, float) override { Fail(); }
    // Being [[noreturn]], it lets overrides with a result end without a return statement.
    [[noreturn]] static void Fail() { throw std::runtime_error("Hoarse."); }
};

class WordlessLocalization final : public Localization::LocalizationService {
    using LocalizationService::TryGetString;
    using Texts = std::vector<std::string>;
    const Localization::ILanguage* ActiveLanguage() const override { Fail(); }
    bool TryGetString(std::string_view, const Localization::ILanguage*, std::string&) const override { Fail(); }
    bool TryGetStringFormat(std::string_view, std::string&, const Texts&) const override { Fail(); }
    Engine::Font* ValidateFontForCurrentLanguage(Engine::Font*) override { Fail(); }
    [[noreturn]] static void Fail() { throw std::runtime_error("Wordless."); }
};

} // namespace

TEST(OwnServices, AJobIsWonAndPaidAlsoWithoutSoundsOrTexts)
{
    Engine::Types ownTypes;
    ownTypes.Add<HoarseAudio>("Tests.HoarseAudio")
        .Base<Audio::IAudioService>()
        .With(RequiredServices<Vantor::IStagehandHostService>());
    ownTypes.Add<WordlessLocalization>("Tests.WordlessLocalization")
        .Base<Localization::ILocalizationService>()
        .With(RequiredServices<>());
    for (const auto& [setting, service, problem] : {std::array{"audioServiceType", "Tests.HoarseAudio",
                                                        "An exception left Halvern::Audio::IAudioService: Hoarse."},
             {"localizationServiceType", "Tests.WordlessLocalization", "Wordless."}}) {
        SCOPED_TRACE(service);
        StoryWorld world;
        world.ExpectProblem(problem);
        // Doubled braces are literal ones for Format, so the first round gives
        // {"servicesFacade":{"servicesConfig":{"audioServiceType":"Tests.HoarseAudio"}}}.
        ConfigTools::ApplyPatch(
            Format(R"({{"servicesFacade":{{"servicesConfig":{{"{0}":"{1}"}}}}}})", setting, service), false);
        world.Start();
        world.Win(1);
        // Emptied after the win but before the results are left, so that money found afterwards
        // was paid on the way out.
        Wallet::SetMoneyAmount(0);
        world.Press(Key::Escape);
        EXPECT_TRUE(world.WaitForResultsToGo());
        EXPECT_GT(Wallet::MoneyAmount(), 0);
        // In the second round the service can only throw, so this "Yes" has to be the fallback
        // passed in.
        EXPECT_EQ(Utils::Localizations::LocalizeString::GetLocalize("common.yes", "Yes"), "Yes");
    }
}
