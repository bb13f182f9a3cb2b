#pragma once

#include "Engine/Base/Vectors.h"
#include "UI/Service/UIConfigNode.h"

#include <string>

namespace Engine {
class SceneObject;
}

namespace Halvern::UI {

// How a canvas meets the present screen. Lengths in its units.
struct SafeAreaLayout {
    bool isShrank = false;
    float left = 0; // The insets of the safe area.
    float right = 0;
    float top = 0;
    float bottom = 0;
    Engine::Vector2 referenceResolution;
    Engine::Vector2 scalerPadding; // Comes on top of the reference resolution.
    float matchWidthOrHeight = 1;
};

// Builds the canvases of the windows, each with a child "SafeArea" that keeps clear of notches and rounded corners.
class CanvasUtility {
public:
    static Engine::Canvas& CreateCanvasFromConfig(
        Engine::SceneObject& root, const CanvasConfiguration& configuration, const UIConfigNode& node);
    // To the screen as it is now.
    static void FitCanvas(Engine::Canvas& canvas, const CanvasConfiguration& configuration, const UIConfigNode& node);
    static Engine::SceneObject& WindowsRoot(const Engine::Canvas& canvas);

    static SafeAreaLayout CalculateSafeArea(const CanvasConfiguration& configuration, const UIConfigNode& node);
    // By the name of a canvas. An empty one is the main canvas; so is an unknown one, after a warning.
    static SafeAreaLayout CalculateSafeArea(const std::string& canvasId, const UIConfigNode& node);
};

} // namespace Halvern::UI
