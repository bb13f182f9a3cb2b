#include "Game/Missions/Hints/MissionPath.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Hints/ClearWays.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

struct Goal {
    Vector3 direction;
    Vector3 position;
    int priority = 0;
};

} // namespace

Vector3& MissionPath::indicatorDirection()
{
    return World::Current().Room<Goal>().direction;
}

Vector3& MissionPath::missionPosition()
{
    return World::Current().Room<Goal>().position;
}

int& MissionPath::currentPriority()
{
    return World::Current().Room<Goal>().priority;
}

void MissionPath::OnWake()
{
    if (!missionTarget)
        missionTarget = Object();
}

void MissionPath::OnDisabled()
{
    if (currentPriority() == priority)
        currentPriority() = 0;
}

void MissionPath::OnUpdate()
{
    WriteGoal();
}

bool MissionPath::Claim()
{
    currentPriority() = std::max(currentPriority(), priority);
    return currentPriority() == priority;
}

bool MissionPath::WriteGoal()
{
    if (!Claim() || !missionTarget || !Player::Instance)
        return false;
    missionPosition() = missionTarget->Position();
    const Vector3 from = Player::Instance->Object().Position();
    const Vector3 next = ClearWays::Ins ? ClearWays::Ins->NextTowards(missionPosition(), from) : missionPosition();
    indicatorDirection() = (next - from).Normalized();
    return true;
}

void DescribeMissionPath(Engine::Types& types)
{
    types.Add<MissionPath>("MissionPath")
        .Base<Component>()
        .Field("missionTarget", &MissionPath::missionTarget)
        .Field("priority", &MissionPath::priority);
}
