#pragma once

#include "Game/Base/Names.h"

#include <vector>

class AIWaypointSystem;
class TrafficCar;

// Keeps so many cars driving on the road waypoints below its object, around the player. They come and go where he
// does not see it: those that are far away or have stood for long return to a pool.
class TrafficController final : public Component {
public:
    static inline Ref<TrafficController> Instance;

    // The player's choice, which holds in all worlds and is kept between runs.
    void ChooseDensity(int cars);
    int ActiveCarCount() const;
    void MoveCarToPool(TrafficCar& car);
    // For a vehicle that appears on the road: the cars that would be inside it, or could not brake for it, go.
    void MakeRoomAt(Vector3 place);
    // Clears the roads at once, until they are enabled again.
    void DisableAllCars();
    void EnableAllCars() { areCarsEnabled = true; }

    void OnWake() override;
    void OnStart() override;

    std::vector<Ref<SceneObject>> carTemplates; // Each with a TrafficCar; they take turns.
    int poolSize = 30;                          // The most cars that there ever are.
    int density = 6;                            // Cars that should be driving; may change at any time.
    float range = 120;                          // Metres around the player.

private:
    enum class Sight { Matters, Ignored };

    void Tend();
    void Retire();
    void SendOutCar(Sight sight);
    TrafficCar* TakeFromPool();

    std::vector<Ref<AIWaypointSystem>> waypoints;
    std::vector<Ref<TrafficCar>> cars; // Those in the pool are switched off.
    bool areCarsEnabled = true;
};
