#pragma once

#include "Game/Base/Names.h"

#include <string>

// One emote, and its button on the wheel.
class EmoteWheelItem final : public Component {
public:
    // Puts the icon on the button.
    void Load();
    void Select();
    void Deselect();

    std::string EmoteName; // This and the info are keys of texts.
    std::string InfoText;
    std::string EmoteAnimationTriggerName; // Also the name of the state that it leads to.
    float EmoteAnimationLength = 1;        // Seconds.
    bool isOnlyUpperBodyAnimation = false; // The legs may walk meanwhile.
    Ref<Texture> EmoteIcon;
    Ref<Picture> EmoteButtonImage;
    Ref<Picture> EmoteButtonIconImage;
    Color ButtonDeselectedColor;
    Color ButtonSelectedColor;
};
