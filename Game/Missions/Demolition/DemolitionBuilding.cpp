/*
 * Takes a site from its first hit to its last load of rubble. Collecting the parts splits the
 * durability over the chunks, and linking, which needs the collected parts, finds neighbours and
 * bays. Once the site has been hit, a regular check frees what has lost its support and then asks
 * whether all chunks are down; that ends in rubble to haul, rubble that clears itself, or none.
 * GetRubble and DestroyingRubble then count the units, and parts are destroyed to match. The step
 * reached is stored, and waking takes it up again.
 */
#include "Game/Missions/Demolition/DemolitionBuilding.h"

#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Cargo/TransportingLoadingMaterialsTrigger.h"
#include "Game/Missions/Demolition/Bays.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"

#include <algorithm>
#include <cmath>
#include <unordered_set>

namespace {

constexpr float CheckInterval = 0.5f;
// A chunk with a durability of 5 counts as down at 0.5 or less.
constexpr float DoneShare = 0.1f;        // Of a chunk's durability.
constexpr float WeakFoot = 0.34f;        // Share of a bay's foundations that no longer carries it.
// With this little left the site counts as cleared, so a small remainder cannot keep the job open.
constexpr float NegligibleRubble = 0.3f; // Units.
constexpr float LeastLoads = 5;
constexpr float ClearingSeconds = 9;

std::string StepKey(const SceneObject& building)
{
    return "DemolitionCurrentStep " + building.Name();
}

} // namespace

void DemolitionBuilding::OnWake()
{
    Listen(MissionController::OnMissionActivatedEvent(), [this](int) { ShowForCurrentMission(); });
    // Before the stored step is looked at, because both ends below free or destroy the parts found
    // here.
    CollectParts();
    const std::string step = DemolitionCurrentStep();
    // A fallen site falls anew each time it wakes, with its full rubble; loads taken earlier are
    // not remembered. forceDestroyed also wins over a stored Cleared.
    if (step == Demolished || forceDestroyed)
        return DestroyAll();
    if (step != Cleared)
        return;
    // A cleared site is restored silently: no event is raised, and the step is stored already.
    MarkDemolished();
    DestroyPartsDownTo(0);
    LeftRubbleSize = 0;
    HideHighlights();
    Object().SetActive(false);
}

// InitializeBuildingEditor may have linked the parts before this, and a fallen site is no longer
// searched for floating parts; neither is linked here.
void DemolitionBuilding::OnStart()
{
    // Not on waking: the colliders below wake after the building.
    if (!arePartsLinked && !isDemolished)
        LinkParts();
    ShowForCurrentMission();
}

void DemolitionBuilding::ShowForCurrentMission()
{
    if (!MissionController::Ins)
        return;
    const bool wasActive = Object().IsActive();
    // With the default of -1, any mission numbered 0 or more shows the site. With 3 it appears
    // from mission 4 on.
    Object().SetActive(MissionController::Ins->CurrentMission() > disableGOUntilMission);
    if (!wasActive)
        MakeRoomFor(Object());
}

void DemolitionBuilding::EnableDemolition()
{
    IsDemolitionEnabled = true;
    CurrentDemolitionBuilding = this;
    // CollectParts does the same for a site that is enabled already, so enabling and initializing
    // may come in either order.
    MovePartsToDemolitionLayer();
}

void DemolitionBuilding::MovePartsToDemolitionLayer()
{
    for (const auto& part : demolitionParts) {
        if (part)
            part->Object().SetLayer(GameLayers::Demolition);
    }
}

void DemolitionBuilding::SetDurability(float durability, float mass)
{
    // Both values must be set before the initialization, which hands them on to the chunks and the
    // bodies.
    totalBuildingDurability = durability;
    if (mass > 0)
        massOfPart = mass;
    InitializeBuildingEditor();
}

