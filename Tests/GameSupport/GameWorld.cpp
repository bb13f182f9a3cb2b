/*
 * Sets up the program's surroundings for a test: types, folders, a pretended network and, on
 * request, the services. The overrides hold for the whole process, so the destructor lifts them
 * again.
 */
#include "GameWorld.h"

#include "App/Modules.h"
#include "Core/Application/Application.h"
#include "Core/Services/Core.h"
#include "Engine/Application/Application.h"

#include <stdexcept>

GameWorld::GameWorld()
{
    DescribeModules(Engine::Types::Registry());
    const std::filesystem::path content = CONTENT_FOLDER;
    // The persistent and cache folders are the test's own, the content is shared.
    Halvern::Vantor::Application::SetValues(
        {content, folders.persistent, folders.cache, content / "StreamingAssets", true});
    Engine::Application::OverrideReachability(Engine::Reachability::LocalNetwork);
    // Claims success for every address without opening one.
    Engine::Application::OverrideOpenAddress([](const std::string&) { return true; });
}

GameWorld::GameWorld(std::string_view scene)
    : GameWorld()
{
    Scenes::Load(scene);
}

GameWorld::~GameWorld()
{
    // The world ends first, while the overrides still hold.
    End();
    Engine::Application::OverrideReachability({});
    Engine::Application::OverrideOpenAddress({});
}

void GameWorld::StartServices()
{
    constexpr double patience = 60;
    Core::Initialize();
    // Real time, because the clock of the game need not keep pace with it.
    for (const double end = Clock::RealTime() + patience; Core::IsInitializing() && Clock::RealTime() < end;)
        RunFrames(1);
    if (!Core::IsInitialized())
        throw std::runtime_error("The services have not started.");
}

void GameWorld::Launch(std::string_view scene)
{
    Scenes::Load(scene);
    StartServices();
}
