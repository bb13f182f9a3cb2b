/*
 * Decides which mission of a world is live, starts it and counts its win. The place in the story,
 * the turn of the generic missions and the live flag are read from Preferences at each call, so no
 * copy in memory can go stale. Control runs from OnWake through OnStart to Resume, which takes up
 * a stored mission or raises the wanted event. ActivateMission then chooses between bonus, story
 * and generic mission, and a counted win reaches MissionCompleted, which moves the counters on.
 * Story missions are switched on in place; the others are played as a clone held in
 * currentGenericMission.
 */
#include "Game/Missions/MissionController.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UtcTime.h"
#include "Game/Missions/Generic/MissionGenericBase.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/Grounds/Building.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <algorithm>

namespace {

constexpr const char* CurrentMissionKey = "CurrentMission";
constexpr const char* CurrentGenericMissionKey = "CurrentGenericMission";
constexpr const char* CurrentBonusMissionKey = "CurrentBonusMission";
constexpr const char* IsMissionInitializedKey = "IsMissionInitialized";
constexpr const char* AnyMissionWasActivatedKey = "AnyMissionWasActivated";
constexpr const char* MissionSaveKey = "MissionSave";
constexpr const char* MissionStartTimeKey = "MissionStartTime";
// These last three are used without the suffix that Key adds, so all worlds share them; the keys
// above are stored under each world's suffix.
constexpr const char* CompletedAmountKey = "missions_completed_amount";
constexpr const char* IsBonusMissionActiveKey = "IsBonusMissionActive";
constexpr const char* BonusMissionCounterKey = "BonusMissionCounter";

struct Shared {
    Event<int> missionActivated;
    Event<> missionWanted;
};

// The flags of this file are all made here, so that each is read with the same storedForTrue with
// which it was written.
StoredFlag Flag(std::string key)
{
    return {.key = std::move(key), .storedForTrue = 5};
}

void CountUp(const std::string& key)
{
    Preferences::SetInt(key, Preferences::GetInt(key) + 1);
}

// A template, as it serves both Mission and MissionGenericBase. The object and the stored flag go
// off together, because the flag would otherwise still call the mission active in the next run.
template<class AnyMission>
void SwitchOff(AnyMission& mission)
{
    mission.Object().SetActive(false);
    mission.missionDetails.SetActive(false);
}

// All worlds share the flag, but each has its own id: the bonus mission may be live in another one.
bool HasLiveBonus(const MissionController& world)
{
    // A world whose own id is still 0 fails the test against 999999, even while the shared flag is
    // on.
    return MissionController::IsBonusMissionActive() && world.CurrentBonusMission() >= MissionDetails::FirstBonusId;
}

} // namespace

Event<int>& MissionController::OnMissionActivatedEvent()
{
    return World::Current().Room<Shared>().missionActivated;
}

Event<>& MissionController::OnMissionWantedEvent()
{
    return World::Current().Room<Shared>().missionWanted;
}

bool MissionController::IsNextLevel()
{
    return Ins && Ins->level > 0;
}

bool MissionController::IsJobLive(std::string_view missionType)
{
    const MissionDetails* live = LiveMission();
    return live && live->missionType == missionType;
}

int MissionController::MissionsCompletedAmount()
{
    return Preferences::GetInt(CompletedAmountKey);
}

int MissionController::BonusMissionCounter()
{
    return Preferences::GetInt(BonusMissionCounterKey);
}

bool MissionController::IsBonusMissionActive()
{
    return Flag(IsBonusMissionActiveKey).Get();
}

int MissionController::CurrentMission() const
{
    return Preferences::GetInt(Key(CurrentMissionKey));
}

void MissionController::SetCurrentMission(int value)
{
    Preferences::SetInt(Key(CurrentMissionKey), value);
}

int MissionController::CurrentGenericMission() const
{
    return Preferences::GetInt(Key(CurrentGenericMissionKey));
}