void DemolitionBuilding::InitializeBuildingEditor()
{
    // First of all, or a building that wakes below would restore the old step.
    SetDemolitionCurrentStep(Initial);

    // Queries find only what is switched on.
    const bool wasActive = Object().IsActive();
    const Ref<SceneObject> parent = Object().IsActiveInTree() ? nullptr : Object().Parent();
    // Below an inactive parent the object would stay inactive in the tree even when switched on
    // itself. It is taken out for the time of the work and put back at the end.
    if (parent)
        Object().SetParent(nullptr);
    Object().SetActive(true);

    // This order is needed: linking works on the parts and foundations that collecting has just
    // listed.
    CollectParts();
    LinkParts();
    isDemolished = false;

    Object().SetActive(wasActive);
    if (parent)
        Object().SetParent(parent.Get());
}

void DemolitionBuilding::CollectParts()
{
    // Chunks that are gone must not take a share of the durability. Only if none remain is the
    // list filled from below.
    std::erase_if(demolitionChunks, [](const auto& chunk) { return !chunk; });
    if (demolitionChunks.empty()) {
        const auto below = Object().GetComponentsInChildren<DemolitionBuildingChunk>(true);
        demolitionChunks.assign(below.begin(), below.end());
    }
    demolitionParts.clear();
    for (const auto& chunk : demolitionChunks) {
        // A durability of 10 over 4 chunks gives each 2.5, whatever number of parts it has.
        chunk->InitializeChunk(totalBuildingDurability / static_cast<float>(demolitionChunks.size()));
        demolitionParts.insert(demolitionParts.end(), chunk->demolitionParts.begin(), chunk->demolitionParts.end());
    }
    demolitionPartsTotalAmount = static_cast<int>(demolitionParts.size());
    foundations.clear();
    for (const auto& part : demolitionParts) {
        // Each part is switched on and held in place again, so a repeated call starts from a
        // standing building.
        part->Object().SetActive(true);
        part->Rigid().SetMass(massOfPart);
        part->Rigid().SetKinematic(true);
        // Measured in the building's own space, so the height of the ground it stands on does not
        // matter. With the default limit of 1, a part at 0.5 is a foundation and one at exactly 1
        // is not.
        if (Object().ToLocal(part->Object().Position()).y < foundationsPosY)
            foundations.push_back(part);
    }
    LeftRubbleSize = totalRubbleSize;
    if (IsDemolitionEnabled)
        MovePartsToDemolitionLayer();
}

void DemolitionBuilding::LinkParts()
{
    arePartsLinked = true;
    for (const auto& part : demolitionParts) {
        if (part)
            part->CalculateNeighbors();
    }
    // With a single bay there are no feet, and the search for support starts from every foundation
    // that still stands.
    if (bays > 1)
        feet = CutIntoBays(Object(), foundations, bays);
}

void DemolitionBuilding::OnUpdate()
{
    // The countdown comes last in the condition, so time runs only while the site is enabled, has
    // been hit and still stands.
    if (isDemolished || !isHitting || !IsDemolitionEnabled || (interval -= Clock::FrameTime()) > 0)
        return;
    interval = CheckInterval;
    // Freeing comes first, so that the checks after it count the parts just lost. The particles
    // need the new share and come last.
    FindFloatingParts();
    CheckIsDemolished();
    NormalizedDurability = CalculateNormalizedDurability();
    ActivateParticles();
}

void DemolitionBuilding::FindFloatingParts()
{
    // Without foundations nothing could be reached, and the whole building would fall at the first
    // check.
    if (foundations.empty())
        return;
    // The search spreads from the foundations to their fixed neighbours and on from there. What it
    // never reaches has no way down and floats.
    std::unordered_set<const DemolitionBuildingPart*> supported;
    std::vector<DemolitionBuildingPart*> reached;
    const auto reach = [&](const std::vector<Ref<DemolitionBuildingPart>>& parts) {
        for (const auto& part : parts) {
            // A house next door carries nothing.
            const bool isOwn = part && part->demolitionChunk && part->demolitionChunk->building.Get() == this;
            // insert tells whether the part is new, so each part is queued once and a ring of
            // neighbours comes to an end.
            if (isOwn && part->IsFixed() && supported.insert(part.Get()).second)
                reached.push_back(part.Get());
        }
    };
    if (feet.empty())
        reach(foundations);
    for (const auto& foot : feet) {
        // Of three foundations, two (0.67) still carry the bay, but one (0.33) does not. The parts
        // of a weak foot are then no starting points, though the search may reach them from
        // elsewhere.
        if (FixedShareOf(foot) > WeakFoot)
            reach(foot);
    }
    // The list grows while it is walked. An index stays valid when the vector moves its storage;
    // an iterator would not.
    for (std::size_t i = 0; i < reached.size(); i++)
        reach(reached[i]->neighboringParts);

    // The list is complete before the first part is freed, so freeing cannot change the outcome of
    // the search.
    floatingParts = demolitionParts;
    std::erase_if(
        floatingParts, [&](const auto& part) { return !part || !part->IsFixed() || supported.contains(part.Get()); });
    for (const auto& part : floatingParts) {
        if (part)
            part->Free();
    }
}

