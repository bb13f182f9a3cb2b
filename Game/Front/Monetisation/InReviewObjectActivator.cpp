/*
 * Asks ReviewMode at the start and then at intervals, and changes objects, scales and events over
 * when the answer differs from the last one. The component switches itself off at the first answer
 * that is not in review, or when checkCount is used up; the scene then stays as it was last set.
 */
#include "Game/Front/Monetisation/InReviewObjectActivator.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Monetisation/ReviewMode.h"

#include <utility>

void InReviewObjectActivator::OnStart()
{
    // The scales must be read before the first Check, which may already replace them with those
    // for review.
    for (ReviewTransform& entry : reviewTransform) {
        if (entry.trans)
            entry.defaultScale = entry.trans->LocalScale();
    }
    Check();
}

void InReviewObjectActivator::OnUpdate()
{
    if (nextCheckTime < Clock::Time())
        Check();
}

void InReviewObjectActivator::Check()
{
    nextCheckTime = Clock::Time() + checkInterval;
    const bool isInReview = ReviewMode::IsOn();
    Apply(isInReview);
    // In review, a checkCount of 5 allows the check in OnStart and four more from OnUpdate; the
    // fifth brings the count to 0.
    if (!isInReview || --checkCount <= 0)
        SetEnabled(false);
}

void InReviewObjectActivator::Apply(bool isInReview)
{
    const State now = isInReview ? State::InReview : State::Live;
    // The state begins as Unknown, so the first call gets past this for either answer and raises
    // its event. Later calls with the same answer change nothing.
    if (std::exchange(state, now) == now)
        return;
    for (const ReviewTransform& entry : reviewTransform) {
        if (entry.trans)
            entry.trans->SetLocalScale(isInReview ? entry.inReviewScale : entry.defaultScale);
    }
    SetAllActive(objectsToEnableIfInReview, isInReview);
    SetAllActive(objectsToDisableIfInReview, !isInReview);
    (isInReview ? OnReviewEnabled : OnReviewDisabled).Raise();
}

void DescribeInReviewObjectActivator(Engine::Types& types)
{
    types.Add<InReviewObjectActivator::ReviewTransform>("InReviewObjectActivator.ReviewTransform")
        .Field("trans", &InReviewObjectActivator::ReviewTransform::trans)
        .Field("inReviewScale", &InReviewObjectActivator::ReviewTransform::inReviewScale);
    types.Add<InReviewObjectActivator>("InReviewObjectActivator")
        .Base<Component>()
        .Field("objectsToEnableIfInReview", &InReviewObjectActivator::objectsToEnableIfInReview)
        .Field("objectsToDisableIfInReview", &InReviewObjectActivator::objectsToDisableIfInReview)
        .Field("reviewTransform", &InReviewObjectActivator::reviewTransform)
        .Field("OnReviewEnabled", &InReviewObjectActivator::OnReviewEnabled)
        .Field("OnReviewDisabled", &InReviewObjectActivator::OnReviewDisabled)
        .Field("checkInterval", &InReviewObjectActivator::checkInterval)
        .Field("checkCount", &InReviewObjectActivator::checkCount);
}