int MissionController::CurrentBonusMission() const
{
    return Preferences::GetInt(Key(CurrentBonusMissionKey));
}

bool MissionController::IsMissionInitialized() const
{
    return Flag(Key(IsMissionInitializedKey)).Get();
}

void MissionController::SetMissionInitialized(bool value)
{
    Flag(Key(IsMissionInitializedKey)).Set(value);
}

bool MissionController::AnyMissionWasActivated() const
{
    return Flag(Key(AnyMissionWasActivatedKey)).Get();
}

std::string MissionController::MissionSave() const
{
    return Preferences::GetText(Key(MissionSaveKey));
}

void MissionController::SetMissionSave(const std::string& name)
{
    Preferences::SetText(Key(MissionSaveKey), name);
}

std::string MissionController::MissionStartTime() const
{
    return Preferences::GetText(Key(MissionStartTimeKey));
}

void MissionController::OnWake()
{
    Ins = this;
    IMissions::Ins = this;
    // A newer controller may have taken Ins while this one still listens. Without the comparison
    // both would count the same win.
    Listen(MissionOutcome::Current().Counted, [this](bool won) {
        if (won && Ins == this)
            MissionCompleted();
    });
    // Those that the scene names wrongly are logged, and the rest is played.
    std::erase(missions, nullptr);
    // The methods below dereference the entries of all three lists unchecked, and missions.back()
    // stands for the end of the story, so the nulls have to go before anything else uses the
    // lists.
    std::erase(genericMissions, nullptr);
    std::erase(bonusMissions, nullptr);
    // While the world loads, and not in the frame in which such a job begins.
    for (const Ref<MissionGenericBase>& mission : genericMissions) {
        for (const Building* building : mission->Object().GetComponentsInChildren<Building>(true))
            building->BeReady();
    }
}

void MissionController::OnStart()
{
    // The stored id is mended first, because Resume may pass it on to ActivateMission.
    FindPlaceInStory();
    StartRoutine(Resume());
}

// Nobody could ever call with a mission that there is not, as a damaged save may name it.
void MissionController::FindPlaceInStory()
{
    if (AllNormalMissionsCompleted() || FindStoryMission(CurrentMission()))
        return;
    // With the ids 0, 1 and 3 and a stored 2, the first mission not completed is taken, which is 3
    // if 0 and 1 are done. If all are done the counter becomes 4, which AllNormalMissionsCompleted
    // reads as the end of the story. An empty list has already returned above, so back() has an
    // element.
    const auto next = std::ranges::find_if(
        missions, [](const Ref<Mission>& mission) { return !mission->missionDetails.IsCompleted(); });
    SetCurrentMission(next == missions.end() ? missions.back()->missionDetails.id + 1 : (*next)->missionDetails.id);
}

Routine MissionController::Resume()
{
    co_await EndOfFrame();
    co_await EndOfFrame();
    OnStartTryLoadMissionSave();
    // An untold win comes first. MissionCompleted has cleared the live flag by then, so the last
    // branch would otherwise ask for the next mission before the win is shown.
    if (MissionOutcome::IsWinUntold()) {
        IndicatorHintArrow::hideIndicator() = true;
        // Without windows nobody would tell of it, and the next world would be the first to do so.
        co_await Until([] { return GameManager::HasPlayBegun() && MissionOutcome::Current().Due.HasHandlers(); });
        MissionOutcome::Current().TellWinAfter(1);
    } else if (IsMissionInitialized()) {
        ActiveCurrentMissionAssets();
    } else {
        OnMissionWantedEvent().Raise();
    }
}

void MissionController::OnDestroyed()
{
    DestroyCopy();
}

void MissionController::OnStartTryLoadMissionSave() const
{
    if (const std::string name = MissionSave(); !name.empty())
        LoadMissionSave(name);
}

