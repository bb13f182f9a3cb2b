#pragma once

#include "Game/Front/Tutorials/WindowWatcher.h"

#include <string>

class VehicleSync;

// Farrowind's first minutes, in stages: a drive, a walk, the missions button, and later the handcuffs. Each stage holds
// back the buttons that it does not need. One in that title's world.
class DuskmereManager final : public WindowWatcher {
public:
    static constexpr const char* FirstDrive = "FirstDrive";
    static constexpr const char* UseJoystick = "UseJoystick";
    static constexpr const char* MissionButton = "MissionButton";
    static constexpr const char* HandcuffButton = "HandcuffButton";
    static constexpr const char* None = "None";

    static inline Ref<DuskmereManager> Instance;

    // Stored.
    static std::string TutorialState();
    // The phone waits meanwhile.
    static bool IsTutorialActive() { return Instance && TutorialState() != None; }

    void ShowTutorial(const std::string& state);
    // Seconds of game time.
    void ShowTutorialDelay(const std::string& state, float delay);
    // Ends that stage if it is the current one; gives all buttons back in any case.
    void HideTutorial(const std::string& state);
    // He has arrived, and may get out.
    void FirstDriveCarGetOutStage();
    void ShowTutorialHandcuffButton(SceneObject* target);
    void HideTutorialHandcuffButton();
    // He stands near enough to the suspect.
    bool CanShowTutorialHandcuffButton() const;

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;

    Ref<VehicleSync> tutorialFirstDriveCar;
    Ref<SceneObject> tutorialFirstDriveContainer;
    Ref<SceneObject> tutorialWalkContainer; // Shown when the car is lost on the way; else the scene shows it.
    Ref<SceneObject> playerFirstTutorialPosition;

protected:
    void OnWindowWillShow(Halvern::UI::IWindow& window) override;

private:
    Routine Resume();
    Routine ShowAfter(std::string state, float delay);
    Routine BeginFirstDrive();
    void EndFirstDrive();
    static Routine BeginWalk();
    static Routine PointAtMissions();

    Ref<SceneObject> handcuffTarget;
    RoutineHandle stage;
    float interval = 0; // Seconds until it looks for the suspect again.
};