void DemolitionBuilding::CheckIsDemolished()
{
    const auto stands = [](const auto& chunk) { return chunk && chunk->NormalizedDurability() > DoneShare; };
    // One chunk above the limit keeps the whole building standing. Without any chunk, none stands
    // and the building counts as down.
    if (isDemolished || std::ranges::any_of(demolitionChunks, stands))
        return;
    // Asked first, so onlyDemolish decides even where the number of kept parts is 0.
    if (onlyDemolish)
        StartRoutine(ClearItself());
    else if (numberActivedRigidBodies2 == 0)
        AllRubbleDestroyedState();
    else
        DestroyAll();
}

float DemolitionBuilding::CalculateNormalizedDurability() const
{
    // A fallen site is 0 by rule, since its list of parts shrinks as the rubble is hauled and
    // gives no measure any more. Before that, parts are counted, not the durability of chunks.
    return isDemolished ? 0 : FixedShareOf(demolitionParts);
}

void DemolitionBuilding::ActivateParticles()
{
    // With 4 effects and 0.6 of the parts standing, 0.4 times 4 is 1.6, so the first two are
    // shown.
    const int shown = RoundToInt((1 - NormalizedDurability) * static_cast<float>(demolishedParticles.size()));
    int index = 0;
    for (const auto& effect : demolishedParticles)
        SetActive(effect, index++ < shown);
}

void DemolitionBuilding::MarkDemolished()
{
    isDemolished = true;
    SetActive(wayBehind, true);
    if (auto* obstacle = Object().GetComponent<Engine::NavigationObstacle>())
        obstacle->SetEnabled(false);
}

void DemolitionBuilding::Collapse()
{
    // Marked before the chunks let go, because they raise events: a listener that calls DestroyAll
    // then finds the work done and changes nothing.
    MarkDemolished();
    for (const auto& chunk : demolitionChunks) {
        if (chunk)
            chunk->FreeAll();
    }
}

void DemolitionBuilding::DestroyAll()
{
    // A second call must not fill the rubble up again or repeat the event.
    if (isDemolished)
        return;
    Collapse();
    SetDemolitionCurrentStep(Demolished);
    LeftRubbleSize = totalRubbleSize;
    HideHighlights();
    // Raised last, when the step, the rubble and the highlights are settled, so listeners find the
    // final state.
    OnBuildingDemolishedEvent.Raise();
}

Routine DemolitionBuilding::ClearItself()
{
    // Every part is told before Collapse frees it.
    for (const auto& part : demolitionParts) {
        if (part)
            part->HideWhenFree();
    }
    Collapse();
    // The events go out now and not after the wait, so nobody has to wait for the pieces to go
    // before the job counts as done.
    EndWithoutRubble();
    co_await Seconds(ClearingSeconds);
    DestroyPartsDownTo(0);
}

// This may also follow an earlier fall: chunks that are down already do nothing more, but the
// events are raised again.
void DemolitionBuilding::AllRubbleDestroyedState()
{
    Collapse();
    DestroyPartsDownTo(0);
    EndWithoutRubble();
}

void DemolitionBuilding::EndWithoutRubble()
{
    LeftRubbleSize = 0;
    HideHighlights();
    SetDemolitionCurrentStep(Cleared);
    OnBuildingDemolishedEvent.Raise();
    OnAllRubbleDestroyedEvent.Raise();
}

