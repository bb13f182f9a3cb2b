#pragma once

#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Logging/Logger.h"
#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Analytics/IFirebase.h"
#include "RemoteConfig/Describe.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"
#include "TestSupport/BrokenFirebase.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Halvern {
void DescribeInterfaces(Engine::Types& types); // Of the platform's services.
}

// The service among the stand-ins that throws at whatever it is told or asked, or "all".
inline std::string broken;
inline void MayThrow(const char* service)
{
    if (broken == service || broken == "all")
        throw std::runtime_error("It is broken.");
}

// Says what the test wants the user to have answered.
class TestConsents final : public Halvern::CoreService<Halvern::Privacy::IConsentService> {
public:
    using ConsentType = Halvern::Privacy::ConsentType;
    using ConsentStatus = Halvern::Privacy::ConsentStatus;

    Engine::Event<ConsentType>& ConsentChanged() override { return consentChanged; }
    Engine::Event<ConsentType, const std::string&, ConsentStatus>& ConsentStatusChanged() override
    {
        return consentStatusChanged;
    }
    Engine::Event<const std::string&>& AskForConsentFailed() override { return askForConsentFailed; }
    std::vector<Halvern::Privacy::Consent> GetConsents(ConsentType type) override
    {
        MayThrow("consents");
        // Follows hasAsked and not the statuses: after Answer(Denied) this still says Granted,
        // while GetConsentStatus gives the denial.
        return {{type, "", hasAsked ? ConsentStatus::Granted : ConsentStatus::Unknown}};
    }
    ConsentStatus GetConsentStatus(const std::string& serviceId) const override
    {
        MayThrow("consents");
        const auto found = statuses.find(serviceId);
        // A service without an entry is Unknown, which holds for all of them when a test sets
        // hasAsked by hand and gives no Answer.
        return found == statuses.end() ? ConsentStatus::Unknown : found->second;
    }
    bool DidAskForConsent(ConsentType) const override
    {
        MayThrow("consents");
        return hasAsked;
    }
    Engine::Task<Halvern::Privacy::ConsentViewResult> AskForConsentAsync(ConsentType) override { co_return {}; }
    Engine::Task<Halvern::Privacy::ConsentViewResult> OpenConsentManagementAsync() override { co_return {}; }

    // The user has answered for analytics and for personal advertisements.
    void Answer(ConsentStatus status)
    {
        hasAsked = true;
        statuses["87kOzksuF78P-Z"] = statuses["TxvAsQ-mvunhHh"] = status;
        // Raised last, so a listener that asks back at once already finds the new answers.
        consentChanged.Raise(ConsentType::Legal);
    }

    bool hasAsked = false;
    std::map<std::string, ConsentStatus> statuses;

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Engine::Event<ConsentType> consentChanged;
    Engine::Event<ConsentType, const std::string&, ConsentStatus> consentStatusChanged;
    Engine::Event<const std::string&> askForConsentFailed;
};

struct BrokenPhonesAnalytics : BrokenAnalytics<Halvern::Firebase::IFirebase> {
    void SetSessionTimeoutDuration(std::int64_t) override { }
    // Says that it is ready, so the services go on to use it and run into its exceptions.
    bool IsInitialized() const override { return true; }
    void Initialize() override { }
    void Deinitialize() override { }
};
struct BrokenPhonesRemoteValues final : BrokenRemoteValues<Halvern::Firebase::IFirebaseRemoteConfig> {
    void Initialize() override { }
    void Deinitialize() override { }
};

// The services of remote configuration over the desktop's stand-ins.
class RemoteRun : public testing::Test {
protected:
    using ConsentStatus = Halvern::Privacy::ConsentStatus;
    using Preferences = Engine::Preferences;

    RemoteRun()
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeRemoteConfig(Engine::Types::Registry());
        Halvern::DescribeInterfaces(Engine::Types::Registry());
        Engine::Types::Registry().Add<TestConsents>("Tests.Consents").Base<Halvern::Privacy::IConsentService>();
        // Lets tests find messages of this severity in the log. The setting belongs to the shared
        // logger and not to the test, so the destructor takes it back.
        Halvern::Log::Logger().SetAlwaysShown(Halvern::Severity::Info);
        broken.clear();
    }
    ~RemoteRun() override
    {
        // This body runs before world and folders are destroyed, so background work has ended
        // while both still exist.
        Engine::Background::Wait();
        Halvern::Log::Logger().SetAlwaysShown(Halvern::Severity::None);
    }

    // With these members of the configuration. The business rules fetch no values unless they say so.
    void Start(const std::string& members = {}, const std::string& settings = {})
    {
        // Found by plain search in the text. With a businessLogic of their own, the members also
        // decide about the import; a second one is not added.
        const bool hasRules = members.find("businessLogic") != std::string::npos;
        // For the members "limit":1 this writes
        // {"servicesFacade":{},"limit":1,"businessLogic":{"importFirebaseConfig":false}}. The
        // comma before the members is left out when there are none.
        TestFolders::Write(folders.content / "Core/config.json",
            R"({"servicesFacade":{)" + settings + "}" + (members.empty() ? "" : ",") + members
                + (hasRules ? "" : R"(,"businessLogic":{"importFirebaseConfig":false})") + "}");
        Core::Initialize();
        ASSERT_TRUE(Core::IsInitialized());
        world.RunFrames(2);
        // Drops what analytics were told during the start, so a test reads what it causes itself.
        TakeAnalytics();
    }

    // Before the services start.
    static void BreakAnalytics()
    {
        // The world keeps one place for an object of this type and owns what is put there.
        Engine::World::Current().Room<std::unique_ptr<Halvern::Firebase::IFirebase>>() =
            std::make_unique<BrokenPhonesAnalytics>();
    }
    static void BreakRemoteValues()
    {
        Engine::World::Current().Room<std::unique_ptr<Halvern::Firebase::IFirebaseRemoteConfig>>() =
            std::make_unique<BrokenPhonesRemoteValues>();
    }

    static TestConsents& Consents() { return *Core::GetService<TestConsents>(); }
    static Halvern::Firebase::IFirebaseRemoteConfigService& RemoteConfig()
    {
        return *Core::GetService<Halvern::Firebase::IFirebaseRemoteConfigService>();
    }
    static Halvern::Firebase::IFirebaseService& Analytics()
    {
        return *Core::GetService<Halvern::Firebase::IFirebaseService>();
    }

    // What the analytics plug-in was told since the last call, one line each.
    std::string TakeAnalytics()
    {
        std::string lines;
        for (; linesRead < world.log.size(); linesRead++) {
            // Lines of the "Analytics Wrapper" begin with the same word but are not what the
            // plug-in was told. The 10 characters cut off are "Analytics " with its space.
            if (world.log[linesRead].starts_with("Analytics ")
                && !world.log[linesRead].starts_with("Analytics Wrapper"))
                lines += world.log[linesRead].substr(10) + "\n";
        }
        return lines;
    }

    TestWorld world;
    TestFolders folders;

private:
    std::size_t linesRead = 0;
};
