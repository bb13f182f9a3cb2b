/*
 * Runs each burst of coins as a routine: the coins pop up one per frame at random places, fly to
 * the target in pairs and are destroyed together, after which the completion event is raised. The
 * bursts share a counter and a list of living coins, through which StopMoneyAnimation clears up
 * what interrupted bursts leave behind.
 */
#include "Game/Front/Screens/Widgets/UIMoneyAnimation.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Chance/RandomVector2.h"

namespace {

constexpr std::size_t CoinCount = 30;
constexpr float SmallestCoin = 0.5f;
constexpr float LargestCoin = 1.5f;

// Seconds.
constexpr float PopTime = 0.3f;
constexpr float FlightTime = 0.5f;

void Send(const Ref<SceneObject>& coin, const SceneObject& target)
{
    // The target's place is converted to the space of the coin's parent and read once, so a target
    // that moves later is not followed.
    Tween::Move(*coin, coin->Parent()->ToLocal(target.Position()), FlightTime,
        {.ease = Ease::InOutSine, .onCompleted = [coin] { coin->SetActive(false); }});
}

} // namespace

Engine::RoutineHandle UIMoneyAnimation::PlayMoneyAnimationTo(const Ref<SceneObject>& target)
{
    return StartRoutine(Burst(target));
}

Routine UIMoneyAnimation::Burst(Ref<SceneObject> target)
{
    runningBursts++;
    std::vector<Ref<SceneObject>> coins;
    while (coins.size() < CoinCount) {
        co_await NextFrame();
        coins.emplace_back(PopUpCoin());
    }
    co_await Seconds(PopTime);
    for (std::size_t i = 0; i < CoinCount; i++) {
        // Odd indices wait a frame: coin 0 leaves at once, 1 and 2 a frame later, and the last
        // after 15 frames.
        if (i % 2 == 1)
            co_await NextFrame();
        // Without a target the coins fly to this object.
        Send(coins[i], target ? *target : Object());
    }
    co_await Seconds(FlightTime);
    for (const Ref<SceneObject>& coin : coins) {
        // Only this burst's own coins leave the list, as others may still be in flight.
        std::erase(allMoneyInstances, coin);
        Destroy(coin.Get());
    }
    runningBursts--;
    OnMoneyAnimationCompleted.Raise();
}

SceneObject& UIMoneyAnimation::PopUpCoin()
{
    SceneObject& coin = Clone(*coinTemplate, {.parent = &Object(), .isActive = true});
    // Half the size to each side: an area of 800 by 600 gives offsets up to 400 and 300.
    const Vector2 reach = canvasTransform->Size() * 0.5f;
    coin.GetComponent<LayoutRect>()->SetAnchoredPosition(RandomVector2{-reach, reach}.Range());
    coin.SetLocalScale({});
    Tween::Scale(coin, Vector3::One() * Random::Range(SmallestCoin, LargestCoin), PopTime, {.ease = Ease::OutBack});
    allMoneyInstances.emplace_back(coin);
    return coin;
}

void UIMoneyAnimation::StopMoneyAnimation()
{
    StopRoutines();
    // Stopped bursts never reach their own decrement, so IsPlaying would stay true.
    runningBursts = 0;
    for (const Ref<SceneObject>& coin : allMoneyInstances)
        Destroy(coin.Get());
    allMoneyInstances.clear();
}

void DescribeUIMoneyAnimation(Engine::Types& types)
{
    types.Add<UIMoneyAnimation>("UIMoneyAnimation")
        .Base<Component>()
        .Field("coinTemplate", &UIMoneyAnimation::coinTemplate)
        .Field("canvasTransform", &UIMoneyAnimation::canvasTransform)
        .Field("targetTransform", &UIMoneyAnimation::targetTransform)
        .Operation("PlayMoneyAnimation", &UIMoneyAnimation::PlayMoneyAnimation)
        .Operation("StopMoneyAnimation", &UIMoneyAnimation::StopMoneyAnimation);
}
