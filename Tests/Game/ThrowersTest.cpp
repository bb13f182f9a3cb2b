/*
 * Puts a broken part in the place of one of the game's own and plays on, to show that its
 * exceptions stop neither play nor pay. The doubles come up normally and throw from their working
 * calls through Fail or their Broken bases. The two Replace templates plug them in, one through
 * the services' configuration and the other through the current world's rooms. The test goes
 * through the same story once for each part, in a new StoryWorld, and plugs the part in between
 * making the world and starting it.
 */
#include "Core/Configuration/ConfigTools.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Missions/Story/StoryWorld.h"
#include "RemoteConfig/Analytics/IFirebase.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"
#include "TestSupport/BrokenFirebase.h"
#include "UI/Localization/LocalizedText.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern;
using namespace std::chrono_literals;

namespace {

// What others have put in the place of the game's own parts: it starts, and throws whenever it is asked.

[[noreturn]] void Fail()
{
    // The end of this text is what the test passes to ExpectProblem, so the two must be changed
    // together.
    throw std::runtime_error("It is broken.");
}

// It says that it is initialized, so a caller that asks first still goes on to the calls that
// throw.
struct ThrowingAnalytics final : BrokenAnalytics<Firebase::IFirebase> {
    void SetSessionTimeoutDuration(std::int64_t) override { Fail(); }
    bool IsInitialized() const override { return true; }
    void Initialize() override { }
    void Deinitialize() override { }
};

// Starting and stopping are overridden to do nothing, so the trouble begins when values are asked
// for and not while the services come up.
struct ThrowingRemoteValues final : BrokenRemoteValues<Firebase::IFirebaseRemoteConfig> {
    void Initialize() override { }
    void Deinitialize() override { }
};

// Both callbacks are called at once, within the call itself, and the start reports success.
// Whoever waits for the service therefore goes on, and meets the exceptions only in later use.
template<class Interface>
class Started : public AsyncCoreService<Interface> {
    void Initialize(std::function<void(bool)> callback) override { callback(true); }
    void Deinitialize(std::function<void()> callback) override { callback(); }
};

// The three events are real members, because they are handed out by reference and listeners have
// to be able to subscribe. All other calls of the interface end in Fail, which needs no return
// value as it is marked noreturn.
class ThrowingSounds final : public Started<Audio::IAudioService> {
    Engine::Event<const std::string&, bool> mutedTag;
    Engine::Event<Audio::SoundType, bool> mutedType;
    Engine::Event<bool> mutedAll;

public:
    Engine::Event<const std::string&, bool>& MutedAudioWithTag() override { return mutedTag; }
    Engine::Event<Audio::SoundType, bool>& MutedAudioType() override { return mutedType; }
    Engine::Event<bool>& MutedAllAudio() override { return mutedAll; }
    Audio::SoundHandle Play(const std::string&, const Audio::PlayRequest&) override { Fail(); }
    Audio::SoundHandle FadeIn(const std::string&, float, const Audio::PlayRequest&) override { Fail(); }
    Audio::SoundHandle GetAudioSource(
        const std::string&, Engine::SceneObject*, std::optional<Audio::MixerGroupRef>) override
    {
        Fail();
    }
    void DeleteCoreAudioSource(Audio::SoundHandle&) override { Fail(); }
    const Audio::IPredefinedSounds& PredefinedSounds() const override { Fail(); }
    void SetMute(bool, float) override { Fail(); }
    void SetMute(bool, Audio::SoundType, float) override { Fail(); }
    void SetMute(bool, const std::string&, float) override { Fail(); }
    void SetTemporaryMute(bool, float) override { Fail(); }
    bool IsMuted() const override { Fail(); }
    bool IsMuted(Audio::SoundType) const override { Fail(); }
    bool IsMuted(const std::string&) const override { Fail(); }
    void SetVolume(float) override { Fail(); }
    void SetVolume(float, Audio::SoundType) override { Fail(); }
    void SetVolume(float, const std::string&) override { Fail(); }
    float GetVolume() const override { Fail(); }
    float GetVolume(Audio::SoundType) const override { Fail(); }
    float GetVolume(const std::string&) const override { Fail(); }
    Audio::LoadedSoundKeys LoadAssetBundleSounds(const Assets::IAssetBundle*) override { Fail(); }
    void LoadAssetBundleSoundsAsync(
        std::shared_ptr<const Assets::IAssetBundle>, std::function<void(const Audio::LoadedSoundKeys&)>) override
    {
        Fail();
    }
    void UnloadAssetBundleSounds(const Audio::LoadedSoundKeys&) override { Fail(); }
    void SetGlobalAudioMixerGroup(Audio::MixerGroupRef) override { Fail(); }
    void ResetOutputAudioMixerGroup() override { Fail(); }
};

// Even the question for the active language throws here, so a caller cannot get as far as looking
// up a text. The change event works as usual, and nothing in this class raises it.
class ThrowingTexts final : public Started<Localization::ILocalizationService> {
    Engine::Event<const Localization::ILanguage&> languageChanged;

public:
    const Localization::ILanguage* ActiveLanguage() const override { Fail(); }
    const Localization::ILanguage* GetLanguage(std::string_view) const override { Fail(); }
    std::vector<const Localization::ILanguage*> GetAllLanguages() const override { Fail(); }
    std::vector<std::string> GetAllLanguageNames() const override { Fail(); }
    void SetActiveLanguage(const Localization::ILanguage*) override { Fail(); }
    void SetActiveLanguage(const Localization::SystemLanguage&) override { Fail(); }
    bool TryGetString(std::string_view, const Localization::ILanguage*, std::string&) const override { Fail(); }
    bool TryGetStringFormat(std::string_view, std::string&, const std::vector<std::string>&) const override { Fail(); }
    std::vector<std::string> GetAllStrings(const Localization::ILanguage*) const override { Fail(); }
    std::string ApplyBiDi(std::string_view) const override { Fail(); }
    bool FontSupportsLanguage(const Engine::Font*, const Localization::ILanguage*) override { Fail(); }
    Engine::Font* ValidateFontForCurrentLanguage(Engine::Font*) override { Fail(); }
    void RegisterILanguageChangeObserver(Localization::ILanguageChangeObserver&) override { Fail(); }
    void UnregisterILanguageChangeObserver(Localization::ILanguageChangeObserver&) override { Fail(); }
    Engine::Event<const Localization::ILanguage&>& LanguageChanged() override { return languageChanged; }
};

// In place of the framework's own service.
template<class Service, class Interface>
void Replace(const std::string& key)
{
    // The type is registered before the patch names it. The doubled braces are Format's way of
    // writing single ones: for the key "audioServiceType" the patch reads
    // {"servicesFacade":{"servicesConfig":{"audioServiceType":"Tests.audioServiceType"}}}. The
    // empty RequiredServices says that the double waits for no other service.
    Engine::Types types;
    types.Add<Service>("Tests." + key).template Base<Interface>().With(RequiredServices<>());
    ConfigTools::ApplyPatch(Format(R"({{"servicesFacade":{{"servicesConfig":{{"{0}":"Tests.{0}"}}}}}})", key), false);
}

// In place of what speaks to the phone.
template<class Adapter, class Interface>
void Replace()
{
    // The room belongs to the current world, so a world must exist when this is called, and the
    // adapter has to be put in again for each new one.
    World::Current().Room<std::unique_ptr<Interface>>() = std::make_unique<Adapter>();
}

} // namespace

