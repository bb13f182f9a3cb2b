#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// Shows the cars that can be bought, locked until they are. One in a level.
class GarageController final : public Component {
public:
    static inline Ref<GarageController> Instance;

    // Fresh copies of all cars but those that the player has driven, which stay where he left them.
    void ReloadGarage();
    // Beside the car whose name holds this text, which comes home for him, or else to the middle of the garage. A job
    // vehicle is not kept here: for one of those he stays where he is.
    void MovePlayerToGarage(const std::string& name);
    // All that nobody drives within so many metres of a place come home.
    void FetchCars(Vector3 place, float radius);

    void OnWake() override { Instance = this; }
    void OnStart() override;
    void OnUpdate() override;

    std::vector<Ref<SceneObject>> vehicles;               // Cars in their bays, which are switched off and copied.
    std::vector<Ref<SceneObject>> playerTeleportPosition; // One for each of them.
    Ref<SceneObject> confetti;                            // Emitters that play over a car which he has just bought.

    // Running state.
    std::vector<Ref<SceneObject>> vehclesInstance; // One for each bay, wherever it is; none where it has been wrecked.

private:
    // The number of bays when no car's name holds this text.
    std::size_t FindBay(const std::string& name) const;
    void Renew(std::size_t bay);
    Routine Celebrate(std::size_t bay);
    void ShowNearCars();

    float interval = 1; // Seconds until the next look at the distances.
};
