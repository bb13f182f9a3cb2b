/*
 * Runs the assets service against a local server and folders that belong to the test. Start writes
 * the configuration and hands out the service, Serve sets what the server answers for a path, and
 * RunUntil and Finish advance the world until a request has ended. The answers are shared with the
 * server's handler, so both sides take the lock.
 */
#pragma once

#include "Assets/Describe.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Data/Describe.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <map>
#include <mutex>
#include <set>
#include <thread>

// The assets service with a server of its own.
class AssetsRun : public testing::Test {
protected:
    using Status = Halvern::Assets::AssetsRequestStatusCode;
    using Paths = std::set<std::string>;

    AssetsRun()
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeData(Engine::Types::Registry());
        Halvern::DescribeAssets(Engine::Types::Registry());
    }

    // Anew when it runs already. The members of the configuration's node end with a comma.
    Halvern::Assets::IAssetsService& Start(const std::string& members = {})
    {
        TestFolders::Write(folders.content / "Core/config.json",
            R"({"CoreAssets":{)" + members + R"("serverConfig":{"url":")" + server.Address() + R"("}}})");
        // The first call only sets the flag. Later ones drop the cached configuration before the
        // restart, so that the new services read the file just written; use the reference returned
        // then, not an earlier one.
        if (std::exchange(hasStarted, true)) {
            Halvern::ConfigTools::ResetConfigCache();
            Core::Deinitialize([] { Core::Initialize(); });
            world.RunFrames(3);
        }
        return *Core::Assets();
    }

    void Serve(const std::string& path, LocalServer::Answer answer)
    {
        const std::lock_guard guard(lock);
        answers[path] = std::move(answer);
    }

    void RunUntil(const std::function<bool()>& isDone)
    {
        // Each round sleeps at least 1 ms, so the wait gives up after 20 seconds at the earliest.
        for (int frame = 0; frame < 20'000 && !isDone(); frame++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.RunFrames(1);
        }
        // A failure ends only this function; the caller goes on with an unfinished request.
        ASSERT_TRUE(isDone());
    }
    template<class Request>
    std::shared_ptr<Request> Finish(std::shared_ptr<Request> request)
    {
        RunUntil([&] { return request->IsDone(); });
        return request;
    }

    // A PNG that is known by its width.
    std::string Picture(int width) const
    {
        Engine::Texture(width, 1, {}).Save(folders.cache / "picture.png");
        return TestFolders::Read(folders.cache / "picture.png");
    }
    LocalServer::Answer PictureAnswer(int width) const
    {
        return {.body = Picture(width), .headers = {"Content-Type: image/png"}};
    }

    // Empty folders do not show here; tests that care about them ask the file system.
    Paths CachedFiles() const
    {
        Paths paths;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folders.persistent)) {
            if (entry.is_regular_file())
                paths.insert(entry.path().lexically_relative(folders.persistent));
        }
        return paths;
    }
    void PutIntoCache(const std::string& path, const std::string& content, int version = 1) const
    {
        TestFolders::Write(folders.persistent / path, content);
        TestFolders::Write(folders.persistent / (path + ".meta"), "{\"fileVersion\":" + std::to_string(version) + "}");
    }

    TestWorld world;
    TestFolders folders;
    std::mutex lock;
    std::map<std::string, LocalServer::Answer> answers;
    // Declared after the lock and the answers, and thus destroyed before them, because its handler
    // uses both. A path without an answer gets 404.
    LocalServer server{[this](const LocalServer::Request& request) {
        const std::lock_guard guard(lock);
        return answers.contains(request.path) ? answers[request.path] : LocalServer::Answer{.status = 404};
    }};
    bool hasStarted = false;
};
