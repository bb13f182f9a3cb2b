#include "Core/Host/Worker.h"
#include "Core/Describe.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern;

namespace {

// "+a" and "-a" cancel out; a capital letter is done at once, "!" and "7" throw, "?" is not valid.
struct Step final : Worker::Task {
    Step(std::string name, std::string& journal)
        : name(std::move(name))
        , journal(journal)
    {
    }
    void Execute() override
    {
        Task::Execute();
        journal += name + " ";
        if (name == "!")
            throw std::runtime_error("Broken.");
        if (name == "7")
            throw 7; // NOLINT(hicpp-exception-baseclass)
        if (std::isupper(name[0]))
            Success();
    }
    void Abort() override
    {
        Task::Abort();
        journal += "(" + name + ") ";
        if (onAbort)
            onAbort();
    }
    bool IsValidTask() override { return name != "?"; }
    bool WouldCancel(const Task& other) const override
    {
        const std::string& earlier = static_cast<const Step&>(other).name;
        return name[0] == '-' && earlier[0] == '+' && name.substr(1) == earlier.substr(1);
    }
    bool IsTheSameAs(const Task& other) const override { return name == static_cast<const Step&>(other).name; }

    std::string name;
    std::string& journal;
    std::function<void()> onAbort;
};

struct WorkerTest : testing::Test {
    WorkerTest()
    {
        DescribeCore(Engine::Types::Registry());
        Core::Initialize();
        world.TakeLog();
    }

    std::shared_ptr<Step> Register(const std::string& name)
    {
        auto step = std::make_shared<Step>(name, journal);
        isTaken = worker.RegisterTask(step);
        return step;
    }

    TestWorld world;
    TestFolders folders;
    std::string journal;
    bool isTaken = false;
    Worker::Worker<Step> worker;
};

} // namespace

TEST_F(WorkerTest, RunsOneTaskAtATime)
{
    world.ExpectProblem("A task has failed");
    const auto slow = Register("slow");
    EXPECT_EQ(worker.CurrentTask(), slow.get());
    Register("slow"); // Already running, and nothing behind it.
    EXPECT_FALSE(isTaken);
    EXPECT_TRUE(world.log.empty());
    const auto waiting = Register("A");
    EXPECT_FALSE(worker.RegisterTask(waiting));
    EXPECT_TRUE(world.HasLogged("Task already registered!"));
    Register("!");
    Register("7");
    Register("?");
    Register("B");
    Register("C");
    worker.RemoveTask([](const Step& step) { return step.name == "B"; });
    world.RunFrames(3);
    EXPECT_EQ(journal, "slow ");
    slow->Success();
    world.RunFrames(1);
    EXPECT_EQ(journal, "slow A ! 7 (?) C ");
    EXPECT_EQ(worker.CurrentTask(), nullptr);
}

TEST_F(WorkerTest, GoesOnWithTheNextStageHost)
{
    Register("slow");
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(2);
    Register("slow");
    EXPECT_TRUE(isTaken);
    EXPECT_EQ(journal, "slow slow ");
}

TEST_F(WorkerTest, DropsWhatComesToNothing)
{
    struct Case {
        std::vector<std::string> names;
        std::string journal;
    };
    for (const auto& [names, expected] :
        {Case{{"+x", "-x"}, "(+x) (-x) "}, {{"+x", "+y", "-y", "-x", "E"}, "(+y) (-y) (+x) (-x) E "},
            {{"A", "B", "A"}, "(A) (B) A "}, {{"A", "B", "C"}, "A B C "}}) {
        worker.Lock();
        worker.Lock();
        for (const std::string& name : names)
            Register(name);
        worker.Unlock();
        world.RunFrames(2);
        EXPECT_EQ(journal, "");
        worker.Unlock();
        EXPECT_EQ(std::exchange(journal, {}), expected);
    }
}

TEST_F(WorkerTest, ADroppedTaskMayLockIt)
{
    worker.Lock();
    Register("+x")->onAbort = [this] { worker.Lock(); };
    Register("-x");
    Register("A");
    worker.Unlock();
    world.RunFrames(2);
    EXPECT_EQ(journal, "(+x) (-x) ");
    worker.Unlock();
    world.RunFrames(1);
    EXPECT_EQ(journal, "(+x) (-x) A ");
}
