/*
 * Sets up a world with one canvas on a simulated screen, so that tests can place rectangles in
 * pixels and measure where they end up. Add() hangs an object with a LayoutRect below the canvas
 * or a given parent, and PlaceOf() and EXPECT_PLACE read its place back through the object's
 * transform.
 */
#pragma once

#include "Engine/Application/Application.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <string>

// One canvas on a screen of 800 by 600 pixels, with a unit of one pixel.
class TestCanvas {
public:
    TestCanvas()
    {
        SetScreen(800, 600);
        // The same size as the screen, which makes one canvas unit one pixel. Refresh() applies it
        // at once, without a frame.
        canvas.referenceSize = {800, 600};
        canvas.Refresh();
    }
    // The simulated screen belongs to the application and not to this object, so it has to be
    // taken back here.
    ~TestCanvas() { Engine::Application::SimulateScreen({}); }

    static void SetScreen(int width, int height)
    {
        Engine::Application::SimulateScreen(
            Engine::ScreenInfo{width, height, {0, 0, static_cast<float>(width), static_cast<float>(height)}});
    }

    // With its lower left corner there, in pixels; below the canvas unless a parent is given.
    template<class T>
    T& Add(Rect place, SceneObject* parent = nullptr)
    {
        auto& object = SceneObject::Create("Thing", parent ? parent : &canvas.Object());
        auto& rect = object.AddComponent<Engine::LayoutRect>();
        // With both anchors in the parent's lower left corner, the offsets are plain distances
        // from there and do not stretch with the parent. A place of {10, 20, 50, 30} gives the
        // offsets (10, 20) and (60, 50).
        rect.SetAnchors({0, 0});
        rect.SetOffsets({place.x, place.y}, {place.x + place.width, place.y + place.height});
        // The object already has its LayoutRect, so that one is returned instead of a second being
        // added.
        if constexpr (std::is_same_v<T, Engine::LayoutRect>)
            return rect;
        else
            return object.AddComponent<T>();
    }

    // Must stand before the canvas: members are initialised in this order, and the canvas object
    // is created in this world.
    TestWorld world;
    Engine::Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Engine::Canvas>();
};

// Where a rectangle lies on the screen, in pixels.
inline Rect PlaceOf(const Engine::LayoutRect& rect)
{
    const Rect area = rect.Rectangle();
    // Two opposite corners go through the transform, so scale counts. For a turned rectangle their
    // difference would not be its width and height.
    const Vector3 low = rect.Object().ToWorld({area.x, area.y, 0});
    const Vector3 high = rect.Object().ToWorld({area.x + area.width, area.y + area.height, 0});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The underscores keep the parameters apart from place.width and place.height, which the
// preprocessor would otherwise replace too. Arguments must not use a variable called place, as the
// one in here would hide it.
#define EXPECT_PLACE(rect, left, bottom, width_, height_)                                                              \
    do {                                                                                                               \
        const Rect place = PlaceOf(rect);                                                                              \
        EXPECT_NEAR(place.x, left, 0.01f);                                                                             \
        EXPECT_NEAR(place.y, bottom, 0.01f);                                                                           \
        EXPECT_NEAR(place.width, width_, 0.01f);                                                                       \
        EXPECT_NEAR(place.height, height_, 0.01f);                                                                     \
    } while (false)
