/*
 * Drives a four-wheeled car for the player, for a car AI, or with nobody in it. Each frame reads
 * the controls into input fields, which ApplyInput can also fill, and updates damping, sound,
 * lights and visible wheels. Each physics step turns those fields into torque, brakes and
 * steering, with some helping forces. Contacts take a path of their own, to damage, events and
 * effects. OnStart must find a body and four wheels, the front pair first, since the later code
 * indexes them without asking.
 */
#include "Game/Town/Vehicles/Cars/CarController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Fittings/CarHorn.h"
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

using Engine::WheelCollider;

namespace {

constexpr std::size_t WheelCount = 4;
constexpr float ReverseThrottle = -0.7f;
constexpr float GentleBrake = 300; // Newton metres a wheel: slows a coasting car, and holds a parked one.
constexpr float EmptyDamping = 0.5f;
constexpr float HarmlessBump = 10;  // Metres a second.
constexpr float LightShare = 0.05f; // Of a car's mass.
constexpr int HurtingSpeed = 11;    // Kilometres an hour.
constexpr float SpeedCapEvery = 3;  // Seconds.

// A value that is eased towards zero never quite gets there. Below 0.01 it becomes exactly 0,
// which Steer tests for.
float WithoutTremble(float value)
{
    return std::abs(value) < 0.01f ? 0 : value;
}

// Twice the force from a standstill, once at 25 km/h, half from 125 km/h on.
float TorqueFactor(float kilometresPerHour)
{
    // At 10 km/h the factors are 1.6 and 1, at 75 km/h they are 1 and 0.75.
    return Lerp(2, 1, kilometresPerHour / 25) * Lerp(1, 0.5f, InverseLerp(25, 125, kilometresPerHour));
}

bool IsGrounded(const Ref<WheelCollider>& wheel)
{
    return wheel->IsGrounded();
}

// Newtons.
float Weight(const RigidBody& body)
{
    return -body.Mass() * Physics::Gravity().y;
}

} // namespace

// Looked up at the first use and then kept, so it also works before OnStart.
RigidBody* CarController::Body() const
{
    if (!body)
        body = Object().GetComponent<RigidBody>();
    return body.Get();
}

bool CarController::IsPlayerInside() const
{
    return vehicleSync && vehicleSync->isPlayerInside();
}

// Any one of the three is enough. A car that the player may drive counts as driven even when no
// seat is reported taken.
bool CarController::HasDriver() const
{
    return isControlledByCarAi || canDrive || (vehicleSync && vehicleSync->IsDriverSeatTaken());
}

void CarController::OnWake()
{
    CallLater(&CarController::RaiseSpeedCap, 0, SpeedCapEvery);
}

void CarController::OnStart()
{
    // Empty entries go first, so the count below is of real wheels: five entries with one empty
    // still pass.
    std::erase_if(wheelsCollider, [](const Ref<WheelCollider>& wheel) { return !wheel; });
    if (wheelsCollider.size() != WheelCount || !Body()) {
        Log::Error("The car \"" + Object().Path() + "\" needs a body and four wheels.");
        // Disabled, because Drive and Steer would reach for wheels that are not there.
        return SetEnabled(false);
    }
    vehicleSync = Object().GetComponent<VehicleSync>();
    if (!stopCar)
        engineSound.Start(Object());
}

void CarController::RaiseSpeedCap()
{
    constexpr float firstLevel = 10;
    constexpr float lastLevel = 50;
    const float level = UpgradeController::Instance ? UpgradeController::Instance->GetAvgUpgradeLevel(false) : 0;
    // Up to level 10 nothing changes. Above it, level 30 of 50 gives 0.6 of the way from 55 to
    // 100, which is 82 km/h. A cap that is already higher stays.
    if (level > firstLevel)
        maxSpeedKMH = std::max(maxSpeedKMH, Lerp(55, 100, level / lastLevel));
}

void CarController::SetSpeedCap(float kilometresPerHour)
{
    maxSpeedKMH = kilometresPerHour;
    // Otherwise the repeating call could lift the cap again within three seconds.
    CancelCall(&CarController::RaiseSpeedCap);
}

