#pragma once

#include "Game/Base/Names.h"

#include <string>

// Chooses the marker on the minimap.
enum class MissionType { ReachPoint, TakeMoney, Kill, PlantBoomb, mma };

// What is known of a mission before it is played, for lists, pages and hints.
struct MissionDetails {
    static constexpr int FirstBonusId = 999999;

    // Stored by id.
    bool IsCompleted() const;
    void SetCompleted(bool value) const;
    bool IsActive() const;
    void SetActive(bool value) const;

    // From 0 to 1: as the mission's site tells it, without one as the site that is being worked on does.
    float GetProgress();

    int id = 0; // Story missions count from 0, in their order.
    MissionType type = MissionType::ReachPoint;
    std::string missionType; // One of MissionTypes, or empty.
    std::string tittleTextKey;
    std::string descriptionTextKey;
    std::string descriptionTextKey2; // Follows the first after a blank. May be empty.
    std::string completedTextKey;
    std::string failTextKey; // May be empty.
    std::string failTextKey2;
    Ref<Texture> iconResultWindowSprite;
    Ref<Texture> iconSprite; // Of the entry in the list and of the mission window.
    Ref<Texture> iconSprite2;
    bool skipPhone = false; // Begins without a call.
    float phoneDelay = -1;  // Seconds.
    bool isBonusMission = false;
    bool oneTimeMissions = false;              // A generic mission that does not come again.
    Ref<SceneObject> missionProgressInterface; // The site. May be none.

    float progress = 0; // What GetProgress gave last.
};
