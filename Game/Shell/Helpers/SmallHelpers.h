#pragma once

#include "Game/Names.h"

#include <string>
#include <vector>

// Each does one thing to its object.

class DisableAfter final : public Component {
public:
    void OnEnabled() override;

    float disableTime = 20; // Seconds since it was switched on last.

private:
    void Disable() { Object().SetActive(false); }
};

// Puts its object, with the colliders on it, on the layer of this name.
class SetLayer final : public Component {
public:
    void OnStart() override;

    std::string layerName = "Default";
};

class DisableOnChineseBuild final : public Component {
public:
    void OnWake() override;

    std::vector<Ref<SceneObject>> disableObjects;
    std::vector<Ref<SceneObject>> enableObjects; // Active only in that build.
};

// Reports every few seconds how many objects the scenes hold.
class ObjectCounter final : public Component {
public:
    void OnStart() override { CallLater(&ObjectCounter::Report, 3, 3); }

private:
    void Report();
};

// Plays the audio source of its object at the press of the space key.
class PlayAudioTest final : public Component {
public:
    void OnUpdate() override;
};

// These only mark their object.
class WorldGround final : public Component { };
class MaterialIdentifier final : public Component { };
class SFXPlayer final : public Component { };
