#pragma once

#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Input/Input.h"
#include "Game/Base/Names.h"

#include <string>
#include <vector>

namespace SaltmireStudio::Casino {

struct PrizeItem {
    std::string PrizeName;
    Ref<Texture> PrizeSprite; // Stands for every symbol of the same file name.
    int TriplePrizeValue = 0;
    int DoublePrizeValue = 0;
};

// A slot machine, with its zone as a trigger on the same object. The player sits down and chooses a bet. No key starts
// a spin, and bets and prizes are only shown: the wallet is never touched.
class SlotMachineManager final : public Component {
public:
    // Turns one reel after the other, then shows the result. Does nothing without symbols.
    Routine SpinReels();
    // Three alike, or two side by side, win.
    void CheckWinningCombinations();
    void UpdateReelImages();
    void ResetBetValue();
    void DisplayWinningText();
    void DisplayLostText();
    void AddMoney(int) { }
    void RemoveMoney(int) { }
    // Frees the cursor, whatever the value.
    static void LockCursor(bool value);

    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    int defaultBet = 50;
    int maxMultiplierValue = 3;
    std::vector<Ref<Texture>> symbols; // In the order in which they pass, on every reel.
    int reelsCount = 3;
    int symbolsPerReel = 3;
    std::vector<PrizeItem> prizes;
    std::vector<std::string> WinnerTexts{"Very good!", "Keep it up!", "Super!", "Great!", "Unique!", "Perfect!"};
    std::vector<std::string> LostTexts{"Too bad", "What a pity", "Maybe next time", "Almost!"};

    Key interactKey = Key::F;
    Ref<SceneObject> interactUI; // In the world, while the player is near.
    Ref<SceneObject> interactTextHolder;
    Ref<Engine::WorldLabel> interactionText;

    Ref<SceneObject> slotMachineCamera;
    Ref<SceneObject> slotMachineCanvas; // Lies on a canvas that stays on, which also gets the messages.
    Ref<SceneObject> UIMessageTemplate;
    std::vector<Ref<Picture>> reelImages;
    Ref<Engine::Label> currentBetValueText;
    Ref<Engine::Label> lastWinValueText;
    Ref<Engine::Label> textsText;

    // One clip of each list is drawn at random.
    Ref<AudioSource> source;
    std::vector<Ref<AudioClip>> interactSounds;
    std::vector<Ref<AudioClip>> betSounds;
    std::vector<Ref<AudioClip>> spinSounds;
    std::vector<Ref<AudioClip>> winSounds;
    std::vector<Ref<AudioClip>> loseSounds;

    // Running state.
    int currentBet = 50;
    int multiplier = 1;
    std::vector<std::vector<int>> reelPositions; // The first of each reel is the symbol that it shows.
    bool isSpinning = false;
    bool inTrigger = false;
    bool usingSlotMachine = false;
    Ref<SceneObject> player;
    Ref<SceneObject> instantiatedUIMessage;

private:
    void ReadKeysOfSeat();
    void SetSeated(bool isSeated);
    void SitDown();
    void Leave();
    void ForgetPlayer();
    void SetMultiplier(int value);
    void ShowLoss();
    void PlayOneOf(const std::vector<Ref<AudioClip>>& clips);

    Ref<SceneObject> _camera;
};

} // namespace SaltmireStudio::Casino
