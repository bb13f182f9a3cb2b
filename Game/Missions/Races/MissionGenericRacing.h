#pragma once

#include "Game/Missions/Generic/MissionGenericBase.h"

#include <string>
#include <vector>

class CarController;

// A race against computer drivers, on roads cleared of traffic from when he sits in his car at the start. Every race
// that he wins costs the player's car as much turbo as can help it in one, until he has the top level. The scene wires
// a trigger to StartRace, and a finish line to the win and the loss.
class MissionGenericRacing final : public MissionGenericBase {
public:
    // Won, of all races together. Stored.
    static int ComplatedRacesCount();
    static void SetComplatedRacesCount(int value);
    // The live mission is a race, as a bonus or as a generic one.
    static bool IsLive();
    static Event<>& OnRaceStartedEvent();

    void StartRace();
    void MissionCompleted() override;
    void MissionFailed() override;

    void OnEnabled() override;
    void OnUpdate() override;
    void OnDestroyed() override;

    SceneEvent<> OnRaceStarting;
    Ref<CarController> playerCar;
    std::vector<Ref<CarController>> rivals; // Each with a CarAI; from the slowest to the fastest.
    Ref<SceneObject> metaOBJ;               // The finish and the signs, which go a while after the race.
    // The range of the rivals, and of the player's car from no turbo to enough; with enough he has a little more.
    float maxSpeedKMH = 150;
    float minSpeedKMH = 100;
    float maxTorque = 800;
    float minTorque = 500;
    float missionFailDelay = 2; // Seconds before the loss page.
    // In place of the usual failTextKey once he has all the turbo that helps. May be empty.
    std::string failTextKeyWithTurbo;

    // Running state.
    bool raceStarded = false;
    bool raceFinished = false;

private:
    // From 0, the slowest, to 1.
    void Tune(CarController& car, float share) const;
    void TunePlayerCar();
    void StopRivalsBehind() const;
    void StartRivals() const;
    // In the player's car, where the rivals wait.
    bool IsPlayerAtStart() const;
    void FreezeRivals(bool isFrozen) const;
    Routine SettleCars();
    Routine FailAfterDelay();
    Routine CleanUp();

    bool isPlayerReady = false;
};
