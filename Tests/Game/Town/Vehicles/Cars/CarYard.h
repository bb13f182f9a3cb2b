/*
 * Sets up the scene that the car tests share and gives them short ways to act in it. Building a
 * yard spawns the chosen car and lets it settle; after that, time passes only through the run
 * calls, made directly or inside Hold, Tap, GetIn and SeatBot. The references to the car's parts
 * stay bound to that first car, whatever else a test spawns.
 */
#pragma once

#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

// Level ground, one of the game's cars at the origin, and the player beside its door.
class CarYard : public GameWorld {
public:
    explicit CarYard(const std::string& make = "Hatchback")
        : GameWorld("CarYard")
        , object(Spawn("Vehicles/Cars/" + make))
    {
        Run(0.6s);
    }

    static PlayerInteraction& Me() { return *Player::Instance->playerInteraction; }
    static Health& MyHealth() { return *Player::Instance->healthModule; }
    float Speed() const { return Dot(body.Velocity(), object.Forward()) * 3.6f; } // Kilometres an hour.
    // Replaces the whole velocity, so sideways and falling motion are lost while spin stays. 36
    // km/h becomes 10 m/s along the nose, and a negative value drives backwards.
    void SetSpeed(float kilometresPerHour) { body.SetVelocity(object.Forward() * (kilometresPerHour / 3.6f)); }

    // Room for speed. Not with bots, whose paths over so much ground take seconds to find.
    static void Widen() { Scenes::FindObject("Ground")->SetLocalScale({900, 1, 900}); }
    void Hold(std::initializer_list<Key> keys, std::chrono::duration<double> time)
    {
        for (const Key key : keys)
            Input::Press(key);
        Run(time);
        for (const Key key : keys)
            Input::Release(key);
    }
    void Tap(Key key)
    {
        // The frame after the release lets the game see the key up, so that a second tap counts as
        // a new one.
        Hold({key}, 0.04s);
        RunFrames(1);
    }
    void GetIn()
    {
        Tap(Key::G);
        Run(1.4s);
        EXPECT_TRUE(car.canDrive);
    }
    PlayerInteraction& SeatBot(int seatID)
    {
        auto& bot = *Spawn("Characters/Pedestrian", {6, 0, 0}).GetComponent<PlayerInteraction>();
        // Gives the new bot a frame to start before it is seated.
        RunFrames(1);
        seats.RequestEntering(seatID, bot, false, true);
        RunFrames(2);
        return bot;
    }
    // Across the car's way, so many metres before its middle.
    void BuildWall(float ahead)
    {
        SceneObject& wall = SceneObject::Create("Wall");
        // The box is one metre deep, so its middle goes half a metre further for the near face to
        // lie at the given distance. It is placed along world z, which suits a car that faces that
        // way.
        wall.SetPosition(object.Position() + Vector3{0, 2, ahead + 0.5f});
        wall.AddComponent<BoxCollider>().SetSize({20, 6, 1});
    }

    // Has to stay first: members are initialised in the order they are declared, and the
    // references below are looked up through it.
    SceneObject& object;
    CarController& car = *object.GetComponent<CarController>();
    VehicleSync& seats = *object.GetComponent<VehicleSync>();
    VehicleHealth& health = *object.GetComponent<VehicleHealth>();
    RigidBody& body = *object.GetComponent<RigidBody>();
};