void CarController::StopCar(bool stop)
{
    // Drive reads this in the physics step: no torque, and the full braking force on the wheels.
    stopCar = stop;
    if (stop)
        engineSound.Stop();
    else
        engineSound.Start(Object());
}

// The steering angle and brake force given here last only until the next driving step: Drive works
// the force out anew, and Steer moves the angle to what the horizontal input asks for. When
// ReadControls runs, it overwrites the other three in each frame.
void CarController::ApplyInput(float horizontal, float vertical, float steerAngle, float breakForce, float braking)
{
    horizontalInput = horizontal;
    verticalInput = vertical;
    currentSteerAngle = steerAngle;
    currentbreakForce = breakForce;
    brakingForceInput = braking;
}

void CarController::CmdHorn(int hornID, Vector3 position, const Quaternion& rotation)
{
    if (!CarHornSoundPrefab)
        return;
    if (auto* horn = SpawnFor(*this, *CarHornSoundPrefab, position, rotation).GetComponent<CarHorn>())
        horn->PlayCarHorn(hornID, position, Object());
}

void CarController::LetGo()
{
    horizontalInput = verticalInput = 0;
    activeSlowdown = isHandBrakeOn = areBrakeLightsOn = areReverseLightsOn = false;
    // Lets the next physics step through at once, so that an abandoned car loses its torque and
    // gets its holding brake without waiting out the interval.
    interval = 0;
}

void CarController::OnUpdate()
{
    if (!body)
        return;
    const bool hasDriver = HasDriver();
    // Without a driver the speed reads 0 even while the car rolls, and so RunInto hurts nobody
    // with it.
    currentSpeed = hasDriver ? body->Velocity().Length() * KilometresPerHour : 0;
    // The AI goes before the player's controls: while it is in charge they are not read.
    if (canDrive && !isControlledByCarAi && GameInput::Ins)
        ReadControls();
    if (canDrive && clampSpeed)
        LimitSpeed(*body, maxSpeedKMH);

    // Written only when it changes. Angular damping never falls below 0.05, so a driven car gets 0
    // and 0.05, an empty or stopped one 0.5 for both.
    if (const float damping = hasDriver && !stopCar ? 0 : EmptyDamping; damping != body->Damping()) {
        body->SetDamping(damping);
        body->SetAngularDamping(std::max(damping, 0.05f));
    }
    RightIfOverturned();
    engineSound.Update(currentSpeed, verticalInput, hasDriver);
    ShowLights();
    // The wheels of a sleeping car without a driver do not move, so their poses need no update.
    if (hasDriver || !body->IsSleeping())
        ShowWheels();
    if (verticalInput > 0)
        OnStartDriving.Raise();
    // Adds up the way from frame to frame. The position is forgotten once he is out, so the
    // distance to where he next gets in is not counted.
    if (lastPosition && IsPlayerInside())
        Achievements::IncreaseAchievement("driver", Distance(Object().Position(), *lastPosition));
    lastPosition = IsPlayerInside() ? std::optional(Object().Position()) : std::nullopt;
}

void CarController::ReadControls()
{
    const GameInput& input = *GameInput::Ins;
    constexpr float steeringRate = 10;
    // Closes a part of the gap in each frame: at 60 frames a second about a sixth of it.
    horizontalInput = WithoutTremble(Lerp(horizontalInput, input.steerValue, steeringRate * Clock::FrameTime()));
    verticalInput = 0;
    if (input.isSteeringWheelHold)
        verticalInput = input.gear > 0 ? 1 : ReverseThrottle;
    // Coasting means that throttle, brake and steering are all let go. Drive then uses the gentle
    // brake.
    activeSlowdown = !input.isSteeringWheelHold && input.brakingForceInput == 0 && input.steerValue == 0;
    brakingForceInput = input.brakingForceInput;
    // Taken from the control alone, before the automatic braking below, so that a change of gear
    // brakes all four wheels and does not make the rear ones slide.
    isHandBrakeOn = brakingForceInput > 0;

    // The other gear first stops the car.
    const float ahead = Dot(body->Velocity(), Object().Forward());
    // Opposite signs mean that the car rolls against its gear: 10 m/s ahead in reverse gives -7,
    // and so full brakes. Once it is down to 1 m/s the torque may turn it round.
    if (ahead * verticalInput < 0 && body->Velocity().Length() > 1)
        brakingForceInput = 1;

    // Comes after the controls so that it overrules them: once the outcome is told, the car brakes
    // to a stand.
    if (MissionOutcome::Current().IsTold()) {
        horizontalInput = verticalInput = 0;
        brakingForceInput = 1;
        // Drive asks for this before the brake input, so leaving it on would put the gentle brake
        // in place of the full one.
        activeSlowdown = false;
    }

    const float direction = Dot(Object().Forward(), body->Velocity().Normalized());
    // Half is the cosine of 60 degrees. When the car slides more sideways than that, the lights
    // keep their last state.
    if (std::abs(direction) > 0.5f)
        areReverseLightsOn = direction < 0 && currentSpeed > 1;
    // In reverse gear while still rolling ahead the brake lights burn. Once the car goes
    // backwards, the reverse lights take their place.
    areBrakeLightsOn = (brakingForceInput > 0 || verticalInput < 0) && !areReverseLightsOn;
}

