/*
 * Runs the particles of one emitter on the processor and keeps the emitter in the list of the
 * current world while it is enabled. Each update first moves and ages what already flies, then,
 * during a run, turns the elapsed time into new particles. Play adds a burst, and a finished run
 * either plays again or ends; particles in flight outlast it.
 */
#include "Engine/Render/ParticleEmitter.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"

namespace Engine {

void ParticleEmitter::OnEnabled()
{
    auto& lists = World::Current().Room<RenderLists>();
    lists.emitters.push_back(this);
    // Each enabling takes the next number as its seed, so emitters switched on together differ
    // from each other.
    random.seed(++lists.emitterCount);
    if (playsAtOnce)
        Play();
}

void ParticleEmitter::OnDisabled()
{
    std::erase(World::Current().Room<RenderLists>().emitters, this);
    Clear();
}

void ParticleEmitter::Clear()
{
    particles.clear();
    isRunning = false;
}

void ParticleEmitter::Play()
{
    isRunning = true;
    runTime = 0;
    Emit(burst);
}

void ParticleEmitter::OnUpdate()
{
    const float seconds = Clock::FrameTime();
    // Moving comes first, so that particles emitted below begin this frame at age 0 and in their
    // starting place.
    Move(seconds);
    if (!isRunning)
        return;
    runTime += seconds;
    // The fraction is carried over: at a rate of 25 a frame of 0.1 seconds makes 2.5 due, emits 2
    // and keeps 0.5. Particles that find no room are dropped, not postponed.
    due += rate * seconds;
    Emit(static_cast<int>(due));
    due -= std::floor(due);
    if (runTime < duration)
        return;
    if (repeats)
        Play();
    else
        isRunning = false;
}

float ParticleEmitter::Between(Vector2 limits)
{
    // The remainder runs from 0 to 10000, so both limits can be reached.
    return Lerp(limits.x, limits.y, static_cast<float>(random() % 10001) / 10000);
}

void ParticleEmitter::Emit(int count)
{
    if (!emits)
        return;
    // A negative limit counts as 0; converted directly to an unsigned number it would become huge.
    const auto room = static_cast<std::size_t>(std::max(mostParticles, 0));
    for (int i = 0; i < count && particles.size() < room; i++) {
        // The right factor acts first: it tilts away from forward by up to the spread, then the
        // left one rolls the result around the forward axis, which fills a cone.
        const Quaternion turn = Quaternion::AngleAxis(Between({0, 360}), Vector3::Forward())
            * Quaternion::AngleAxis(Between({0, spread}), Vector3::Right());
        const Vector3 direction = turn * Vector3::Forward();
        const Vector3 aside{Between({-1, 1}), Between({-1, 1}), Between({-1, 1})};
        Particle particle;
        particle.position = aside.Normalized() * Between({0, radius});
        particle.velocity = direction * Between(speed);
        // Otherwise place and velocity stay in the object's space. The velocity is turned but not
        // scaled with the object.
        if (!movesAlong) {
            particle.position = Object().ToWorld(particle.position);
            particle.velocity = Object().Rotation() * particle.velocity;
        }
        particle.lifetime = std::max(Between(lifetime), 0.001f);
        particle.size = Between(size);
        particle.angle = spin != 0 ? Between({0, 360}) : 0;
        particle.spin = Between({-spin, spin});
        particles.push_back(particle);
    }
}

void ParticleEmitter::Move(float seconds)
{
    const Vector3 fall = Vector3::Up() * (-9.81f * gravity * seconds);
    // Gravity points down in the world, so it is turned into the object's space for particles that
    // live there.
    const Vector3 pull = movesAlong ? Object().Rotation().Inverse() * fall : fall;
    // A drag of 0.5 over 0.1 seconds keeps 0.95 of the velocity. The floor of 0 stops a long frame
    // from reversing the flight.
    const float kept = std::max(1 - drag * seconds, 0.0f);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + pull) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void DescribeParticles(Types& types)
{
    types.Add<ParticleEmitter>("ParticleEmitter")
        .Base<Component>()
        .Field("playsAtOnce", &ParticleEmitter::playsAtOnce)
        .Field("repeats", &ParticleEmitter::repeats)
        .Field("duration", &ParticleEmitter::duration)
        .Field("rate", &ParticleEmitter::rate)
        .Field("burst", &ParticleEmitter::burst)
        .Field("emits", &ParticleEmitter::emits)
        .Field("mostParticles", &ParticleEmitter::mostParticles)
        .Field("lifetime", &ParticleEmitter::lifetime)
        .Field("speed", &ParticleEmitter::speed)
        .Field("size", &ParticleEmitter::size)
        .Field("endSize", &ParticleEmitter::endSize)
        .Field("spread", &ParticleEmitter::spread)
        .Field("radius", &ParticleEmitter::radius)
        .Field("gravity", &ParticleEmitter::gravity)
        .Field("drag", &ParticleEmitter::drag)
        .Field("spin", &ParticleEmitter::spin)
        .Field("movesAlong", &ParticleEmitter::movesAlong)
        .Field("startColor", &ParticleEmitter::startColor)
        .Field("endColor", &ParticleEmitter::endColor)
        .Field("texture", &ParticleEmitter::texture)
        .Field("glows", &ParticleEmitter::glows)
        .Operation("Play", &ParticleEmitter::Play)
        .Operation("Stop", &ParticleEmitter::Stop);
}

} // namespace Engine
