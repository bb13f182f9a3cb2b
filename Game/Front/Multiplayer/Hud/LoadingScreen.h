#pragma once

#include "Game/Base/Names.h"
#include "UI/Controls/Label.h"

#include <string>
#include <vector>

struct LoadingScreenItem {
    std::string name; // For whoever reads the file.
    Ref<Texture> loadingScreenSprite;
    std::string tip; // The key of a text.
};

// A picture and a tip for eight seconds of game time, after which it destroys itself.
class LoadingScreen final : public Component {
public:
    std::vector<LoadingScreenItem> loadingScreenItems; // At least one.
    Ref<Picture> loadingScreenPicture;
    std::vector<std::string> loadingTexts; // The keys of four, shown in turn.
    Ref<Halvern::UI::Label> loadingText;
    Ref<Halvern::UI::Label> tipText;
    Ref<SceneObject> loadingScreenContent;

    void OnStart() override;

private:
    Routine Loading();
};