// Else a mission that needs this very car could be neither won nor lost.
void CarController::RightIfOverturned()
{
    constexpr float overturnedBelow = 0.5f; // Its up axis points no higher.
    constexpr float restingBelow = 1;       // Metres a second.
    constexpr float patience = 3;           // Seconds.
    // An up axis whose height is below 0.5 means a lean of more than 60 degrees.
    const bool lies = Object().Up().y < overturnedBelow && body->Velocity().Length() < restingBelow;
    // One frame upright or in motion starts the count again.
    lyingSeconds = lies ? lyingSeconds + Clock::FrameTime() : 0;
    if (lyingSeconds < patience)
        return;
    // About its middle, so that it keeps to the room it has, and high enough to drop on its wheels.
    constexpr float middleHeight = 0.9f; // Metres.
    constexpr float drop = 0.5f;
    const Vector3 middle = Object().ToWorld(Vector3::Up() * middleHeight);
    // Only the heading is kept, while pitch and roll are dropped.
    const float heading = std::atan2(Object().Forward().x, Object().Forward().z) * RadiansToDegrees;
    // Puts the middle 0.5 metres above where it was. On its roof with its origin at 1.8 metres,
    // the car has its middle at 0.9, and the new origin comes to 0.5.
    Object().SetPose(middle + Vector3::Up() * (drop - middleHeight), Quaternion::Euler(0, heading, 0));
    body->SetAngularVelocity({});
    // A body at rest may be asleep, and would then hang in the air instead of dropping.
    body->WakeUp();
}

void CarController::ShowLights()
{
    // Asks for a driver as well, so flags that were left on do not light an empty car.
    SetActive(brakeLights, areBrakeLightsOn && HasDriver());
    SetActive(driveBackwardsLights, areReverseLightsOn && HasDriver());
    SetActive(policeLightBar, forceShowPoliceLights || IsPlayerInside());
}

void CarController::ShowWheels()
{
    // A car may have fewer visible wheels than colliders. The two lists are matched by index.
    for (std::size_t i = 0; i < std::min(wheelVisuals.size(), WheelCount); i++) {
        if (!wheelVisuals[i] || !wheelsCollider[i])
            continue;
        Vector3 position;
        Quaternion rotation;
        wheelsCollider[i]->GetWorldPose(position, rotation);
        wheelVisuals[i]->SetPose(position, rotation);
    }
}

void CarController::OnPhysicsStep()
{
    if (!body)
        return;
    // A car that neither the AI nor the player uses goes on only every 1 to 1.5 seconds. In
    // between, its wheels keep the torque and brakes they were last given.
    if (!isControlledByCarAi && !canDrive && !IsPlayerInside()) {
        interval -= Clock::PhysicsStep;
        if (interval > 0)
            return;
        // The random length spreads the work, so that parked cars do not all take the same step.
        interval = Random::Range(1.0f, 1.5f);
    }
    Drive();
    // The AI gets the steering help only where arcade steering is switched on, everyone else
    // always.
    if (!isControlledByCarAi || activateArcadeSteering)
        HelpSteering();
    if (canDrive && !isControlledByCarAi)
        ResistOverturning();
    Steer();
}

