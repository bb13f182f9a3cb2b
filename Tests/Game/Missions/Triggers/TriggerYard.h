/*
 * Sets up a trigger volume and a visitor that can be sent into it and out again, for the tests of
 * the trigger components. A test adds its components to the volume, asks Count for counters and
 * then calls Enter and Leave. Both of these run the world for a tenth of a second, so that the
 * physics notices the move.
 */
#pragma once

#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <deque>

using namespace std::chrono_literals;

enum class Visitor { Walker, Motorist, Machinist, EmptyCar, Pedestrian };

// Level ground with the player, a trigger volume some way off, and somebody who comes to it and goes.
class TriggerYard : public GameWorld {
public:
    // The volume stands here, and a box 12 deep centred on it spans z from 24 to 36. Outside, at z
    // 5, is well clear of it.
    static constexpr Vector3 Inside{0, 0.05f, 30};
    static constexpr Vector3 Outside{5, 0.05f, 5};

    explicit TriggerYard(Visitor kind = Visitor::Walker)
        : GameWorld("CarYard")
    {
        volume.SetPosition(Inside);
        auto& box = volume.AddComponent<BoxCollider>();
        box.SetSize({12, 8, 12});
        box.SetTrigger(true);
        Run(0.4s);
        Become(kind, Outside);
    }

    static PlayerInteraction& Me() { return *Player::Instance->playerInteraction; }

    void Become(Visitor kind, Vector3 place)
    {
        switch (kind) {
        case Visitor::Walker:
            // The walker is the player himself and stays where he is; place is not used for him.
            visitor = Me().Object();
            break;
        case Visitor::Motorist:
            visitor = Spawn("Vehicles/Cars/Hatchback", place);
            RunFrames(2);
            visitor->GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
            break;
        case Visitor::Machinist:
            visitor = Spawn("Vehicles/Machines/Tipper", place);
            Player::Instance->SetInsideVehicle(*visitor->GetComponent<VehicleDriver>());
            break;
        case Visitor::EmptyCar:
            visitor = Spawn("Vehicles/Cars/Hatchback", place);
            break;
        case Visitor::Pedestrian:
            visitor = Spawn("Characters/Pedestrian", place);
            break;
        }
        Run(0.2s);
    }
    void Enter() { MoveTo(Inside); }
    void Leave() { MoveTo(Outside); }

    // Of the times that it is raised from now on.
    const int& Count(SceneEvent<>& event)
    {
        // A deque does not move its elements when one is added at the end, so the references held
        // by the caller and by the callback survive later calls. A vector could leave them
        // dangling.
        int& count = counts.emplace_back();
        event.Subscribe(subscriptions, [&count] { count++; });
        return count;
    }

    SceneObject& volume = SceneObject::Create("Volume");
    Ref<SceneObject> visitor;

private:
    void MoveTo(Vector3 place)
    {
        // For a motorist or a machinist the visitor is the vehicle, so that is what gets moved,
        // not the player.
        if (visitor == &Me().Object())
            Player::Instance->Teleport(place);
        else
            visitor->SetPosition(place);
        Run(0.1s);
    }

    // Declared before the subscriptions and so destroyed after them: the numbers outlive the
    // callbacks that write to them.
    std::deque<int> counts;
    Subscriptions subscriptions;
};
