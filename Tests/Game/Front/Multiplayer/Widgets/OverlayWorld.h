/*
 * Gives the widget tests a small world with only the hud in it, and drives it with simulated keys
 * and mouse. Each helper that sends input also runs frames, because widgets react to input only
 * when a frame is processed. Whatever a test adds becomes a child of the hud, so tests can count
 * its children or look them up there.
 */
#pragma once

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/Resources.h"
#include "GameWorld.h"

// The kit's overlays over an empty world.
struct OverlayWorld : GameWorld {
    OverlayWorld()
        : hud(Spawn("Multiplayer/Hud/Hud"))
    {
        RunFrames(2);
    }

    SceneObject& Put(std::string_view path)
    {
        return Engine::Clone(*Resources::Load<SceneObject>(path), {.parent = &hud});
    }
    // A square of 100 units, so far from the middle.
    SceneObject& AddSquare(std::string name, Vector2 place)
    {
        SceneObject& square = SceneObject::Create(std::move(name), &hud);
        square.AddComponent<LayoutRect>().SetAnchoredPosition(place);
        square.AddComponent("Picture");
        RunFrames(1);
        return square;
    }
    // The typed text arrives in the same frame as the key, and the release gets a frame of its
    // own.
    void Strike(Key key, std::string_view typed = {})
    {
        Input::Press(key);
        Input::Type(typed);
        RunFrames(1);
        Input::Release(key);
        RunFrames(1);
    }
    void PointAt(Vector3 pixel)
    {
        Input::MoveMouse({pixel.x, pixel.y});
        RunFrames(1);
    }
    void Drag(Vector3 from, Vector3 to)
    {
        PointAt(from);
        Input::Press(MouseButton::Left);
        RunFrames(1);
        // A short first move, so that the drag is under way before the pointer reaches its goal.
        PointAt(from + Vector3{20, 20, 0});
        PointAt(to);
        Input::Release(MouseButton::Left);
        RunFrames(2);
    }

    SceneObject& hud;
};
