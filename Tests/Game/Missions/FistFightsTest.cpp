#include "Career/Skills/Fighting.h"
#include "Engine/Store/Preferences.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Story/StoryWorld.h"

#include <gtest/gtest.h>

namespace {

enum class Way { StandsStill, StepsBack };

// He walks up to them in any case. What is left of his health at the end, 0 to 1.
float Fight(const char* title, const char* town, int mission, Way way, int character)
{
    StoryWorld world(title, town);
    Preferences::SetText("TutorialState", "None");
    GameManager::DisableTutorials() = true;
    world.Start();
    CharactersController::Ins->SelectCharacter(character);
    world.Controller().ActivateMission(mission);
    world.RunFrames(10);
    const auto& guards = world.Current().Object().GetComponentInChildren<CombatZone>()->guards;
    const Ref<Health> health = Player::Instance->healthModule;
    Player::Instance->Teleport(MissionPath::missionPosition() - Vector3::Forward() * 9);

    Hands hands;
    Pilot pilot(hands);
    Fighting fighting(hands, pilot);
    bool hasMet = false;
    world.RunUntil(
        [&] {
            hasMet |= std::ranges::any_of(guards, [&](const Ref<PlayerAI>& guard) {
                return Distance(guard->Object().Position(), health->Object().Position()) < 2;
            });
            if (way == Way::StepsBack || !hasMet)
                fighting.Work(MissionPath::missionPosition());
            hands.Commit();
            return health->isDeath || world.Current().isCompleted;
        },
        60);
    hands.Commit();
    return world.Current().isCompleted ? health->normalizedCurrentHealth() : 0;
}

} // namespace

// On the mean of the three, which varies less: over thirty seeds those who stand still keep 0.47 at most, and those who
// step back 0.68 at least.
TEST(LongFistFights, AreWonByWhoStepsOutOfTheBlowsAndNotByWhoStandsStill)
{
    for (const auto& [title, town, mission] : {std::tuple{"Farrowind", "FirstShift", 1}, {"Brevantor", "Town", 3}}) {
        for (const auto way : {Way::StandsStill, Way::StepsBack}) {
            float left = 0;
            for (const int character : {0, 1, 2})
                left += Fight(title, town, mission, way, character) / 3;
            EXPECT_EQ(left > 0.57f, way == Way::StepsBack) << title << " " << left;
        }
    }
}
