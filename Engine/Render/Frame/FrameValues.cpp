#include "Engine/Render/Frame/FrameValues.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/Light.h"
#include "Engine/Render/Sky.h"

namespace Engine {
namespace {

constexpr float ShadowDepth = 300;  // Metres towards the sun and away from it.
constexpr float DepthStep = 400;    // By which these move along with the camera; then all shadows are drawn anew.
constexpr float ShadowLead = 0.75f; // How far ahead the middle of the shadow map lies, as a share of its reach.

Vector4 ToLight(const Color& color, float intensity)
{
    return {color.r * color.r * intensity, color.g * color.g * intensity, color.b * color.b * intensity, 1};
}

// The light that the shaders' ToScreen turns into this colour.
Vector4 ToSkyLight(const Color& color)
{
    const auto undo = [](float shown) {
        const float rising = shown * shown / std::max(1 - shown * shown, 0.01f);
        return (std::sqrt(1.21f + 8.8f * rising) - 1.1f) / 4.4f;
    };
    return {undo(color.r), undo(color.g), undo(color.b), 1};
}

Vector4 ToVector4(Vector3 vector, float w)
{
    return {vector.x, vector.y, vector.z, w};
}

} // namespace

FrameValues::FrameValues(const Camera& camera)
    : toClip(camera.ProjectionMatrix() * camera.ViewMatrix())
{
    const SceneObject& object = camera.Object();
    // Directions to the right and upper side of the picture, and ahead.
    const Matrix4x4 projection = camera.ProjectionMatrix();
    const Vector3 right = object.Right() / projection.m[0];
    const Vector3 up = object.Up() / projection.m[5];
    const Vector3 ahead = object.Forward();
    toDirection = {{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, 0, 0, 0, 0, ahead.x, ahead.y, ahead.z, 0}};
    cameraPosition = ToVector4(object.Position(), 0);
    ReadSky();
    ReadSun(camera);
    ReadPointLights(object.Position());
}

void FrameValues::ReadSky()
{
    static const Sky clearDay;
    const auto& skies = World::Current().Room<RenderLists>().skies;
    const Sky& sky = skies.empty() ? clearDay : *skies.back();
    zenith = ToSkyLight(sky.zenith);
    horizon = ToSkyLight(sky.horizon);
    const Vector4 high = ToLight(sky.zenith, sky.light * 0.4f);
    const Vector4 low = ToLight(sky.horizon, sky.light * 0.5f);
    fromAbove = {high.x + low.x, high.y + low.y, high.z + low.z, 0};
    fromBelow = ToLight(sky.ground, sky.light * 0.5f);
    fogColor = {sky.horizon.r, sky.horizon.g, sky.horizon.b, 1};
    fog = {sky.fogStart, 1 / std::max(sky.fogEnd - sky.fogStart, 0.1f), 0, 0};
}

void FrameValues::ReadSun(const Camera& camera)
{
    const auto& lists = World::Current().Room<RenderLists>();
    Quaternion turn = Quaternion::Euler(48, -35, 0);
    sunColor = lists.skies.empty() ? ToLight({1, 0.95f, 0.84f}, 1.5f) : Vector4();
    bool castsShadows = lists.skies.empty();
    for (const Light* light : lists.lights) {
        if (light->kind != LightKind::Sun)
            continue;
        turn = light->Object().Rotation();
        sunColor = ToLight(light->color, light->intensity * 1.5f);
        castsShadows = light->castsShadows && light->intensity > 0;
    }
    toSun = ToVector4(turn * -Vector3::Forward(), 0);
    quality = {lists.hasHardShadows ? 0 : 0.5f, static_cast<float>(lists.bonesPerVertex), 0, 0};
    cameraPosition.w = castsShadows && lists.shadowDistance > 0 ? 1 : 0;

    // The map lies around a point ahead. It stands still on the ground while the area that it shows moves across it,
    // and repeats, so that the shadows of earlier pictures can stay.
    const float reach = std::max(lists.shadowDistance, 1.0f) / (1 + ShadowLead);
    const Vector3 ahead =
        camera.Object().Position() + camera.Object().Forward().Flat().Normalized() * (reach * ShadowLead);
    const Vector3 middle = turn.Inverse() * ahead;
    const float depth = std::round(middle.z / DepthStep) * DepthStep;
    const float width = 2 * reach;
    toShadowGrid = Matrix4x4{{1 / width, 0, 0, 0, 0, 1 / width, 0, 0, 0, 0, 0.5f / ShadowDepth, 0, 0, 0,
                       0.5f - depth * 0.5f / ShadowDepth, 1}}
        * Matrix4x4::FromPose({}, turn.Inverse(), Vector3::One());
    mapsFarther = {std::floor(middle.x / width), std::floor(middle.y / width)};
    toShadow = Matrix4x4::FromPose({-mapsFarther.x, -mapsFarther.y, 0}, {}, Vector3::One()) * toShadowGrid;
    shadowMiddle = ToVector4(toShadow.TransformPoint(ahead), 1);
}

Matrix4x4 FrameValues::ToShadowReach() const
{
    // As SunShare in Shaders/Surface.glsl measures it.
    constexpr Vector3 size = Vector3(2, 2, 6) / 0.96f;
    const Vector3 middle{shadowMiddle.x, shadowMiddle.y, shadowMiddle.z};
    return Matrix4x4::FromPose({-middle.x * size.x, -middle.y * size.y, -middle.z * size.z}, {}, size) * toShadow;
}

void FrameValues::ReadPointLights(Vector3 viewer)
{
    std::vector<const Light*> lights;
    for (const Light* light : World::Current().Room<RenderLists>().lights) {
        if (light->kind == LightKind::Point && light->intensity > 0 && light->range > 0)
            lights.push_back(light);
    }
    std::ranges::stable_sort(
        lights, {}, [&](const Light* light) { return Distance(light->Object().Position(), viewer) - light->range; });
    lights.resize(std::min<std::size_t>(lights.size(), MostLights));
    for (std::size_t i = 0; i < lights.size(); i++) {
        lightPositions[i] = ToVector4(lights[i]->Object().Position(), 1 / lights[i]->range);
        lightColors[i] = ToLight(lights[i]->color, lights[i]->intensity);
    }
    fog.w = static_cast<float>(lights.size());
}

} // namespace Engine
