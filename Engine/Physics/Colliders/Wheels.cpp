#include "Engine/Physics/Colliders/Wheels.h"

#include "Engine/Base/Clock.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Physics/Surroundings.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr float Step = Clock::PhysicsStep;
constexpr int Rounds = 10;
constexpr float BumpStop = 8;       // How much harder the spring is beyond its end.
constexpr float MostSlip = 5;       // Metres a second by which a driven tyre outruns the ground.
constexpr float LightShare = 0.25f; // Of a car's mass: its wheels pass through what is loose and weighs less.

// Velocities of a car as they will be after the step, changed by one impulse after the other.
struct Motion {
    explicit Motion(const btRigidBody& solid)
        : solid(solid)
        , linear(solid.getLinearVelocity() + (solid.getTotalForce() * solid.getInvMass() + solid.getGravity()) * Step)
        , angular(solid.getAngularVelocity() + solid.getInvInertiaTensorWorld() * solid.getTotalTorque() * Step)
    {
    }
    void Push(const btVector3& at, const btVector3& impulse)
    {
        linear += impulse * solid.getInvMass();
        angular += solid.getInvInertiaTensorWorld() * at.cross(impulse);
    }
    btVector3 VelocityAt(const btVector3& at) const { return linear + angular.cross(at); }

    const btRigidBody& solid;
    btVector3 linear;
    btVector3 angular;
};

// One wheel in this step. Impulses in newton seconds, spin in radians a second.
struct Tyre {
    WheelCollider* wheel = nullptr;
    float inertia = 1;
    float spin = 0;

    // On the ground only.
    btVector3 at; // Where it touches, from the centre of mass.
    btVector3 groundVelocity;
    btVector3 normal;
    btVector3 forward;
    btVector3 side;
    RigidBody* groundBody = nullptr;
    float forwardYield = 0;
    float sideYield = 0;
    float load = 0;
    float forwardImpulse = 0;
    float sideImpulse = 0;
};

// Down to where the wheel hangs lowest.
float LongestWay(const WheelCollider& wheel)
{
    return wheel.suspensionDistance + 2 * wheel.radius;
}

// Light things are left to the body to shove: under a wheel they would take its whole load and be shot away.
bool CanCarry(const Actor& car, const Actor& ground, const Collider& surface)
{
    if (ground.Solid().getInvMass() * LightShare > car.Solid().getInvMass())
        return false;
    const auto parts = car.PartsOf(car.Solid());
    return parts.empty() || std::ranges::any_of(parts, [&](const Actor::Part& part) {
        return Actor::DoCollidersMeet(*part.collider, surface);
    });
}

Vector3 TopOf(const WheelCollider& wheel)
{
    return wheel.Object().Position() + wheel.Object().Up() * wheel.radius;
}

Bounds ReachOf(std::span<WheelCollider*> wheels)
{
    Bounds reach{TopOf(*wheels.front()), {}};
    for (const WheelCollider* wheel : wheels) {
        const Vector3 top = TopOf(*wheel);
        reach = reach.Including(top).Including(top - wheel->Object().Up() * LongestWay(*wheel));
    }
    return reach;
}

std::optional<RayHit> FindGround(const Surroundings& surroundings, const WheelCollider& wheel)
{
    return surroundings.Raycast(TopOf(wheel), -wheel.Object().Up(), LongestWay(wheel), CanCarry);
}

// How much the speed of a point changes by an impulse there.
float Yield(const btRigidBody& solid, const btVector3& at, const btVector3& direction)
{
    return solid.computeImpulseDenominator(solid.getCenterOfMassPosition() + at, direction);
}

// What the brake does to a wheel that the tyre turns with this impulse.
float BrakeImpulse(const Tyre& tyre, float forwardImpulse)
{
    const float limit = std::max(tyre.wheel->brakeTorque, 0.0f) * Step;
    return std::clamp(forwardImpulse * tyre.wheel->radius - tyre.spin * tyre.inertia, -limit, limit);
}

float SpinAfter(const Tyre& tyre)
{
    return tyre.spin
        + (BrakeImpulse(tyre, tyre.forwardImpulse) - tyre.forwardImpulse * tyre.wheel->radius) / tyre.inertia;
}

// The tyre sticks to the ground as far as its load allows.
void Grip(Motion& motion, Tyre& tyre)
{
    const WheelCollider& wheel = *tyre.wheel;
    const btVector3 speed = motion.VelocityAt(tyre.at) - tyre.groundVelocity;
    const float yield = tyre.forwardYield;
    const float free = speed.dot(tyre.forward) - tyre.forwardImpulse * yield;
    // As if the brake held the wheel; if it cannot, the wheel rolls on against it.
    float forward = -free / yield;
    const float brake = BrakeImpulse(tyre, forward);
    const float spin = tyre.spin + brake / tyre.inertia;
    if (std::abs(spin - forward * wheel.radius / tyre.inertia) > 1e-4f)
        forward = (spin * wheel.radius - free) / (yield + wheel.radius * wheel.radius / tyre.inertia);
    float side = tyre.sideImpulse - speed.dot(tyre.side) / tyre.sideYield;

    const float forwardLimit = std::max(wheel.forwardFriction * wheel.forwardStiffness * tyre.load * Step, 1e-6f);
    const float sideLimit = std::max(wheel.sidewaysFriction * wheel.sidewaysStiffness * tyre.load * Step, 1e-6f);
    // Each by itself: with one limit for both, a tyre that slides sideways could not drive, and no track could turn.
    forward = std::clamp(forward, -forwardLimit, forwardLimit);
    side = std::clamp(side, -sideLimit, sideLimit);
    motion.Push(tyre.at, tyre.forward * (forward - tyre.forwardImpulse) + tyre.side * (side - tyre.sideImpulse));
    tyre.forwardImpulse = forward;
    tyre.sideImpulse = side;
}

} // namespace

