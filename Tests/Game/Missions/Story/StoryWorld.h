/*
 * Gives story tests a ScreenWorld with missions in it and shortcuts to the controller, the current
 * mission and the windows. One constructor writes a small scene of its own, the other takes the
 * name of a scene. The static accessors go through MissionController::Ins, so tests start the
 * world before they use them.
 */
#pragma once

#include "Engine/Objects/Scene.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "ScreenWorld.h"

// The game's windows over a world with a story.
class StoryWorld : public ScreenWorld {
public:
    // A lawn with nine missions that nothing but a call wins.
    explicit StoryWorld(const std::string& title = "Brevantor")
        : ScreenWorld(title, "Errands")
    {
        std::string names;
        std::string missions;
        for (int id = 0; id < 9; id++) {
            const std::string number = std::to_string(id);
            // Builds the list of paths "./0", "./1" and so on; only the first goes without a
            // comma.
            names += (id ? ", \"./" : "\"./") + number + '"';
            // Each piece begins with a comma because the Saves child stands before all of them.
            // The number is name, id and place in the list at once, which Current relies on when
            // it uses the id as an index.
            missions += R"(, { "name": ")" + number + R"(", "template": "Missions/Parts/Story", "components": [
                { "type": "Mission", "saveNameObject": "Missions/Saves/Far", "missionDetails": { "id": )"
                + number + R"(, "tittleTextKey": "mission.shed.title", "descriptionTextKey": "mission.shed.text",
                "completedTextKey": "mission.shed.done", "iconSprite": "Icons/Flag" } } ] })";
        }
        // The base class is already built, so its folders can be used, but the scene is read only
        // later and finds this file.
        TestFolders::Write(folders.content / "Scenes/Errands.json",
            R"({ "objects": [
            { "name": "Lawn", "position": [0, -0.5, 0], "scale": [200, 1, 200], "components": [ { "type": "BoxCollider" } ] },
            { "name": "Missions", "components": [ { "type": "MissionController", "missionsPointSavesParent": "./Saves",
              "missions": [)"
                + names + R"(] } ], "children": [
              { "name": "Saves", "children": [ { "name": "Far", "position": [40, 0, 0] } ] })"
                + missions + "] } ] }");
    }
    StoryWorld(const std::string& title, const std::string& world)
        : ScreenWorld(title, world)
    {
    }

    static MissionController& Controller() { return *MissionController::Ins; }
    static Mission& Current()
    {
        // Holds only while the current number is below the count of missions; after the last win
        // it is equal to the count and there is no mission to return.
        return *Controller().missions[static_cast<std::size_t>(Controller().CurrentMission())];
    }

    template<class T>
    bool WaitFor(double seconds = 15)
    {
        return RunUntil([this] { return Window<T>().IsVisible(); }, seconds);
    }
    // The page is up and both of its buttons are there.
    void Win(int id)
    {
        // Must come first, since Current goes by the number that this sets.
        Controller().ActivateMission(id);
        Current().MissionCompleted();
        WaitFor<ResultsWindow>();
        Run(std::chrono::duration<double>(2.2));
    }
    // Once the money is counted.
    bool WaitForResultsToGo()
    {
        return RunUntil([this] { return Window<ResultsWindow>().IsHidden(); }, 2);
    }
    // The hub gives way to somebody who moves.
    void TakeAStep()
    {
        Input::Press(Key::W);
        Run(std::chrono::duration<double>(0.3));
        Input::Release(Key::W);
    }
};
