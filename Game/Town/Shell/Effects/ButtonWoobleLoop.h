#pragma once

#include "Game/Base/Names.h"

// Lets a part of the interface rock, breathe and float.
class ButtonWoobleLoop final : public Component {
public:
    void OnStart() override;

    float rotationAmplitude = 10; // Degrees to both sides.
    float rotationDuration = 1;   // Seconds, here and below.
    float scaleXAmplitude = 0.08f;
    float scaleYAmplitude = 0.05f;
    float scaleDuration = 1.2f;
    float floatAmplitude = 10; // Units of the canvas.
    float floatDuration = 2;
    bool randomStartPhase = true;
    float maxPhaseOffset = 1;

private:
    void Wobble();
};