void DemolitionBuilding::DestroyAllRubble()
{
    OnAllRubbleDestroyedEvent.Raise();
    AllRubbleDestroyedState();
}

float DemolitionBuilding::GetRubble(float requestedCargoSize)
{
    if (!isDemolished || AllRubbleTaken() || requestedCargoSize <= 0)
        return 0;
    const float lying = RubbleAtSite();
    // Of 10 units a truck that asks for 5 gets 2, a fifth. When only 1.5 still lie there, it gets
    // those.
    const float granted = std::min({requestedCargoSize, totalRubbleSize / LeastLoads, lying});
    // The sum may miss the last units by a rounding, and the site would never be empty.
    temporaryTakenRubble = granted < lying ? temporaryTakenRubble + granted : LeftRubbleSize;
    UpdateRubbleParts();
    // This can come while LeftRubbleSize is still above 0, since loads on trucks count there until
    // they are shredded.
    if (AllRubbleTaken()) {
        OnAllRubbleTakenEvent.Raise();
        HideHighlights();
    }
    return granted;
}

void DemolitionBuilding::DestroyingRubble(float rubbleSize)
{
    // The last truck carries more than was left, and that must not end the job again.
    if (rubbleSize <= 0 || LeftRubbleSize <= 0)
        return;
    LeftRubbleSize = std::max(0.0f, LeftRubbleSize - rubbleSize);
    // Both counts drop together, so what lies at the site stays the same: with 10 left and 2 on
    // trucks, shredding 2 gives 8 and 0, and 8 lie there before and after.
    temporaryTakenRubble = std::max(0.0f, temporaryTakenRubble - rubbleSize);
    if (LeftRubbleSize <= NegligibleRubble)
        OnAllRubbleDestroyedEvent.Raise();
    // If next to nothing is left, this also clears the site, stores the step and raises
    // OnAllRubbleTakenEvent, after the event above.
    UpdateRubbleParts();
}

void DemolitionBuilding::UpdateRubbleParts()
{
    if (LeftRubbleSize <= NegligibleRubble)
        return ClearAllRubble();
    const float share = Clamp01(RubbleAtSite() / totalRubbleSize);
    // Rounded up, so a piece remains as long as any rubble lies there. With 25 parts, 3 of 10
    // units leave 7.5, thus 8 parts.
    DestroyPartsDownTo(static_cast<std::size_t>(std::ceil(share * static_cast<float>(demolitionPartsTotalAmount))));
}

void DemolitionBuilding::ClearAllRubble()
{
    LeftRubbleSize = 0;
    DestroyPartsDownTo(0);
    SetDemolitionCurrentStep(Cleared);
    HideHighlights();
    OnAllRubbleTakenEvent.Raise();
}

void DemolitionBuilding::DestroyPartsDownTo(std::size_t count)
{
    // Parts go from the back. The list was filled chunk by chunk, so the heap of the last chunk
    // disappears first. A count above the size changes nothing.
    for (; demolitionParts.size() > count; demolitionParts.pop_back()) {
        if (demolitionParts.back())
            Destroy(&demolitionParts.back()->Object());
    }
}

float DemolitionBuilding::GetMissionProgress(std::string_view missionType)
{
    using namespace MissionTypes;
    // Hauling is measured by what has been shredded, not by what is on trucks: 8 of 10 units left
    // is 0.2. A site without rubble is finished from the start.
    if (missionType == TransportRubble || missionType == TransportOre)
        return totalRubbleSize > 0 ? 1 - LeftRubbleSize / totalRubbleSize : 1;
    if (missionType != Demolition && missionType != Bulldozer && missionType != Mining)
        return 0;
    // Worked out afresh, because the field starts at 0 and the regular check fills it only after a
    // hit. An untouched building would otherwise read as finished.
    NormalizedDurability = CalculateNormalizedDurability();
    return 1 - NormalizedDurability;
}

std::optional<Vector3> DemolitionBuilding::NextWorkFrom(Vector3 place) const
{
    // Loose parts are passed over, so the way leads to something that still stands.
    return NearestOf(demolitionParts, place, [](const auto& part) { return !part.rigidBodyActivated; });
}

