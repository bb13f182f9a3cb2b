/*
 * Builds a canvas with a child rectangle for the windows and fits both to the present screen.
 * CalculateSafeArea turns a canvas configuration into a reference size, insets and a match value,
 * by a rule that the safe area mode selects. FitCanvas writes that result to the canvas and to the
 * child's offsets. The screen is read anew at each calculation and nothing is kept between calls,
 * so a changed screen needs another fit.
 */
#include "UI/Canvases/CanvasUtility.h"

#include "Core/Logging/Log.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"

#include <algorithm>
#include <cmath>

using Engine::SceneObject;
using Engine::Vector2;

namespace Halvern::UI {
namespace {

constexpr const char* SafeAreaName = "SafeArea";
constexpr float LongScreenAspect = 0.59f; // 16:9 and everything longer lies below it.

// The shorter side over the longer, so turning the screen changes nothing: 1920 by 1080 and 1080
// by 1920 both give 0.5625.
float AspectOf(Vector2 size)
{
    return std::min(size.x, size.y) / std::max(size.x, size.y);
}

// In pixels.
struct Screen {
    Vector2 size;
    Engine::Rect safe;

    Screen()
    {
        const Engine::ScreenInfo& screen = Engine::Display::Screen();
        // At least one pixel on each side, which keeps the divisions by a side finite.
        size = {static_cast<float>(std::max(screen.width, 1)), static_cast<float>(std::max(screen.height, 1))};
        safe = screen.safeArea;
        // A side under one pixel is replaced by that of the whole screen, and a negative one loses
        // its sign.
        safe.width = std::abs(safe.width) < 1 ? size.x : std::abs(safe.width);
        safe.height = std::abs(safe.height) < 1 ? size.y : std::abs(safe.height);
    }
    bool IsPortrait() const { return size.y > size.x; }
    float Aspect() const { return AspectOf(size); }
};

// Makes the safe area itself the reference, scaled from pixels. Only the screen's longer side
// decides whether insets are written; a square screen is treated as landscape. At a scale of 1, a
// safe area that starts at 100 and is 2200 wide on a screen of 2400 gives 100 on the left and 2400
// - 100 - 2200 = 100 on the right.
void FollowScreen(SafeAreaLayout& layout, const Screen& screen, float unitsPerPixel)
{
    const Engine::Rect& safe = screen.safe;
    layout.referenceResolution = Vector2{safe.width, safe.height} * unitsPerPixel;
    layout.isShrank = screen.IsPortrait() ? safe.height < screen.size.y : safe.width < screen.size.x;
    if (!layout.isShrank)
        return;
    layout.left = safe.x * unitsPerPixel;
    layout.right = (screen.size.x - safe.x - safe.width) * unitsPerPixel;
    layout.bottom = safe.y * unitsPerPixel;
    layout.top = (screen.size.y - safe.y - safe.height) * unitsPerPixel;
}

void FollowScreenAtConfiguredScale(SafeAreaLayout& layout, const Screen& screen)
{
    const Engine::Rect& safe = screen.safe;
    // On one that is narrower than 4:3, the windows would reach beyond the sides.
    const bool followsHeight = screen.size.x * 3 >= screen.size.y * 4;
    // The scale is worked out from the configured reference before FollowScreen overwrites it. A
    // screen of 2400 by 1080 takes it from the height, as 7200 >= 4320; one of 1080 by 1920 takes
    // it from the width.
    FollowScreen(layout, screen,
        followsHeight ? layout.referenceResolution.y / std::max(safe.height - safe.y, 1.0f)
                      : layout.referenceResolution.x / std::max(safe.width - safe.x, 1.0f));
    // A landscape screen with an aspect of 0.59 or more keeps the configured match value.
    if (layout.isShrank && screen.IsPortrait())
        layout.matchWidthOrHeight = 0;
    else if (layout.isShrank && screen.Aspect() < LongScreenAspect)
        layout.matchWidthOrHeight = 1;
}

// What the screen is longer than the reference becomes insets.
void KeepConfiguredShape(SafeAreaLayout& layout, const Screen& screen, const UIConfigNode& node)
{
    const Vector2 reference = layout.referenceResolution;
    // A reference of 1920 by 1080 has 0.5625 and a screen of 2400 by 1080 has 0.45, so the
    // threshold is compared with 0.1125. A screen that is less long than the reference gives a
    // negative difference.
    layout.isShrank = AspectOf(reference) - screen.Aspect() > node.safeAreaTriggerThreshold;
    if (!layout.isShrank)
        return;
    const auto limit = static_cast<float>(node.maximumCanvasSafeAreaOffset);
    // Splits the extra length between two opposite insets and then cuts each to the limit; a limit
    // below 1 means none. The uncut length is returned, so the canvas grows by all of it: 480 at a
    // proportion of 0.5 and a limit of 100 gives insets of 100 each and a padding of 480.
    const auto share = [&](float extra, float& first, float& second) {
        first = extra * node.safeAreaProportions;
        second = extra - first;
        if (limit >= 1) {
            first = std::min(first, limit);
            second = std::min(second, limit);
        }
        return extra;
    };
    // The short side over the screen's aspect is the length that fills the screen: 1080 / 0.45 =
    // 2400, which is 480 more than a reference of 1920.
    if (screen.IsPortrait())
        layout.scalerPadding.y = share(reference.x / screen.Aspect() - reference.y, layout.top, layout.bottom);
    else
        layout.scalerPadding.x = share(reference.y / screen.Aspect() - reference.x, layout.left, layout.right);
    if (screen.Aspect() < LongScreenAspect && node.matchShorterDimensionForSafeArea)
        layout.matchWidthOrHeight = screen.IsPortrait() ? 0 : 1;
}

void AddDeviceOffset(SafeAreaLayout& layout, const UIConfigNode& node)
{
    const std::string& model = Engine::Display::Screen().deviceModel;
    // The orientation of the reference counts here, not that of the screen, and the model must
    // match an entry exactly.
    if (layout.referenceResolution.x <= layout.referenceResolution.y
        || std::ranges::count(node.safeAreaHorizontalBottomOffsetDevices, model) == 0)
        return;
    layout.bottom = node.safeAreaHorizontalBottomOffset;
    layout.scalerPadding.y += node.safeAreaHorizontalBottomOffset;
}

} // namespace

Engine::Canvas& CanvasUtility::CreateCanvasFromConfig(
    SceneObject& root, const CanvasConfiguration& configuration, const UIConfigNode& node)
{
    SceneObject& object = SceneObject::Create("Canvas " + configuration.name, &root);
    object.SetLayer(node.uiLayer);
    auto& canvas = object.AddComponent<Engine::Canvas>();
    canvas.fit = configuration.screenMatchMode;
    canvas.takesPointer = configuration.graphicRaycaster;

    // FitCanvas looks this child up by its name, so it has to exist before the fitting.
    SceneObject& safeArea = SceneObject::Create(SafeAreaName, &object);
    safeArea.SetLayer(node.uiLayer);
    safeArea.AddComponent<Engine::LayoutRect>().Fill();
    FitCanvas(canvas, configuration, node);
    canvas.Refresh();
    return canvas;
}

void CanvasUtility::FitCanvas(
    Engine::Canvas& canvas, const CanvasConfiguration& configuration, const UIConfigNode& node)
{
    const SafeAreaLayout layout = CalculateSafeArea(configuration, node);
    canvas.referenceSize = layout.referenceResolution + layout.scalerPadding;
    canvas.matchWidthOrHeight = layout.matchWidthOrHeight;
    // Offsets at the upper right corner point inwards when negative: insets of 100 on both sides
    // become 100 and -100.
    WindowsRoot(canvas).GetComponent<Engine::LayoutRect>()->SetOffsets(
        {layout.left, layout.bottom}, {-layout.right, -layout.top});
}

// The canvas must have the child that CreateCanvasFromConfig adds.
SceneObject& CanvasUtility::WindowsRoot(const Engine::Canvas& canvas)
{
    return *canvas.Object().Find(SafeAreaName);
}

SafeAreaLayout CanvasUtility::CalculateSafeArea(const CanvasConfiguration& configuration, const UIConfigNode& node)
{
    SafeAreaLayout layout;
    layout.referenceResolution = {configuration.referenceResolutionWidth, configuration.referenceResolutionHeight};
    layout.matchWidthOrHeight = configuration.matchWidthOrHeight;
    const Screen screen;
    // A canvas that ignores the safe area keeps its configured size and match value, with insets
    // of 0, whatever the mode.
    switch (configuration.ignoreSafeArea ? SafeAreaMode::Disabled : node.safeAreaMode) {
    case SafeAreaMode::Disabled:
        break;
    case SafeAreaMode::ScreenSafeArea:
        FollowScreen(layout, screen, 1);
        break;
    case SafeAreaMode::Hybrid:
        FollowScreenAtConfiguredScale(layout, screen);
        break;
    default:
        KeepConfiguredShape(layout, screen, node);
        // Second, because the step before may write the bottom inset too and would replace the
        // offset.
        AddDeviceOffset(layout, node);
    }
    return layout;
}

SafeAreaLayout CanvasUtility::CalculateSafeArea(const std::string& canvasId, const UIConfigNode& node)
{
    if (canvasId.empty() || canvasId == UIConfigNode::MainCanvasKey)
        return CalculateSafeArea(node.mainCanvas, node);
    // The first entry of that name wins. One that bears the main canvas's key is not reached,
    // since that key was answered above.
    const auto found = std::ranges::find(node.alternativeCanvases, canvasId, &CanvasConfiguration::name);
    if (found != node.alternativeCanvases.end())
        return CalculateSafeArea(*found, node);
    Log::WarningFormat("The canvas {0} is not defined in config. Using main canvas.", canvasId);
    return CalculateSafeArea(node.mainCanvas, node);
}

} // namespace Halvern::UI
