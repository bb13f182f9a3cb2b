#pragma once

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"

#include <chrono>
#include <string>
#include <string_view>
#include <vector>

// A world for one test: no window, every frame lasts 0.02 s, a fixed seed, no stored preferences, and a record of what
// was logged. Content comes from Tests/Content, then from the game's own folder.
class TestWorld {
public:
    TestWorld();
    // With this scene loaded.
    explicit TestWorld(std::string_view scene);
    ~TestWorld();

    void RunFrames(int count);
    // Game time.
    void Run(std::chrono::duration<double> time);
    void SetFrameSeconds(double seconds);

    // A copy of a template in the active scene.
    Engine::SceneObject& Spawn(std::string_view path, Engine::Vector3 position = {});

    // Everything that was logged, whatever its level.
    std::vector<std::string> log;
    bool HasLogged(std::string_view part) const;
    // The warnings and errors among them.
    std::vector<std::string> problems;

private:
    struct LogRecorder {
        explicit LogRecorder(TestWorld& world);
        ~LogRecorder();
        Engine::PlainLog::Sink before;
    };
    LogRecorder recorder{*this};
    Engine::World world;
};