// Searches the children of both parents. If several bear the name the last one found counts, and
// triggers are searched after points. Point saves are also switched, so that just those of this
// name are on, while triggers keep their state. An unknown name switches all points off and leaves
// the player in place, as SetPlayerPosition ignores null.
void MissionController::LoadMissionSave(const std::string& saveName) const
{
    const SceneObject* target = nullptr;
    for (const Ref<SceneObject>& parent : {missionsPointSavesParent, missionsTriggerSavesParent}) {
        if (!parent)
            continue;
        for (int i = 0; i < parent->ChildCount(); i++) {
            SceneObject* save = &parent->Child(i);
            if (save->Name() == saveName)
                target = save;
            if (parent == missionsPointSavesParent)
                save->SetActive(save->Name() == saveName);
        }
    }
    SetPlayerPosition(target);
}

void MissionController::SetPlayerPosition(const SceneObject* save)
{
    if (save && Player::Instance)
        Player::Instance->SetPositionAndRotation(save->Position(), save->Rotation());
}

bool MissionController::AllNormalMissionsCompleted() const
{
    // Compares ids and not the completed flags, which relies on the list being ordered by id: with
    // a last id of 12, a counter of 13 means that the story is over. A world without story
    // missions is past its story from the start.
    return missions.empty() || missions.back()->missionDetails.id < CurrentMission();
}

MissionDetails* MissionController::FindStoryMission(int id) const
{
    const auto found =
        std::ranges::find(missions, id, [](const Ref<Mission>& mission) { return mission->missionDetails.id; });
    return found == missions.end() ? nullptr : &(*found)->missionDetails;
}

// The turn keeps counting up and wraps around the list: with 3 missions, turn 7 gives index 1. The
// list must not be empty, as the remainder would divide by zero; callers check that first.
MissionGenericBase& MissionController::GenericMissionAt(int turn) const
{
    return *genericMissions[static_cast<std::size_t>(turn) % genericMissions.size()];
}

// Finds the turn without storing it; ActivateMission does that. With 3 missions, a counter of 4
// and the one-time mission at index 1 done, turn 4 is passed over and 5 is returned.
int MissionController::NextGenericTurn() const
{
    constexpr int mostSkips = 10;
    const int first = CurrentGenericMission();
    for (int turn = first; turn < first + mostSkips; turn++) {
        const MissionDetails& details = GenericMissionAt(turn).missionDetails;
        if (!details.oneTimeMissions || !details.IsCompleted())
            return turn;
    }
    // The limit ends the search even when every generic mission is a one-time mission that is
    // done. This turn is returned unchecked, so its mission may come again.
    return first + mostSkips;
}

MissionDetails* MissionController::GetMissionDetails(int index) const
{
    // The copy holds the state of the running play, so it goes before its template. It outlives a
    // win, hence the second condition: once the live flag is off, the counters decide again.
    if (currentGenericMission && IsMissionInitialized())
        return &currentGenericMission->missionDetails;
    // A bonus win is counted through this branch: the live flag is off by then but the bonus flag
    // still on, so CompleteStoryOrBonusMission receives the details of the bonus template.
    if (HasLiveBonus(*this) && !bonusMissions.empty())
        return &bonusMissions.front()->missionDetails;
    if (!AllNormalMissionsCompleted())
        return FindStoryMission(index);
    return genericMissions.empty() ? nullptr : &GenericMissionAt(NextGenericTurn()).missionDetails;
}

std::vector<MissionDetails*> MissionController::GetAllMissionsDetails() const
{
    std::vector<MissionDetails*> all;
    for (const Ref<Mission>& mission : missions)
        all.push_back(&mission->missionDetails);
    return all;
}

