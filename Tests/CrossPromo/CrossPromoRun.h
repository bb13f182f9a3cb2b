#pragma once

#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "CrossPromo/CrossPromoService.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

// What the user has said, and the identifier that the device has.
struct TestConsents final : Halvern::CoreService<Halvern::Privacy::IConsentService> {
    using ConsentType = Halvern::Privacy::ConsentType;
    using ConsentStatus = Halvern::Privacy::ConsentStatus;
    static inline ConsentStatus status = ConsentStatus::Granted;

    void Change(ConsentStatus newStatus)
    {
        status = newStatus;
        changed.Raise(ConsentType::AdvertisingIdentifier);
    }

    Engine::Event<ConsentType>& ConsentChanged() override { return changed; }
    Engine::Event<ConsentType, const std::string&, ConsentStatus>& ConsentStatusChanged() override
    {
        return statusChanged;
    }
    Engine::Event<const std::string&>& AskForConsentFailed() override { return failed; }
    std::vector<Halvern::Privacy::Consent> GetConsents(ConsentType) override
    {
        return {{ConsentType::AdvertisingIdentifier, "", status}};
    }
    ConsentStatus GetConsentStatus(const std::string&) const override { return status; }
    bool DidAskForConsent(ConsentType) const override { return status != ConsentStatus::Unknown; }
    Engine::Task<Halvern::Privacy::ConsentViewResult> AskForConsentAsync(ConsentType) override { co_return {}; }
    Engine::Task<Halvern::Privacy::ConsentViewResult> OpenConsentManagementAsync() override { co_return {}; }

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Engine::Event<ConsentType> changed;
    Engine::Event<ConsentType, const std::string&, ConsentStatus> statusChanged;
    Engine::Event<const std::string&> failed;
};

struct TestAdvertisingIds final : Halvern::CoreService<Halvern::Privacy::IAdvertisingIdService> {
    using ConsentStatus = Halvern::Privacy::ConsentStatus;
    static inline Halvern::Privacy::AdvertisingIdInfo info{.IsSupported = true, .Id = "device-7"};

    Engine::Event<ConsentStatus>& ConsentStatusChanged() override { return changed; }
    Engine::Task<Halvern::Privacy::AdvertisingIdInfo> GetAdvertisingIdInfoAsync() override { co_return info; }
    ConsentStatus GetCachedConsentStatus() const override { return TestConsents::status; }

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Engine::Event<ConsentStatus> changed;
};

// The cross-promotion service with a server of its own, which also counts impressions and clicks.
class CrossPromoRun : public testing::Test {
protected:
    using AdUnit = Halvern::CrossPromo::AdUnit;
    using Service = Halvern::CrossPromo::CrossPromoService;

    CrossPromoRun();
    ~CrossPromoRun() override;

    // Anew when it runs already, with the files that the last run has left. The members of the nodes "CrossPromo" and
    // "CrossPromoWaterfallSourceConfigNode" end with a comma.
    Service& Start(const std::string& members = {}, const std::string& sourceMembers = {});

    void Serve(const std::string& path, LocalServer::Answer answer);
    // To every question for a queue: the same items for each ad unit.
    void ServeQueue(const std::string& items, const std::string& otherMembers = {});
    // An item with one file for every kind of ad, "/{name}.bin", which the server then has.
    std::string Item(const std::string& name, const std::string& otherMembers = {});
    // How often the path was asked for.
    int Count(const std::string& path) const;
    // What was posted, in order.
    std::vector<std::string> Queries() const;

    void RunUntil(const std::function<bool()>& isDone);
    template<class T>
    T Finish(Engine::Task<T> task)
    {
        RunUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    TestWorld world;
    TestFolders folders;
    std::mutex lock;
    std::map<std::string, LocalServer::Answer> answers;
    LocalServer server{[this](const LocalServer::Request& request) {
        const std::lock_guard guard(lock);
        const auto found = answers.find(request.path.substr(0, request.path.find('?')));
        return found == answers.end() ? LocalServer::Answer{.status = 404} : found->second;
    }};
    std::string serverAddress = server.Address("");
    bool hasStarted = false;
};
