#pragma once

#include "Game/Front/Tutorials/WindowWatcher.h"

#include <string>
#include <vector>

// Glenmorvy's prompts: into the skid steer, on to the second mission, money for the crawler at mission 3, and on to the
// endless jobs. One in that title's world.
class DemolitionConstructionManager final : public WindowWatcher {
public:
    // The types of tutorial. Any other counts as completed.
    static constexpr const char* GetInSkidSteer = "GetInSkidSteer";
    static constexpr const char* GetInCaterpillarBulldozer = "GetInCaterpillarBulldozer";

    static inline Ref<DemolitionConstructionManager> Ins;

    // Stored.
    static bool IsTutorialStepCompleted(const std::string& type);
    static void TutorialStepCompleted(const std::string& type);
    static void ShowTutorialPrompt(const std::string& message);

    // Both do nothing once it is completed. The skid steer's ends in the main menu.
    void ShowTutorial(const std::string& type);
    void HideTutorial(const std::string& type);

    void OnWake() override;

    Ref<SceneObject> getInSkidSteerTutorial;
    std::vector<Ref<SceneObject>> getInCaterpillarBulldozerTutorial;

protected:
    void OnWindowWillShow(Halvern::UI::IWindow& window) override;
    void OnWindowWillHide(Halvern::UI::IWindow& window) override;

private:
    void OfferCaterpillar();
    Routine WaitForPurchase();
    void EndCaterpillarTutorial();
    Routine GuideThroughQuarry();
    static Routine PointAtNextMission();
    static Routine GoOnToMainMenu();

    RoutineHandle windowRoutine;
    RoutineHandle purchase;
};
