#pragma once

#include "Career/Hands.h"

#include <deque>

class Surroundings;

// Gets the player somewhere, on foot or in whatever he drives: round what he sees, and out of corners.
class Pilot {
public:
    explicit Pilot(Hands& hands)
        : hands(hands)
    {
    }

    // For one frame. True, with the brakes on, once he is within so many metres. He does not go round the object that
    // he is bound for.
    bool GoTo(Vector3 place, float within, const SceneObject* boundFor = nullptr);
    // For one frame: straight at it, at so many metres a second if the car can.
    void RaceAt(Vector3 place, float speed);
    // For one frame. True once he stands.
    bool Stop();
    // For one frame. True once he is on foot.
    bool GetOut();

private:
    // What the body that he steers can do. Metres.
    struct Build {
        float halfWidth = 0;
        float halfLength = 0;
        float turningRadius = 0; // 0: it turns on the spot.
    };

    static Build BuildOfBody();
    void FollowRoute(Vector3 place, Surroundings& surroundings);
    bool IsRouteStale(Vector3 place, const Surroundings& surroundings);
    Vector3 PlaceAhead(float metres) const;
    float SafeSpeed(float wayLeft) const;
    void SteerWheels(Vector3 aim, float speed, const Surroundings& surroundings);
    void WatchProgress();
    void BackOff(double seconds);

    Hands& hands;
    std::deque<Vector3> route;
    Vector3 goal;
    Ref<SceneObject> body; // For which the route was made.
    double nextLook = 0;

    double lastSteered = -1;
    double backingUntil = 0;
    double progressTime = 0;
    Vector3 progressPlace;
    int timesStuck = 0; // In a row.
};
