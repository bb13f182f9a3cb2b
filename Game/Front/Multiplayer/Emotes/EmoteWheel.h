#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

namespace Halvern::UI {
class Label;
}
class EmoteWheelItem;
class Player;

// On the player's body: a wheel of four emotes. It is open while its key is held, and letting go plays the one that the
// pointer is on.
class EmoteWheel final : public Component {
public:
    // The first four are places in the list of emotes.
    enum class Area { Top, Down, Right, Left, Centre };

    static bool isEmoteWheelActive() { return static_cast<bool>(openWheel); }

    void Hover(Area area);
    // Takes the place of one that is playing. It ends early when the body has something else to do, and so does an
    // emote of the whole body when the player walks off.
    void PlayEmote(std::string animationTriggerName, float animationLength, bool isOnlyUpperBodyAnimation);
    void CancelAnimation();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;

    Ref<SceneObject> EmoteWheelUi;
    std::vector<Ref<EmoteWheelItem>> emotes;
    Ref<Halvern::UI::Label> currentEmoteName;
    Ref<Halvern::UI::Label> currentEmoteInfo;
    Ref<SceneObject> lineUiElement; // Between the two texts.

    // Running state.
    bool inEmoteWheel = false;
    bool isPlayingAnimation = false;

private:
    // On his feet, and neither aiming nor busy.
    bool IsFree() const;
    bool IsInterrupted() const;
    void Open();
    void Close();
    void SetStanding(bool stands);

    static inline Ref<EmoteWheel> openWheel;

    Ref<Player> player;
    Ref<EmoteWheelItem> hovered;
    std::string playingTrigger;
    bool playsWholeBody = false;
    bool wasKeyHeld = false;
};
