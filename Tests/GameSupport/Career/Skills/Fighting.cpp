/*
 * Fights on foot, one decision a frame: he leaves his vehicle, lists the enemies who still stand,
 * and then shoots, boxes or, with nobody left, walks to the goal. Both ways of fighting rely on
 * that list being sorted by distance and not empty. Their timers live in the object from frame to
 * frame, so the same Fighting must be kept for the whole fight.
 */
#include "Career/Skills/Fighting.h"

#include "Career/Me.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float GunRange = 16; // Metres.
constexpr float Crowded = 2.2f;

Vector3 ChestOf(const SceneObject& person)
{
    return person.Position() + Vector3::Up() * 1.2f;
}

// Looks from chest to chest. A hit on anything that belongs to a body with Health counts as sight,
// so other people in between do not hide the enemy.
bool Sees(const SceneObject& enemy)
{
    const Vector3 eye = ChestOf(Me::Body());
    const Vector3 way = ChestOf(enemy) - eye;
    const auto hit = Physics::Raycast(eye, way.Normalized(), way.Length(), Physics::QueryLayers, Triggers::Ignore);
    return !hit || hit->object->GetComponentInParents<Health>();
}

// The nearest of all when he sees none.
const Health& NearestInSight(const std::vector<const Health*>& enemies)
{
    // The list is sorted by distance, so the first one seen is also the nearest one seen.
    const auto seen = std::ranges::find_if(enemies, [](const Health* enemy) { return Sees(enemy->Object()); });
    return seen == enemies.end() ? *enemies.front() : **seen;
}

} // namespace

std::vector<const Health*> Fighting::Enemies()
{
    std::vector<const Health*> enemies;
    for (const Ref<PlayerAI>& guard : Mission().GetComponentInChildren<CombatZone>(true)->guards) {
        const Health* enemy = guard ? guard->Object().GetComponent<Health>() : nullptr;
        // The handcuffed are left out like the dead, or he would never get on to the goal.
        if (enemy && !enemy->isDeath && !enemy->IsHandcuffed())
            enemies.push_back(enemy);
    }
    std::ranges::sort(enemies, {}, [](const Health* enemy) { return Me::WayTo(enemy->Object().Position()); });
    return enemies;
}

void Fighting::Work(Vector3 goal)
{
    if (!pilot.GetOut())
        return;
    const std::vector<const Health*> enemies = Enemies();
    const bool isFistFight = MissionController::Ins->GetCurrentMissionDetails()->type == MissionType::mma;
    if (enemies.empty())
        pilot.GoTo(goal, 1.5f);
    else if (!isFistFight && PlayerInventoryModule::ShootingAllowed())
        Shoot(NearestInSight(enemies));
    else
        Box(enemies);
}

// He hits whoever is near, and steps out of the blows that he sees coming, unless they are mere pats.
void Fighting::Box(const std::vector<const Health*>& enemies)
{
    constexpr double reaction = 0.3; // Seconds.
    constexpr double step = 0.45;
    constexpr float pat = 0.03f;   // Of his health.
    constexpr float reach = 1.15f; // Times the distance at which they fight: a blow still lands there.
    const double now = Clock::Time();
    if (now < stepsBackUntil)
        return hands.Steer({-1, 0});
    float threat = 0;
    // Blows drawn back at the same time add up, so two weak ones may be worth a step back. With
    // 100 health left, a sum below 3 is ignored.
    for (const Health* enemy : enemies) {
        const SceneObject& body = enemy->Object();
        if (Me::WayTo(body.Position()) < Crowded && body.GetComponent<Animator>()->IsPlaying("DrawBack"))
            threat += body.GetComponent<MMAModule>()->GetDmg();
    }
    if (threat < pat * Player::Instance->healthModule->currentHealth)
        lastSafe = now;
    else if (now > lastSafe + reaction)
        stepsBackUntil = now + step;
    if (pilot.GoTo(enemies.front()->Object().Position(), reach * Player::Instance->mmaModule->fightDist))
        hands.Hold(Key::Space);
}

// Where he hits nothing for a while, something is in the way, and he goes nearer.
void Fighting::Shoot(const Health& target)
{
    const SceneObject& enemy = target.Object();
    const double now = Clock::Time();
    // Any change of health counts as a hit, and so does a switch to a target with a different
    // health.
    if (std::exchange(enemyHealth, target.currentHealth) != target.currentHealth)
        lastHit = now;
    if (now > lastHit + 3)
        advancesUntil = now + 1;
    if (now < advancesUntil || Me::WayTo(enemy.Position()) > GunRange || !Sees(enemy)) {
        // While he walks the clock is held at now, so the three seconds without a hit begin only
        // when he stops to aim. Without this he would go on advancing.
        lastHit = now;
        pilot.GoTo(enemy.Position(), 2);
        return;
    }
    const Vector3 seen = Camera::Main()->Object().ToLocal(ChestOf(enemy));
    // The angles to the chest as the camera sees it, sideways and up. A target 10 metres ahead and
    // 1 to the right is 5.7 degrees off, of which this frame turns about 0.86.
    const Vector2 off{std::atan2(seen.x, seen.z), std::atan2(seen.y, std::hypot(seen.x, seen.z))};
    constexpr float shareInAFrame = 0.15f; // The view follows late; more would swing.
    hands.Hold(MouseButton::Right);
    hands.TurnView(off * (RadiansToDegrees * shareInAFrame));
}
