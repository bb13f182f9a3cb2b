#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Shows the WorldMap of the present world with the player, the garage and the mission's goal on it. The markers are
// children of the map's picture.
class MiniMapModule final : public Component {
public:
    // In units of the canvas from the middle of the picture. Needs a WorldMap.
    Vector2 WorldToMinMap(Vector3 position) const;

    void OnUpdate() override;

    Ref<SceneObject> frame; // Hidden in a world without a map.
    Ref<Picture> mapImage;
    Ref<Picture> playerMarker;
    Ref<Picture> mainMissionMarker;
    Ref<Picture> garageMarker;
    std::vector<Ref<Texture>> missionSprites; // By MissionType.
    bool centerMap = true;                    // The map moves under the player, and the goal stays in sight.
    float offsetEulerAnglesZ = 0;             // Degrees that make the player's marker point up.
    float convertParameter = 1.666f;          // Units of the canvas for a metre.
    float maxMgn = 160;                       // The farthest that the goal's marker lies from the player's.

private:
    void ShowMission(Vector2 player) const;
};
