/*
 * Builds a square of four vertices and six indices for each particle, and one batch for each
 * emitter that has particles. Add appends to what is there, so one view can gather many emitters.
 * The squares are turned and faded for one viewer, so another view needs Clear first. The batches
 * stay in the order of the calls.
 */
#include "Engine/Render/Frame/FlatList.h"

#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Texture.h"

#include <algorithm>

namespace Engine {
namespace {

// Red is in the lowest byte, and adding 0.5 rounds to the nearest step: (1, 0.5, 0, 1) becomes
// 0xFF0080FF.
std::uint32_t Packed(const Color& color)
{
    const auto part = [](float value, int shift) {
        return static_cast<std::uint32_t>(Clamp01(value) * 255 + 0.5f) << shift;
    };
    return part(color.r, 0) | part(color.g, 8) | part(color.b, 16) | part(color.a, 24);
}

// Right before the lens one puff of dust would fill the picture.
float Clearness(float distance, float size)
{
    constexpr float farthest = 6; // Metres at which what is a metre wide, or wider, begins to fade.
    // What is half a metre wide fades from 3 metres down to 0.75; at 1.5 metres a third of its
    // alpha is left.
    const float begin = farthest * std::min(size, 1.0f);
    const float end = begin / 4;
    return Clamp01((distance - end) / (begin - end));
}

} // namespace

void FlatList::Clear()
{
    vertices.clear();
    indices.clear();
    batches.clear();
}

void FlatList::Add(const ParticleEmitter& emitter, const SceneObject& viewer)
{
    if (emitter.Particles().empty())
        return;
    const Texture* texture = emitter.texture ? emitter.texture.Get() : Resources::Load<Texture>("Shapes/Dot");
    FlatBatch batch{texture, emitter.Object().Position(), static_cast<std::uint32_t>(indices.size()), 0, emitter.glows};
    for (const ParticleEmitter::Particle& particle : emitter.Particles()) {
        const float life = particle.age / particle.lifetime;
        const float half = particle.size * Lerp(1, emitter.endSize, life) / 2;
        const Vector3 center = emitter.movesAlong ? emitter.Object().ToWorld(particle.position) : particle.position;
        Color shown = Lerp(emitter.startColor, emitter.endColor, life);
        shown.a *= Clearness(Distance(center, viewer.Position()), half * 2);
        const std::uint32_t color = Packed(shown);
        const Quaternion turn = viewer.Rotation() * Quaternion::AngleAxis(particle.angle, Vector3::Forward());
        const Vector3 right = turn * Vector3::Right() * half;
        const Vector3 up = turn * Vector3::Up() * half;
        // Indices count from the start of the whole list, not of the batch, so this has to be read
        // before the corners are added.
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.insert(vertices.end(),
            {{center - right + up, {0, 0}, color}, {center + right + up, {1, 0}, color},
                {center + right - up, {1, 1}, color}, {center - right - up, {0, 1}, color}});
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        batch.indexCount += 6;
    }
    batches.push_back(batch);
}

} // namespace Engine
