#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

#include <string>
#include <vector>

struct LoadingScreenItem {
    std::string name; // For whoever reads the file.
    Ref<Texture> loadingScreenSprite;
    std::string tip;
};

// A picture and a tip for eight seconds of game time, after which it destroys itself.
class LoadingScreen final : public Component {
public:
    std::vector<LoadingScreenItem> loadingScreenItems; // At least one.
    Ref<Picture> loadingScreenPicture;
    std::vector<std::string> loadingTexts; // Four, shown in turn.
    Ref<Engine::Label> loadingText;
    Ref<Engine::Label> tipText;
    Ref<SceneObject> loadingScreenContent;

    void OnStart() override;

private:
    Routine Loading();
};
