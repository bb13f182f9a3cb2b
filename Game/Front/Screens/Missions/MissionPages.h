#pragma once

#include "Game/Base/IVideos.h"

#include <string>
#include <vector>

struct MissionDetails;
namespace Halvern::UI {
class IWindow;
class Label;
} // namespace Halvern::UI

// What the pages about a mission have in common: their texts, and what they pay.
namespace MissionPages {

using Labels = std::vector<Ref<Halvern::UI::Label>>;

inline constexpr int VideoDiamondFactor = 3;
inline constexpr float NextMissionDelay = 4; // Seconds.

// None without a mission controller, too.
const MissionDetails* CurrentDetails();
int CurrentMission();

std::string Description(const MissionDetails& details);
std::string SummaryText(bool missionCompleted);

// A multiple of 10.
float MoneyReward(float multiplier, float extraMultiplier = 1);
// After every fourth mission.
int DiamondReward();
// The first mission, within its first two attempts: its video reward needs no video.
bool IsFirstResult();
// Seconds of game time until the plain reward is offered too.
float CollectButtonDelay();

// Counts the attempt, and a win with a sound.
void CountOutcome();
// Once it is paid. Leads a winner on to the next mission.
void Leave(Halvern::UI::IWindow& page);
// The prompt is marked as due by the asking.
bool CanShowRateMeWindow();

// What the video button of a page asks for, one at a time.
class RewardVideo {
public:
    // The first mission pays its reward without one.
    bool isFree = false;
    // The plain reward waits for the answer.
    bool IsAsked() const { return isAsked; }

    template<class Page>
    void AskFor(Page& page)
    {
        const auto hear = [this, page = Ref(page)](bool wasWatched) {
            if (!page)
                return;
            isAsked = false;
            wasWatched ? page->AddVideoReward() : page->VideoAdCancelOrFail();
        };
        isAsked = true; // Before the request: a ticket answers it at once.
        if (!IVideos::Ins || !IVideos::Ins->ShowVideo(BonusType::mission_completed_reward, hear, true))
            isAsked = false;
    }

private:
    bool isAsked = false;
};

void ShowAmount(const Labels& labels, float amount);
// Both are hidden for 0. Each may be none.
void ShowDiamonds(Halvern::UI::Label* normal, Halvern::UI::Label* video, int amount);

} // namespace MissionPages