void DemolitionBuilding::ShowHighlights()
{
    const bool isHauled = TransportingLoadingMaterialsTrigger::IsTransportRubbleMission();
    // The two are never shown together, as one needs a standing building and the other a fallen
    // one.
    SetActive(demolitionHighlights, !isDemolished && IsDemolitionEnabled);
    SetActive(takeRubbleHighlights, isDemolished && LeftRubbleSize > 0 && isHauled);
}

void DemolitionBuilding::HideHighlights()
{
    SetActive(demolitionHighlights, false);
    SetActive(takeRubbleHighlights, false);
}

std::string DemolitionBuilding::DemolitionCurrentStep() const
{
    // A site that has stored nothing yet counts as Initial.
    return Preferences::GetText(StepKey(Object()), Initial);
}

void DemolitionBuilding::SetDemolitionCurrentStep(std::string_view step)
{
    Preferences::SetText(StepKey(Object()), step);
}

void DemolitionBuilding::ResetPrefs()
{
    // Only stored values go. The running site keeps its state until it wakes or is initialized
    // again.
    Preferences::Delete(StepKey(Object()));
    Preferences::Delete("LeftRubbleSize " + Object().Name());
}

void DemolitionBuilding::Log()
{
    Halvern::Log::ErrorFormat("Building {0} - isDemolished: {1}, LeftRubbleSize: {2}, DemolitionCurrentStep: {3}, "
                              "demolitionParts count: {4}, foundations count: {5}, floatingParts count: {6}",
        Object().Name(), isDemolished, LeftRubbleSize, DemolitionCurrentStep(), demolitionParts.size(),
        foundations.size(), floatingParts.size());
    Halvern::Log::Error(DemolitionCurrentStep());
}

void DescribeDemolitionBuilding(Engine::Types& types)
{
    using Building = DemolitionBuilding;
    // The running state, such as isDemolished and LeftRubbleSize, is not among the fields; waking
    // works it out from the stored step.
    types.Add<Building>("DemolitionBuilding")
        .Base<Component>()
        .Field("OnBuildingDemolishedEvent", &Building::OnBuildingDemolishedEvent)
        .Field("OnAllRubbleTakenEvent", &Building::OnAllRubbleTakenEvent)
        .Field("OnAllRubbleDestroyedEvent", &Building::OnAllRubbleDestroyedEvent)
        .Field("IsDemolitionEnabled", &Building::IsDemolitionEnabled)
        .Field("demolitionChunks", &Building::demolitionChunks)
        .Field("foundationsPosY", &Building::foundationsPosY)
        .Field("bays", &Building::bays)
        .Field("demolishedParticles", &Building::demolishedParticles)
        .Field("totalBuildingDurability", &Building::totalBuildingDurability)
        .Field("totalRubbleSize", &Building::totalRubbleSize)
        .Field("massOfPart", &Building::massOfPart)
        .Field("demolitionHighlights", &Building::demolitionHighlights)
        .Field("takeRubbleHighlights", &Building::takeRubbleHighlights)
        .Field("forceDestroyed", &Building::forceDestroyed)
        .Field("onlyDemolish", &Building::onlyDemolish)
        .Field("numberActivedRigidBodies2", &Building::numberActivedRigidBodies2)
        .Field("wayBehind", &Building::wayBehind)
        .Field("disableGOUntilMission", &Building::disableGOUntilMission)
        .Operation("EnableDemolition", &Building::EnableDemolition)
        .Operation("InitializeBuildingEditor", &Building::InitializeBuildingEditor)
        .Operation("FindFloatingParts", &Building::FindFloatingParts)
        .Operation("DestroyAll", &Building::DestroyAll)
        .Operation("AllRubbleDestroyedState", &Building::AllRubbleDestroyedState)
        .Operation("DestroyAllRubble", &Building::DestroyAllRubble)
        .Operation("ClearAllRubble", &Building::ClearAllRubble)
        .Operation("ShowHighlights", &Building::ShowHighlights)
        .Operation("HideHighlights", &Building::HideHighlights)
        .Operation("ResetPrefs", &Building::ResetPrefs)
        .Operation("Log", &Building::Log);
}
