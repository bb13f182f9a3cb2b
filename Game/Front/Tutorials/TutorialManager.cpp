/*
 * Keeps one current step name and one completion flag per step, both stored, and switches scene
 * objects as steps come and go. ShowStep and HideStep find the step through the static Instance,
 * which OnWake sets; without it, or for an unknown name, they do nothing. Showing makes a step
 * current, and hiding accepts only the current one, completes it and clears the name.
 */
#include "Game/Front/Tutorials/TutorialManager.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Switching.h"

#include <algorithm>

namespace {

constexpr const char* NoStep = "None";
const StoredValue<std::string> Current{"CurrentTutorialStep", NoStep};

StoredFlag Completion(const TutorialStep& step)
{
    // The key is built from the name: a step "Intro" is kept under "Intro_Completed", so a renamed
    // step counts as not completed.
    return {step.name + "_Completed"};
}

void Switch(const TutorialStep& step, bool isShown)
{
    SetAllActive(step.enableOjects, isShown);
    SetAllActive(step.disableObjects, !isShown);
    // Empty references and objects without a receiver are skipped.
    for (const Ref<SceneObject>& handler : step.stepHandlers) {
        if (auto* receiver = handler ? handler->GetComponent<ITutorialStepReceiver>() : nullptr)
            isShown ? receiver->OnTutorialStepStart(step) : receiver->OnTutorialStepEnd(step);
    }
}

} // namespace

std::string TutorialManager::CurrentStep()
{
    return Current.Get();
}

void TutorialManager::OnWake()
{
    Instance = this;
    // The name is stored, so one left from an earlier run would make ShowStep return early for
    // that step.
    Current.Set(NoStep);
}

const TutorialStep* TutorialManager::Find(const std::string& stepName)
{
    if (!Instance)
        return nullptr;
    const auto found = std::ranges::find(Instance->tutorialSteps, stepName, &TutorialStep::name);
    return found == Instance->tutorialSteps.end() ? nullptr : &*found;
}

void TutorialManager::ShowStep(const std::string& stepName)
{
    const TutorialStep* step = Find(stepName);
    if (!step || CurrentStep() == stepName)
        return;
    if (!Completion(*step).Get()) {
        Switch(*step, true);
        Instance->isStepShown = true;
    } else if (Instance->isStepShown) {
        return; // The manager outlives a world that is loaded anew, and the step on the screen could never be hidden.
    }
    // Set after the switching, so receivers that are told of the start still read the previous
    // name from CurrentStep.
    Current.Set(stepName);
}

void TutorialManager::HideStep(const std::string& stepName)
{
    const TutorialStep* step = Find(stepName);
    if (!step || CurrentStep() != stepName)
        return;
    // While receivers are told of the end, the step is already completed but still current.
    Completion(*step).Set(true);
    Switch(*step, false);
    Current.Set(NoStep);
    Instance->isStepShown = false;
}

void DescribeTutorialManager(Engine::Types& types)
{
    types.Add<TutorialStep>("TutorialStep")
        .Field("name", &TutorialStep::name)
        .Field("enableOjects", &TutorialStep::enableOjects)
        .Field("disableObjects", &TutorialStep::disableObjects)
        .Field("stepHandlers", &TutorialStep::stepHandlers);
    types.Add<TutorialManager>("TutorialManager")
        .Base<Component>()
        .Field("tutorialSteps", &TutorialManager::tutorialSteps)
        .Operation("ShowStep", &TutorialManager::ShowStep)
        .Operation("HideStep", &TutorialManager::HideStep);
}
