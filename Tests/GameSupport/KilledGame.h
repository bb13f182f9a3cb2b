#pragma once

#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include <unistd.h>

// One game that is killed again and again: each start finds only what was stored by then.
template<class GameWorld>
class KilledGame {
public:
    KilledGame() = default;
    KilledGame(const KilledGame&) = delete;
    KilledGame& operator=(const KilledGame&) = delete;
    ~KilledGame() { std::filesystem::remove_all(folder); }

    void Play(const std::function<void(GameWorld&)>& play)
    {
        auto world = std::make_unique<GameWorld>();
        Engine::Preferences::Open(store);
        Engine::Preferences::SetInt("IsFirstShow", 1); // A character is chosen.
        world->Start();
        play(*world);
        Engine::Preferences::Flush();
        std::filesystem::copy_file(store, kept);
        Engine::World::Current().Quit(); // Whatever it still stores is lost.
        world.reset();
        std::filesystem::rename(kept, store);
    }

private:
    // Preferences lock theirs.
    const std::string folder = testing::TempDir() + "KilledGame" + std::to_string(getpid());
    const std::string store = folder + "/Preferences.db";
    const std::string kept = store + ".kept";
};
