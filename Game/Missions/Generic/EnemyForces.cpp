/*
 * Fills a fight with enemies, each a clone of a random template near a random waypoint, in a
 * number that grows with the difficulty. Each one is set up, activated, armed and then entered
 * among the guards of the combat zone, which gives them their target and notices when they are
 * beaten. The zone must be set whenever anybody is spawned.
 */
#include "Game/Missions/Generic/EnemyForces.h"

#include "Engine/Base/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"

#include <cmath>

namespace {

template<class T>
T& AnyOf(const std::vector<Ref<T>>& list)
{
    // The list must not be empty, which Spawn checks beforehand, and its entries must still exist.
    return *list[static_cast<std::size_t>(Engine::Random::Range(0, static_cast<int>(list.size())))];
}

// The nearest beside the waypoint where nobody and nothing stands.
Vector3 FreePlaceAt(const AIWaypointSystem& waypoint)
{
    constexpr int most = 60;
    constexpr float goldenAngle = 137.5f; // Degrees, by which places round a middle never lie in rows.
    constexpr float spacing = 0.5f;       // Metres.
    const Vector3 body{0.4f, 0.7f, 0.4f}; // Half of its size.
    const Vector3 middle = waypoint.Object().Position();
    for (int i = 0; i < most; i++) {
        const auto number = static_cast<float>(i);
        const Vector3 aside = Quaternion::Euler(0, goldenAngle * number, 0) * Vector3::Forward();
        // The root spreads the places evenly over a disc. Number 0 is the middle itself, number 4
        // lies 1 metre away and the last, 59, about 3.8 metres.
        const Vector3 place = middle + aside * spacing * std::sqrt(number);
        // Raised by 1 metre, the box spans 0.3 to 1.7 metres above the place, so level ground does
        // not count as an obstacle.
        if (!Engine::Physics::CheckBox(
                place + Vector3::Up(), body, {}, Engine::Physics::QueryLayers, Engine::Triggers::Ignore))
            return place;
    }
    // With all sixty places taken, the enemy appears in the middle all the same.
    return middle;
}

void Arm(SceneObject& enemy, float difficulty)
{
    enemy.GetComponent<Health>()->UpdateHealth(static_cast<float>(Engine::Random::Range(100, 200)));
    // An enemy without a weapon in hand is left as it is. At a difficulty of 0.5 a draw of 12
    // gives a damage of 18.
    if (const auto* weapons = enemy.GetComponent<WeaponsController>(); weapons && weapons->currentWeapon)
        weapons->currentWeapon->damage = (1 + difficulty) * static_cast<float>(Engine::Random::Range(10, 15));
}

} // namespace

int EnemyForces::EnemyCount(float difficulty)
{
    // Halves go to the even number in the default rounding mode: a difficulty of 0.5 gives 12.5
    // and so 12 enemies.
    return static_cast<int>(std::nearbyint(5 + 15 * Clamp01(difficulty)));
}

std::vector<PlayerAI*> EnemyForces::Spawn(PlayerAI::BotTypeEnum type, float difficulty, SceneObject& parent)
{
    if (waypointParent) {
        const auto found = waypointParent->GetComponentsInChildren<AIWaypointSystem>(true);
        // Replaces the list even when nothing was found, and then nobody is spawned.
        waypoints.assign(found.begin(), found.end());
    }
    std::vector<PlayerAI*> enemies;
    if (enemyTemplates.empty() || waypoints.empty())
        return enemies;

    constexpr float boxerSpeed = 4.5f;
    while (std::ssize(enemies) < EnemyCount(difficulty)) {
        AIWaypointSystem& waypoint = AnyOf(waypoints);
        SceneObject& enemy = Clone(AnyOf(enemyTemplates), FreePlaceAt(waypoint), Quaternion(), &parent);
        PlayerAI* bot = enemies.emplace_back(enemy.GetComponent<PlayerAI>());
        bot->botType = type;
        bot->targetedWaypoint = &waypoint;
        if (type == PlayerAI::BotTypeEnum::Boxer)
            bot->maxMoveSpeed = boxerSpeed;
        // Type, waypoint and speed are set by now, so a clone of an inactive template starts with
        // them.
        enemy.SetActive(true);
        Arm(enemy, Clamp01(difficulty));
        combatZone->guards.emplace_back(bot);
    }
    return enemies;
}

void DescribeEnemyForces(Engine::Types& types)
{
    types.Add<EnemyForces>("EnemyForces")
        .Field("enemyTemplates", &EnemyForces::enemyTemplates)
        .Field("waypoints", &EnemyForces::waypoints)
        .Field("waypointParent", &EnemyForces::waypointParent)
        .Field("combatZone", &EnemyForces::combatZone);
}