void CarController::Drive()
{
    const bool isDriven = canDrive || isControlledByCarAi;
    calTorque = stopCar || !isDriven ? 0 : TorqueFactor(currentSpeed) * verticalInput * motorForce;
    // The first that applies wins: a stopped car brakes fully and a coasting one gently. Otherwise
    // the brake control counts, but with nobody driving never less than the holding brake.
    if (stopCar)
        currentbreakForce = brakingForce;
    else if (activeSlowdown)
        currentbreakForce = GentleBrake;
    else
        currentbreakForce = std::max(brakingForce * brakingForceInput, isDriven ? 0 : GentleBrake);
    // In a bend the brake control is a hand brake: it leaves the front wheels free, and the rear ones slide.
    constexpr float slidingGrip = 0.4f;
    // At full steering the front brakes fall to 0 and the rear grip to 0.4 of its value. At half
    // steering they are 0.5 and 0.7.
    const float slide = isHandBrakeOn ? std::abs(horizontalInput) : 0;
    for (std::size_t i = 0; i < WheelCount; i++) {
        const bool isFront = i < 2;
        WheelCollider& wheel = *wheelsCollider[i];
        wheel.motorTorque = calTorque;
        wheel.brakeTorque = currentbreakForce * (isFront ? 1 - slide : 1);
        wheel.sidewaysStiffness = sidewaysFrictionStiffness * (isFront ? 1 : Lerp(1, slidingGrip, slide));
    }
}

void CarController::Steer()
{
    constexpr float rate = 15;
    // The curve scales the largest angle by speed. The player's wheels are eased towards the
    // result, all others take it at once.
    const float wanted = maxSteerAngle * steeringVelocityCurve.Evaluate(currentSpeed) * horizontalInput;
    currentSteerAngle =
        WithoutTremble(IsPlayerInside() ? Lerp(currentSteerAngle, wanted, rate * Clock::PhysicsStep) : wanted);

    // Both front wheels roll round one point, the first one on the narrower circle.
    const Vector3 first = wheelsCollider[0]->Object().LocalPosition();
    // Taken from where the wheels sit: 0 and 1 share the front axle, and 2 belongs to the rear
    // one.
    const float track = std::abs(first.x - wheelsCollider[1]->Object().LocalPosition().x);
    const float wheelbase = std::abs(first.z - wheelsCollider[2]->Object().LocalPosition().z);
    const auto angleAt = [&](float offset) {
        // Straight ahead the tangent is 0, and the radius would be a division by zero.
        if (currentSteerAngle == 0)
            return 0.0f;
        // The radius is found without its sign, and copysign below gives the wheels the side of
        // the steering angle again.
        const float radius = std::abs(wheelbase / std::tan(currentSteerAngle * DegreesToRadians));
        return std::copysign(std::atan2(wheelbase, radius + offset) * RadiansToDegrees, currentSteerAngle);
    };
    wheelsCollider[0]->steerAngle = angleAt(-track / 2);
    wheelsCollider[1]->steerAngle = angleAt(track / 2);
}

void CarController::HelpSteering()
{
    const float ahead = Dot(body->Velocity(), Object().Forward());
    // Needs a car that moves ahead at 1 m/s or more with all four wheels down, since the torque
    // would spin it in the air.
    if (ahead < 1 || !std::ranges::all_of(wheelsCollider, IsGrounded))
        return;
    if (artificialSteerStrength > 0) {
        constexpr float lever = 0.4f;  // Metres.
        constexpr float fullSpeed = 5; // Metres a second.
        // The strength only switches this on; the size comes from the weight. A car of 1000 kg
        // under a gravity of 9.81, at 2.5 m/s and full steering, gets 9810 * 0.4 * 0.5 = 1962
        // newton metres.
        body->AddTorque(Vector3::Up() * (horizontalInput * Weight(*body) * lever * Clamp01(ahead / fullSpeed)));
    }
    if (driftAssistStrength > 0)
        CatchDrift(ahead);
}

