#pragma once

#include "Game/Base/Names.h"

// Draws the world smaller when pictures come too slowly, and larger again when they come fast. Decides every two
// seconds; the new size counts when the component is switched on again, with the next scene.
class DynamicResolution final : public Component {
public:
    // Anew from the size of the screen.
    void Initialize();
    // Of the drawn world; the window and the interface stay as they are.
    void resize(int width, int height);

    void OnWake() override { Initialize(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

    bool EnableText = true; // Tells its numbers in the label of its object, if it has one.
    bool DisableResolutionChangesAndEvaluation = false;
    float StartingRatioOverride = 1;
    bool StaticResolution = false;
    bool BasedOnSceneAvg = true;
    int InvokeRecursively = 1; // Further decisions after a change; -1 for ever.
    bool OnlyOnSceneChange = true;
    int targetFrameRate = 60;
    int InferiorFpsLimit = 29;
    int SuperiorFpsLimit = 49;

    int currentFps = 0;
    int currentAvgFps = 0;

private:
    void ResetCounters();
    void ApplySize() const;
    void Evaluate();
    void Change(float factor);
    void ShowNumbers() const;

    int originalWidth = 0;
    int originalHeight = 0;
    int currentWidth = 0;
    int currentHeight = 0;
    double periodBegan = 0; // Real time.
    int periodFrames = 0;
    double levelBegan = 0; // Real time.
    int levelFrames = 0;
    bool resized = false;
};
