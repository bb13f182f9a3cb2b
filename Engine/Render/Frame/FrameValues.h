#pragma once

#include "Engine/Base/Vectors.h"

#include <span>

namespace Engine {

class Camera;

// What all shaders know of one camera's picture: the block "Frame" of Shaders/Common.glsl, in its order. Colours are
// light: the square of what a screen shows.
struct FrameValues {
    static constexpr int MostLights = 8;

    Matrix4x4 toClip;
    Matrix4x4 toDirection;
    Matrix4x4 toShadow;
    Vector4 shadowMiddle; // Of what the map knows, in its own measure.
    Vector4 cameraPosition;
    Vector4 toSun;
    Vector4 sunColor;
    Vector4 zenith;
    Vector4 horizon;
    Vector4 fromAbove; // Light of the sky on things, and of the ground.
    Vector4 fromBelow;
    Vector4 fogColor; // As it is shown.
    Vector4 fog;      // Start, 1 / length, nothing, number of point lights.
    Vector4 quality;  // Texels by which the edges of shadows are smeared, bones for each vertex.
    Vector4 lightPositions[MostLights];
    Vector4 lightColors[MostLights];
    // Not for shaders. As toShadow, but the same wherever the camera stands: so many maps farther.
    Matrix4x4 toShadowGrid;
    Vector2 mapsFarther;

    // From the cameras, lights and skies of the world.
    explicit FrameValues(const Camera& camera);
    bool HasShadows() const { return cameraPosition.w > 0; }
    // From the world: what lies within 1 of the middle on all three axes can lie in a shadow that the map knows.
    Matrix4x4 ToShadowReach() const;
    std::span<const Vector4> PointLights() const { return {lightPositions, static_cast<std::size_t>(fog.w)}; }

private:
    void ReadSky();
    void ReadSun(const Camera& camera);
    void ReadPointLights(Vector3 viewer);
};

} // namespace Engine