TEST(Throwers, KeepNobodyFromWinningAJobNorFromHisMoney)
{
    // The lambdas capture nothing and so become plain function pointers. The argument picks the
    // overload: without a key the part goes into a room, with a key into the configuration.
    const std::pair<const char*, void (*)()> parts[] = {
        {"analytics", [] { Replace<ThrowingAnalytics, Firebase::IFirebase>(); }},
        {"remote values", [] { Replace<ThrowingRemoteValues, Firebase::IFirebaseRemoteConfig>(); }},
        {"sounds", [] { Replace<ThrowingSounds, Audio::IAudioService>("audioServiceType"); }},
        {"texts", [] { Replace<ThrowingTexts, Localization::ILocalizationService>("localizationServiceType"); }},
    };
    for (const auto& [name, plugIn] : parts) {
        SCOPED_TRACE(name);
        StoryWorld world;
        // The exceptions are meant to be reported, so the world is told beforehand to expect them.
        world.ExpectProblem("broken.");
        // The network is reported as unreachable before the start, and the video asked for further
        // down is then awaited in DisplayAppPanel.
        Engine::Application::OverrideReachability(Engine::Reachability::None);
        plugIn();
        world.Start();
        // A failed ASSERT leaves the whole test, so the parts after this one are not tried.
        ASSERT_TRUE(Core::IsInitialized());

        // A won job has its page, which pays, and he walks on.
        world.Win(1);
        // The amount is taken after the win but before the page is left, so what is compared is
        // the pay that comes with closing it.
        const int before = Wallet::MoneyAmount();
        world.Press(Key::Escape);
        EXPECT_TRUE(world.WaitForResultsToGo());
        EXPECT_GT(Wallet::MoneyAmount(), before);
        const Vector3 start = Player::Instance->Object().Position();
        world.TakeAStep();
        EXPECT_GT(Distance(start, Player::Instance->Object().Position()), 0.1f);

        // So does the game's own film.
        bool isPaid = false;
        // The callback writes to isPaid by reference, so the film has to be over before this pass
        // of the loop ends.
        EXPECT_TRUE(QuixPluginsBinding::Instance()->ShowVideo(
            BonusType::video_button_reward, [&](bool isWatched) { isPaid = isWatched; }));
        ASSERT_TRUE(world.RunUntil([] { return DisplayAppPanel::Instance()->IsShowing(); }));
        world.Run(14s);
        // The button is looked up anew for each of the two clicks, and each click gets two seconds
        // to take effect.
        for (int i = 0; i < 2; i++) {
            world.Click(*DisplayAppPanel::Instance()->Object().Find("Screen/Safe/Close"));
            world.Run(2s);
        }
        EXPECT_TRUE(isPaid);
        // A film that ended badly could leave the game's time stopped or slowed.
        EXPECT_EQ(Clock::TimeScale(), 1);

        // And a question is asked, and answered.
        int answer = -1;
        // The answer starts at -1, which is no index, so the 0 expected below can only have come
        // from the callback. Going back has to count as the first and only button.
        Core::UI()->PredefinedWindows().MessageDialogWindow()->Show(
            "common.yes", "common.no", {"common.yes"}, [&](int index) { answer = index; });
        world.Run(1s);
        Core::RequestBack();
        EXPECT_EQ(answer, 0);
        using namespace Localization;
        // With the broken texts in place no lookup can succeed, and still Value has to return
        // something to show instead of passing the exception on.
        EXPECT_NE(LocalizedText(LocalizedEntry("common.yes"), {LocalizedEntry("now", false)}).Value(), "");
    }
}