void CarController::CatchDrift(float forwardSpeed)
{
    constexpr float widest = 90;   // Degrees.
    constexpr float fullSpeed = 3; // Metres a second.
    // The angle between where the car travels and where its nose points, with a sign for the side.
    const float drift = std::clamp(SignedAngle(body->Velocity(), Object().Forward(), Object().Up()), -widest, widest);
    // Positive when the car drifts wider than it may. Steering changes the angle that is allowed,
    // so a drift the player asks for is not fought.
    const float error = std::abs(drift) - std::abs(targetDriftAngle + horizontalInput * steerAngleContribution);
    // How fast the error grows in a second. The exchange stores this step's error for the next
    // one. From 19.9 to 20 degrees in a step of 0.02 seconds makes 5, and the answer becomes 25.
    const float growth = (error - std::exchange(prevDriftError, error)) / Clock::PhysicsStep;
    // Without a lower bound of 0, a drift within the allowed angle would be pushed wider.
    const float answer = std::copysign(std::clamp(error + growth, 0.0f, widest), drift);
    const float force = answer * maxDriftAssistForce * Clamp01(forwardSpeed / fullSpeed) * driftAssistStrength;
    const Vector3 rearAxle = (wheelsCollider[2]->Object().Position() + wheelsCollider[3]->Object().Position()) / 2;
    // Acting on the rear axle and not on the middle, the push turns the car as well as shifting
    // it.
    body->AddForceAt(Object().Right() * force, rearAxle);
}

// Else a kerb that he takes aslant would throw it on its roof.
void CarController::ResistOverturning()
{
    constexpr float leastLean = 20; // Degrees.
    constexpr float mostLean = 70;
    constexpr float leastSpeed = 3; // Metres a second. Slower, it would balance on top of a wall.
    constexpr int mostWheels = 2;   // With more on the ground it climbs a slope, off which it would be lifted.
    constexpr float lever = 1.5f;   // Metres.
    const float lean = Angle(Object().Up(), Vector3::Up());
    // At a lean of 30 degrees the torque below is half of weight times lever. Past 70 degrees the
    // car is let fall, and RightIfOverturned sees to it once it lies still.
    if (lean < leastLean || lean > mostLean || body->Velocity().Length() < leastSpeed
        || std::ranges::count_if(wheelsCollider, IsGrounded) > mostWheels)
        return;
    // The product has the length of the lean's sine.
    body->AddTorque(Cross(Object().Up(), Vector3::Up()) * (Weight(*body) * lever));
}

void CarController::OnContactBegin(const Contact& contact)
{
    if (stopOnCollisionWithPlayer && Player::IsPlayer(*contact.otherObject))
        stopCar = true;
    if (contact.otherObject->HasTag(GameTags::Player))
        RunInto(contact);
    // One contact can do both: RunInto hurts the one who was hit, TakeBlow damages the car.
    TakeBlow(contact);
}

void CarController::TakeBlow(const Contact& contact)
{
    // He is one blow. His limbs, once he lies, would be a dozen more.
    const auto* person = contact.otherObject->GetComponentInParents<Health>();
    // A limb finds its Health on a parent, while the person's own object carries it itself and so
    // still counts as the one blow.
    const bool isLimb = person && &person->Object() != contact.otherObject;
    const int layer = contact.otherObject->Layer();
    if (isLimb || layer == GameLayers::Player)
        return;
    ShowEffect(hitEffect, contact);
    // Along a fence it meets the next part every few metres.
    const float speed = contact.ImpactSpeed();
    // What flies off hurts no car, however fast it drives: a cone, a lamp post, rubble.
    const RigidBody* other = contact.otherBody;
    // For a car of 1500 kg this is a loose body below 75 kg. Kinematic bodies and those without a
    // body count as solid, and so do people whatever they weigh.
    const bool givesWay = !person && other && !other->IsKinematic() && other->Mass() < Body()->Mass() * LightShare;
    int damage = 0;
    // A bump of up to 10 m/s leaves the damage at 0 and raises no event.
    if (speed > HarmlessBump && !givesWay) {
        OnVehicleCollision.Raise();
        damage = Amounts::Whole(speed);
    }
    auto* health = Object().GetComponentInParents<VehicleHealth>();
    // Something on the bot layer costs 1, however hard the blow. Bullets are left out of this
    // path.
    if (health && !contact.otherObject->HasTag(GameTags::Bullet))
        health->TakeDamage(layer == GameLayers::Bot ? 1 : damage, IsPlayerInside(), false);
}

