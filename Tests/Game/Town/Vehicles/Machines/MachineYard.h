/*
 * Provides a ready yard in which tests spawn machines, seat the player and drive by holding keys
 * for a stretch of simulated time. Park only spawns a machine, whereas Board also seats him and
 * waits until he has settled.
 */
#pragma once

#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "GameWorld.h"

#include <chrono>
#include <string>

// Flat ground with a player, his cameras, upgrades and the catalogue of vehicles.
class MachineYard : public GameWorld {
public:
    MachineYard()
    {
        SceneObject& ground = SceneObject::Create("Ground");
        // The box is 1 high, so a centre at -0.5 puts its top at y = 0, where machines are parked.
        ground.SetPosition({0, -0.5f, 0});
        ground.AddComponent<BoxCollider>().SetSize({600, 1, 600});
        Spawn("Samples/Stage", {-50, 0, -50});
        Run(std::chrono::duration<double>(0.4));
    }

    // By the name of its template.
    VehicleDriver& Park(const std::string& machine, Vector3 position = {})
    {
        return *Spawn("Vehicles/Machines/" + machine, position).GetComponent<VehicleDriver>();
    }
    VehicleDriver& Board(const std::string& machine)
    {
        VehicleDriver& vehicle = Park(machine);
        Player::Instance->SetInsideVehicle(vehicle);
        Run(std::chrono::duration<double>(0.5));
        return vehicle;
    }
    void Hold(std::initializer_list<Key> keys, std::chrono::duration<double> time)
    {
        // The keys go down together before time advances and come up after it, with no frame run
        // after the release.
        for (const Key key : keys)
            Input::Press(key);
        Run(time);
        for (const Key key : keys)
            Input::Release(key);
    }
};
