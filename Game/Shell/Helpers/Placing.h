#pragma once

#include "Game/Names.h"

#include <string>

// Puts a copy of a template where it stands, and remembers by its id that it did: the next run places it again.
class TemplatePlacer final : public Component {
public:
    const std::string& Id() const { return uniqueId; }
    bool TemplatePlaced() const;
    void SetTemplatePlaced(bool value) const;
    // Does nothing when the copy is there already.
    void PlaceTemplate();
    void RemoveTemplate();

    void OnWake() override;

    std::string uniqueId; // The key of the stored value too: never empty, never shared.
    Ref<SceneObject> original;
    bool placeAtStart = false;

private:
    Ref<SceneObject> instance;
};

// Adds a copy of a template as a child, and tells it under which name to store what it must remember.
class TemplateInstancer final : public Component {
public:
    void OnStart() override;

    Ref<SceneObject> templateToInstance;
    std::string uniqueKeyName;
};

// Keeps its object on the ground below its authored place, and upright to it.
class SnapToGround final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Vector3 hitPointOffset; // From the ground, in world axes.
    float interval = 0.5f;  // Seconds.

private:
    void Snap();

    Vector3 localStartPosition;
    Quaternion localStartRotation;
    double lastSnapTime = 0;
};
