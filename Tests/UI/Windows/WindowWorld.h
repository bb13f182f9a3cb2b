#pragma once

#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"
#include "UI/Describe.h"
#include "UI/Windows/Window.h"

#include <gtest/gtest.h>

// A world whose services run, with these settings for the windows.
struct WindowWorld : TestWorld {
    explicit WindowWorld(const std::string& settings = "{}")
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeUI(Engine::Types::Registry());
        TestFolders::Write(folders.content / "Core/config.json", R"({"UI":)" + settings + "}");
        Core::Initialize();
        RunFrames(1);
        EXPECT_TRUE(Core::IsInitialized());
    }

    // A registered window that fills the safe area.
    template<class T>
    T& Add(const std::string& key, const std::function<void(T&)>& prepare = {})
    {
        Engine::SceneObject& object = Spawn("UI/Window");
        object.SetName(key);
        T& window = object.AddComponent<T>();
        window.key = key;
        if (prepare)
            prepare(window);
        Core::UI()->RegisterWindow(&window);
        return window;
    }
    // Long enough for several transitions after each other.
    void Settle() { RunFrames(100); }
    // Writes into the journal when it is called.
    std::function<void()> Note(const std::string& entry)
    {
        return [this, entry] { journal += (journal.empty() ? "" : " ") + entry; };
    }

    TestFolders folders;
    std::string journal;
};