std::vector<MissionDetails*> MissionController::GetAvailableMissions() const
{
    std::vector<MissionDetails*> available;
    if (AllNormalMissionsCompleted()) {
        // One full round that starts at the current turn: with 3 missions and a counter of 7, the
        // indices are 1, 2 and 0.
        for (int i = 0; i < std::ssize(genericMissions); i++)
            available.push_back(&GenericMissionAt(CurrentGenericMission() + i).missionDetails);
        std::erase_if(available, std::mem_fn(&MissionDetails::IsCompleted));
        return available;
    }

    available = GetAllMissionsDetails();
    std::erase_if(available, std::mem_fn(&MissionDetails::IsCompleted));
    for (const Ref<MissionGenericBase>& mission : genericMissions)
        available.push_back(&mission->missionDetails);

    // The bonus mission stands before story mission 3 while none is won, before 7 after the first
    // win and before 11 after the second. If that story mission is completed or lies before the
    // current one, the list shows no bonus.
    const int idAfterBonus = 4 * BonusMissionCounter() + 3;
    const auto place = std::ranges::find(available, idAfterBonus, &MissionDetails::id);
    if (!bonusMissions.empty() && place != available.end() && idAfterBonus >= CurrentMission())
        available.insert(place, &bonusMissions.front()->missionDetails);
    return available;
}

void MissionController::ActiveCurrentMissionAssets()
{
    ActivateMission(HasLiveBonus(*this) ? CurrentBonusMission() : CurrentMission());
}

void MissionController::ActivateMission(int id)
{
    Preferences::SetText(Key(MissionStartTimeKey), UtcTime::Write(UtcTime::Now()));
    Flag(Key(AnyMissionWasActivatedKey)).Set(true);
    IndicatorHintArrow::hideIndicator() = false;
    // Stays off until a mission has been activated below, so a world with nothing to play is left
    // without a live mission.
    SetMissionInitialized(false);
    for (const Ref<MissionGenericBase>& mission : genericMissions)
        SwitchOff(*mission);
    for (const Ref<MissionGenericBase>& mission : bonusMissions)
        SwitchOff(*mission);
    // A copy left here would answer for the next story mission, since GetMissionDetails prefers it
    // as soon as the live flag is on again.
    DestroyCopy();

    const bool isBonus = id >= MissionDetails::FirstBonusId && !bonusMissions.empty();
    // Written in both cases, so that starting another kind of mission also ends a bonus mission
    // that was live.
    Flag(IsBonusMissionActiveKey).Set(isBonus);
    if (isBonus) {
        Preferences::SetInt(Key(CurrentBonusMissionKey), id);
        ActivateCopyOf(*bonusMissions.front());
    } else if (!AllNormalMissionsCompleted()) {
        ActivateStoryMission(id);
    } else if (!genericMissions.empty()) {
        // Stores the turn after the skips, so that the line below, the difficulty and the later
        // win all refer to the same mission.
        Preferences::SetInt(Key(CurrentGenericMissionKey), NextGenericTurn());
        ActivateCopyOf(GenericMissionAt(CurrentGenericMission()));
    } else {
        Log::Warning("The story is over, and this world has no generic mission.");
    }
}

void MissionController::ActivateStoryMission(int id)
{
    for (const Ref<Mission>& mission : missions) {
        if (mission->missionDetails.id != id) {
            SwitchOff(*mission);
            mission->MissionDisabled();
            continue;
        }
        // The counter and the live flag are set before the mission's own activation, so that code
        // run by it can already find it through LiveMission.
        SetCurrentMission(id);
        SetMissionInitialized(true);
        mission->Object().SetActive(true);
        mission->ActivateMission();
        mission->missionDetails.SetActive(true);
    }
    OnMissionActivatedEvent().Raise(CurrentMission());
}