void CarController::RunInto(const Contact& contact)
{
    // The speed in kilometres an hour is the damage, so 40 km/h takes 40. Below 11 nothing
    // happens, not even the effect.
    const int damage = Amounts::Whole(currentSpeed);
    if (damage < HurtingSpeed)
        return;
    OnVehicleCollision.Raise();
    ShowEffect(bloodEffect, contact);
    // Cars without canDrive still raise the event and show the effect, but do not hurt.
    if (auto* health = contact.otherObject->GetComponent<Health>(); health && canDrive) {
        health->TakeDamage(static_cast<float>(damage), AttackType::Car, {}, IsPlayerInside());
        if (const auto* own = Object().GetComponent<RigidBody>())
            health->SweepOffFeet(own->Velocity());
    }
}

void CarController::ShowEffect(const Ref<SceneObject>& effect, const Contact& contact) const
{
    // The effect needs a point to stand on, and a contact can come without one.
    if (!effect || contact.points.empty())
        return;
    const Engine::ContactPoint& touch = contact.points.front();
    // Turns the effect's up axis onto the surface normal, so that it points away from what was
    // touched.
    SpawnFor(*this, *effect, touch.point, Quaternion::FromTo(Vector3::Up(), touch.normal));
}

void DescribeCarController(Engine::Types& types)
{
    // Vehicle is described first, because CarController names it as its base.
    types.Add<Vehicle>("Vehicle").Base<Component>().Field("isControlledByCarAi", &Vehicle::isControlledByCarAi);
    types.Add<CarController>("CarController")
        .Base<Vehicle>()
        .Field("OnVehicleCollision", &CarController::OnVehicleCollision)
        .Field("OnStartDriving", &CarController::OnStartDriving)
        .Field("wheelsCollider", &CarController::wheelsCollider)
        .Field("wheelVisuals", &CarController::wheelVisuals)
        .Field("motorForce", &CarController::motorForce)
        .Field("brakingForce", &CarController::brakingForce)
        .Field("maxSteerAngle", &CarController::maxSteerAngle)
        .Field("steeringVelocityCurve", &CarController::steeringVelocityCurve)
        .Field("maxSpeedKMH", &CarController::maxSpeedKMH)
        .Field("clampSpeed", &CarController::clampSpeed)
        .Field("sidewaysFrictionStiffness", &CarController::sidewaysFrictionStiffness)
        .Field("stopOnCollisionWithPlayer", &CarController::stopOnCollisionWithPlayer)
        .Field("stopCar", &CarController::stopCar)
        .Field("activateArcadeSteering", &CarController::activateArcadeSteering)
        .Field("artificialSteerStrength", &CarController::artificialSteerStrength)
        .Field("driftAssistStrength", &CarController::driftAssistStrength)
        .Field("targetDriftAngle", &CarController::targetDriftAngle)
        .Field("steerAngleContribution", &CarController::steerAngleContribution)
        .Field("maxDriftAssistForce", &CarController::maxDriftAssistForce)
        .Field("brakeLights", &CarController::brakeLights)
        .Field("driveBackwardsLights", &CarController::driveBackwardsLights)
        .Field("policeLightBar", &CarController::policeLightBar)
        .Field("forceShowPoliceLights", &CarController::forceShowPoliceLights)
        .Field("hitEffect", &CarController::hitEffect)
        .Field("bloodEffect", &CarController::bloodEffect)
        .Field("engineSound", &CarController::engineSound)
        .Field("CarHornID", &CarController::CarHornID)
        .Field("CarHornSoundPrefab", &CarController::CarHornSoundPrefab)
        .Field("Cameradistance", &CarController::Cameradistance)
        .Field("Cameraheight", &CarController::Cameraheight)
        .Field("CamerarotationDamping", &CarController::CamerarotationDamping)
        .Field("CameraheightDamping", &CarController::CameraheightDamping)
        .Field("CameradefaultFOV", &CarController::CameradefaultFOV)
        .Operation("StopCar", &CarController::StopCar)
        .Operation("CmdSetBrakeLights", &CarController::CmdSetBrakeLights)
        .Operation("CmdSetReverseLights", &CarController::CmdSetReverseLights);
}
