/*
 * Gives the tests of ad units their providers and their surroundings. A scripted provider records
 * what it is asked and changes state when it is called or when the test calls Report. The fixture
 * describes the core and advertisement types, adds the providers as plain types and writes a small
 * configuration. A test that needs more configuration calls Configure before it first asks Core
 * for a service.
 */
#pragma once

#include "Advertisements/Describe.h"
#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/AdUnitController.h"
#include "Core/Advertisements/StateEventBase.h"
#include "Core/Configuration/Config.h"
#include "Core/Describe.h"
#include "Core/Logging/Logger.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Advertisements {

using namespace std::chrono_literals;

// A provider that does what the test says, and nothing by itself.
class ScriptedProvider : public StateEventBase<IAdUnitProvider<IRewardedAdResult>> {
public:
    void Initialize() override { }
    void Deinitialize() override { deinitialized++; }
    void Prepare(const std::string& placement) override
    {
        prepared.push_back(placement);
        Report(AdState::Preparing);
        // Otherwise the provider stays in Preparing until the test reports something, as a network
        // that never answers would.
        if (answersPrepare)
            Report(canLoad ? AdState::Ready : AdState::PrepareFailed);
    }
    void Show(const std::string& placement) override
    {
        // Made anew for each show and before WillShow is told, so that listeners can already fetch
        // it.
        result = std::make_shared<RewardedAdResult>(placement);
        Report(AdState::WillShow);
    }
    bool IsReady() override { return isReady; }
    double ExpectedRevenue() override { return expectedRevenue; }
    std::shared_ptr<IRewardedAdResult> CurrentResult() override { return result; }

    void Report(AdState state)
    {
        // Readiness changes before the state is told, because listeners may call IsReady from
        // within SetState. Showing uses the advertisement up, and Finished leaves the flag alone,
        // so it stays false until the next Ready.
        if (state == AdState::Ready)
            isReady = true;
        if (state == AdState::PrepareFailed || state == AdState::Showing)
            isReady = false;
        SetState(state);
    }

    bool answersPrepare = true;
    bool canLoad = true;
    bool isReady = false;
    double expectedRevenue = 0;
    std::vector<std::string> prepared; // The placements.
    int deinitialized = 0;
    std::shared_ptr<IRewardedAdResult> result;
};

// Behaves like its base, but gives a second provider in the same unit a type name of its own.
class OtherProvider final : public ScriptedProvider { };

class ScriptedCrossPromo final : public ScriptedProvider, public ICrossPromoProvider {
public:
    void AddTrackingParameter(const std::string& key, const std::string& value) override
    {
        if (isTorn)
            throw 404; // Whatever its type.
        tracking = key + "=" + value;
    }
    bool IsOfflineFill() override { return isOffline; }

    std::string tracking;
    bool isOffline = false;
    bool isTorn = false;
};

class ScriptedBidder final : public ScriptedProvider, public IBiddingProvider {
public:
    void SetBidFloor(double bidFloor, const std::string& bidCurrency) override
    {
        // std::to_string writes six decimals, so 0.5 and "USD" become "0.500000USD".
        floor = std::to_string(bidFloor) + bidCurrency;
    }
    std::string floor;
};

// The framework without any service of its own accord, and the types above.
class AdUnitRun : public testing::Test {
protected:
    AdUnitRun()
    {
        Engine::Types& types = Engine::Types::Registry();
        DescribeCore(types);
        DescribeAdvertisements(types);
        // Not as providers of a unit, which the service would find.
        types.SetModule("Tests");
        types.Add<ScriptedProvider>("Tests.ScriptedProvider");
        types.Add<OtherProvider>("Tests.OtherProvider");
        types.Add<ScriptedCrossPromo>("Tests.ScriptedCrossPromo").Base<ICrossPromoProvider>();
        types.Add<ScriptedBidder>("Tests.ScriptedBidder").Base<IBiddingProvider>();
        Configure("");
        Log::Logger().SetAlwaysShown(Severity::Info);
    }
    ~AdUnitRun() override { Log::Logger().SetAlwaysShown(Severity::None); }

    // Before anything asks Core for a service. Further parts begin with a comma.
    void Configure(const std::string& further)
    {
        // The text leaves the outermost brace open, and the last "}" closes it. What is passed in
        // between therefore stands beside LevelPlayConfigNode and not inside it.
        TestFolders::Write(folders.content / "Core/config.json",
            R"({"LevelPlayConfigNode": {"adUnitsConfiguration": {
            "interstitialIds": "i", "rewardedIds": "r1, r2", "bannerIds": "b"}})"
                + further + "}");
    }

    TestWorld world;
    TestFolders folders;
};

} // namespace Halvern::Advertisements
