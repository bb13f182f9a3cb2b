#pragma once

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"

#include <chrono>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A world for one test: no window, every frame lasts 0.02 s, a fixed seed, no stored preferences, and a record of what
// was logged. Content comes from Tests/Content, then from the game's own folder.
//
// A warning or error that the test has neither taken nor expected fails it when the world has ended. So does an
// exception that left a component, since that is logged as an error.
class TestWorld {
public:
    TestWorld();
    // With this scene loaded.
    explicit TestWorld(std::string_view scene);
    ~TestWorld();

    void RunFrames(int count);
    // Game time; while that stands still, real time.
    void Run(std::chrono::duration<double> time);
    void SetFrameSeconds(double seconds);

    // A copy of a template in the active scene.
    Engine::SceneObject& Spawn(std::string_view path, Engine::Vector3 position = {});

    // Whether an entry so far holds this text. Takes the problems that do.
    bool HasLogged(std::string_view part);
    // Problems that hold this text, earlier or later, are in order; the test fails if there is none.
    void ExpectProblem(std::string part);
    // Both hand over what has gathered and begin anew. Taking the log takes the problems in it.
    std::vector<std::string> TakeLog();
    std::vector<std::string> TakeProblems();

    // Everything that was logged, whatever its level.
    std::vector<std::string> log;
    // The warnings and errors that nobody has taken.
    std::vector<std::string> problems;

protected:
    // For a derived class whose members must outlive the objects.
    void End();

private:
    struct LogRecorder {
        explicit LogRecorder(TestWorld& world);
        ~LogRecorder();
        TestWorld& world;
        Engine::PlainLog::Sink before;
    };
    void JudgeProblems();

    std::vector<std::string> expectedProblems;
    LogRecorder recorder{*this};
    std::optional<Engine::World> world{std::in_place};
};
