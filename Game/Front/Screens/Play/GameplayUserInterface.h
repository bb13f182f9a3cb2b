#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

namespace Halvern::UI {
class Label;
}

// The gauges of the play screen: HoldProgress as a ring above the player, the mission's progress, and a truck's load.
class GameplayUserInterface final : public Component {
public:
    struct MissionLayout {
        bool operator==(const MissionLayout&) const = default;

        std::string missionType;
        Ref<Texture> missionIcon;
        Ref<Texture> missionProgressBarSprite;
    };

    static inline Ref<GameplayUserInterface> Instance;

    // Hides the ring for some seconds of game time.
    static void DisableProgressBar(float duration);
    // In the space of that rectangle.
    static Vector2 WorldToCanvasPosition(const LayoutRect& canvas, const Camera& camera, Vector3 worldPosition);
    // None for a type whose missions have no bar.
    const MissionLayout* GetMissionLayout(std::string_view missionType) const;

    void OnWake() override { Instance = this; }
    void OnUpdate() override;

    std::vector<MissionLayout> missionLayouts;
    Ref<LayoutRect> canvasRectTransform; // The parent of the ring's background.
    Ref<Picture> getInVehicleProgress;
    Ref<Picture> getInVehicleProgressBackground;
    Ref<SceneObject> missionBarContainer;
    Ref<Picture> missionProgressBar;
    Ref<Picture> missionIconType;
    Ref<Halvern::UI::Label> missionProgressLabel;
    Ref<SceneObject> loadoutContainer;
    Ref<Picture> loadoutProgressBar;
    Ref<Halvern::UI::Label> loadoutProgressLabel;
    float smoothTime = 0.1f; // Seconds by which the ring lags.

private:
    void ShowRing();
    void ShowMissionBars() const;

    Vector3 velocity;
    double interval = 0; // The real time of the bars' next refresh.
};
