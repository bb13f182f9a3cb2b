/*
 * Checks that objects and a scale take their review state at first and their ordinary state once
 * the store's version has caught up with the build.
 */
#include "Game/Front/Monetisation/InReviewObjectActivator.h"

#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Monetisation/ReviewMode.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(InReviewObjectActivator, ShowsTheSceneDifferentlyUntilTheStoreHasTheBuild)
{
    GameWorld world;
    SceneObject& notice = SceneObject::Create("Notice");
    SceneObject& offer = SceneObject::Create("Offer");
    SceneObject& sign = SceneObject::Create("Sign");
    sign.SetLocalScale({2, 2, 2});
    auto& activator = SceneObject::Create("Activator").AddComponent<InReviewObjectActivator>();
    activator.objectsToEnableIfInReview = {notice};
    activator.objectsToDisableIfInReview = {offer};
    activator.reviewTransform = {{.trans = sign, .inReviewScale = {3, 3, 3}}};
    // The frame lets the component start and apply its state before the first look.
    world.RunFrames(1);
    const auto expect = [&](bool isInReview) {
        EXPECT_EQ(notice.IsActive(), isInReview);
        EXPECT_EQ(offer.IsActive(), !isInReview);
        EXPECT_EQ(sign.LocalScale().x, isInReview ? 3 : 2);
    };
    expect(true);
    // Until here no store version has been fetched, which counts as in review; 99 is beyond the
    // build's version and ends it.
    RemoteValue::RemoteConfigFetchedSuccess({{"_GAME_VERSION_ON_STORE", "99"}});
    ReviewMode::Update();
    world.Run(2s);
    expect(false);
}