Wheels::Wheels()
{
    World::Current().Room<PhysicsRoom>().Stepping.Subscribe(subscriptions, [this] {
        for (std::size_t first = 0; first < all.size();) {
            RigidBody* car = RigidBody::Above(all[first]->Object());
            std::size_t end = first + 1;
            while (end < all.size() && RigidBody::Above(all[end]->Object()) == car)
                end++;
            if (car)
                Turn(*car->actor, std::span(all).subspan(first, end - first));
            first = end;
        }
    });
}

// Its wheels touch nothing, so that a sleeping car would stay in the air when the ground goes.
bool Wheels::HasGroundMoved(const Surroundings& surroundings, const WheelCollider& wheel)
{
    const auto ground = FindGround(surroundings, wheel);
    const float compression = ground ? LongestWay(wheel) - ground->distance : 0;
    return std::abs(compression - wheel.compression) > 0.01f
        || (ground && ground->body && ground->body->VelocityAt(ground->point).Length() > 0.01f);
}

void Wheels::Turn(Actor& car, std::span<WheelCollider*> wheels)
{
    btRigidBody& solid = car.Solid();
    const bool isDriven =
        std::any_of(wheels.begin(), wheels.end(), [](const auto* wheel) { return wheel->motorTorque != 0; });
    if (car.CurrentMode() != Actor::Mode::Dynamic)
        return;
    const Surroundings surroundings(car, ReachOf(wheels));
    const auto hasGroundMoved = [&](const WheelCollider* wheel) { return HasGroundMoved(surroundings, *wheel); };
    if (isDriven || (!solid.isActive() && std::any_of(wheels.begin(), wheels.end(), hasGroundMoved)))
        car.Wake();
    if (!solid.isActive())
        return;

    Motion motion(solid);
    std::vector<Tyre> tyres;
    tyres.reserve(wheels.size());
    for (WheelCollider* wheel : wheels) {
        Tyre& tyre = tyres.emplace_back();
        tyre.wheel = wheel;
        tyre.inertia = std::max(wheel->mass * wheel->radius * wheel->radius / 2, 0.01f);
        tyre.spin = wheel->spinSpeed * DegreesToRadians + wheel->motorTorque * Step / tyre.inertia;

        const SceneObject& mount = wheel->Object();
        const Vector3 up = mount.Up();
        const auto ground = FindGround(surroundings, *wheel);
        wheel->isGrounded = ground.has_value();
        wheel->compression = ground ? LongestWay(*wheel) - ground->distance : 0;
        if (!ground)
            continue;
        const Vector3 ahead = Quaternion::AngleAxis(wheel->steerAngle, up) * mount.Forward();
        tyre.at = ToBullet(ground->point) - solid.getCenterOfMassPosition();
        tyre.groundVelocity = ground->body ? ToBullet(ground->body->VelocityAt(ground->point)) : btVector3(0, 0, 0);
        tyre.normal = ToBullet(ground->normal);
        tyre.side = ToBullet(Cross(ground->normal, ahead).Normalized());
        tyre.forward = tyre.side.cross(tyre.normal);
        tyre.groundBody = ground->body;
        tyre.forwardYield = Yield(solid, tyre.at, tyre.forward);
        tyre.sideYield = Yield(solid, tyre.at, tyre.side);
        const float closing = -(solid.getVelocityInLocalPoint(tyre.at) - tyre.groundVelocity).dot(tyre.normal);
        const float beyond = std::max(wheel->compression - wheel->suspensionDistance, 0.0f);
        tyre.load =
            std::max(0.0f,
                wheel->suspensionSpring * (wheel->compression + BumpStop * beyond) + wheel->suspensionDamper * closing)
            * std::max(Dot(up, ground->normal), 0.0f);
        motion.Push(tyre.at, tyre.normal * (tyre.load * Step));
    }
    for (int round = 0; round < Rounds; round++) {
        for (Tyre& tyre : tyres) {
            if (tyre.load > 0)
                Grip(motion, tyre);
        }
    }
    for (const Tyre& tyre : tyres) {
        WheelCollider& wheel = *tyre.wheel;
        float spin = SpinAfter(tyre);
        if (tyre.load > 0) {
            const float rolling = (motion.VelocityAt(tyre.at) - tyre.groundVelocity).dot(tyre.forward);
            spin =
                std::clamp(spin * wheel.radius, std::min(rolling, 0.0f) - MostSlip, std::max(rolling, 0.0f) + MostSlip)
                / wheel.radius;
        }
        wheel.spinSpeed = spin * RadiansToDegrees;
        wheel.spin = std::fmod(wheel.spin + wheel.spinSpeed * Step, 360.0f);
        if (tyre.load <= 0)
            continue;
        const btVector3 force =
            tyre.normal * tyre.load + (tyre.forward * tyre.forwardImpulse + tyre.side * tyre.sideImpulse) / Step;
        solid.applyForce(force, tyre.at);
        if (tyre.groundBody)
            tyre.groundBody->AddForceAt(-FromBullet(force), FromBullet(tyre.at + solid.getCenterOfMassPosition()));
    }
}

} // namespace Engine