void MissionController::ActivateCopyOf(MissionGenericBase& original)
{
    for (const Ref<Mission>& mission : missions)
        SwitchOff(*mission);

    constexpr float missionsUntilHardest = 30;
    // Turn 15 gives 0.5 and turn 30 gives 1. Nothing caps it here, so turn 45 gives 1.5. A bonus
    // mission takes its difficulty from the same generic counter.
    const float difficulty = static_cast<float>(CurrentGenericMission()) / missionsUntilHardest;
    currentGenericMission = Clone(original.Object(), {.parent = &Object()}).GetComponent<MissionGenericBase>();
    // Enemies are made during the activation and need it then; a building is there only afterwards.
    currentGenericMission->difficulty = difficulty;
    currentGenericMission->ActivateMission();
    currentGenericMission->SetDifficulty(difficulty, 0);
    SetMissionInitialized(true);
    OnMissionActivatedEvent().Raise(CurrentGenericMission());
}

void MissionController::DestroyCopy()
{
    if (currentGenericMission)
        Destroy(&currentGenericMission->Object());
    currentGenericMission = nullptr;
}

void MissionController::MissionCompleted()
{
    IndicatorHintArrow::hideIndicator() = true;
    // Has to precede the next line: with the flag still on, GetMissionDetails would return the
    // details of the played copy instead of following the counters.
    SetMissionInitialized(false);
    AllNormalMissionsCompleted() ? CompleteGenericMission() : CompleteStoryOrBonusMission();
    CountUp(CompletedAmountKey);
    Achievements::IncreaseAchievement("detective", 1);
}

void MissionController::CompleteGenericMission()
{
    // Won before the game was left, it has no copy.
    if (!genericMissions.empty()) {
        // The counter still names the mission that was played, because ActivateMission stored its
        // turn and the count goes up last. The win is booked on the template, as the copy is
        // destroyed at the next activation.
        MissionGenericBase& mission = GenericMissionAt(CurrentGenericMission());
        mission.missionDetails.SetActive(false);
        mission.SetUsedVariants(mission.UsedVariants() + 1);
        if (mission.missionDetails.oneTimeMissions)
            mission.missionDetails.SetCompleted(true);
    }
    CountUp(Key(CurrentGenericMissionKey));
}

// Needs a story mission in the list for back(). MissionCompleted sees to that, as an empty list
// counts as a finished story and takes the generic way.
void MissionController::CompleteStoryOrBonusMission()
{
    if (const MissionDetails* details = GetCurrentMissionDetails()) {
        details->SetActive(false);
        if (details->isBonusMission) {
            CountUp(Key(CurrentBonusMissionKey));
            CountUp(BonusMissionCounterKey);
            Flag(IsBonusMissionActiveKey).Set(false);
        } else {
            details->SetCompleted(true);
        }
    }

    // A mission that a bonus win has passed over may be played after later ones; those are not offered again.
    const MissionDetails& last = missions.back()->missionDetails;
    // A bonus win moves the story on as well. From 4, with 5 completed and 6 open, the loop stops
    // at 6; ids missing from the list are passed over too. After a bonus win at an open last
    // mission 9, next is 10 and the counter is put back to 9.
    int next = CurrentMission() + 1;
    while (next <= last.id && (!FindStoryMission(next) || FindStoryMission(next)->IsCompleted()))
        next++;
    // After the last one, which a bonus win cannot pass over, the story is over.
    SetCurrentMission(next > last.id && !last.IsCompleted() ? last.id : next);
}

void DescribeMissionController(Engine::Types& types)
{
    types.Add<MissionController>("MissionController")
        .Base<Component>()
        .Field("missionControllerSuffix", &MissionController::missionControllerSuffix)
        .Field("missions", &MissionController::missions)
        .Field("missionsPointSavesParent", &MissionController::missionsPointSavesParent)
        .Field("missionsTriggerSavesParent", &MissionController::missionsTriggerSavesParent)
        .Field("genericMissions", &MissionController::genericMissions)
        .Field("bonusMissions", &MissionController::bonusMissions)
        .Field("level", &MissionController::level)
        .Operation("ActivateMission", &MissionController::ActivateMission)
        .Operation("ActiveCurrentMissionAssets", &MissionController::ActiveCurrentMissionAssets);
}
