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

// With room for chance: over a dozen seeds one who stands still kept up to 0.3, and one who steps back never less than
// 0.5.
TEST(LongFistFights, AreWonByWhoStepsOutOfTheBlowsAndNotByWhoStandsStill)
{
    for (const auto& [title, town, mission] : {std::tuple{"Farrowind", "FirstShift", 1}, {"Brevantor", "Town", 3}}) {
        float left = 0;
        for (const int character : {0, 1, 2}) {
            SCOPED_TRACE(title + std::to_string(character));
            left += Fight(title, town, mission, Way::StandsStill, character);
            EXPECT_GT(Fight(title, town, mission, Way::StepsBack, character), 0.45f);
        }
        EXPECT_LT(left / 3, 0.35f) << title;
    }
}
