#pragma once

#include "Career/Arrow.h"
#include "Career/Reader.h"
#include "Career/Shopper.h"
#include "Career/Skill.h"

#include <string>

// Plays the game as a person can: he looks at the world and at the screen, and presses keys and the mouse's buttons.
// He remembers nothing that matters, so he can take over any game at any moment.
class ScriptedPlayer {
public:
    // 0 to 2: whom he chooses at the first start.
    explicit ScriptedPlayer(int character = 0);

    // From now on.
    void UseThumbs() { hands.UseThumbs(); }
    // Before each frame.
    void Act();
    // Of all keys and buttons, until he acts again.
    void LetGo();

    // The world in which he wants to work; he goes there first. Empty: where he is.
    std::string destination;

private:
    void Decide();
    bool Travel();
    void LookForWork();
    void FollowArrow(const Arrow::Goal& goal);
    void Board(const VehicleDriver& machine);

    Hands hands;
    Pilot pilot{hands};
    Reader reader;
    Shopper shopper{hands, pilot};
    Arrow arrow;
    std::unique_ptr<Skill> skill;
    Subscription newMission;
    double lastBusy = 0; // Game time.
    bool isActing = false;
};
