/*
 * Starts the tester console in a test world and lets tests look through its document and operate
 * it. The constructor writes the configuration and starts the core; a test then calls Open before
 * it searches, since Document throws while there is no document. Find returns null for what is
 * missing, whereas Get, and with it OpenPage and Press, throws. Press calls the button directly,
 * but ClickOn goes through the mouse input and so also checks that the element can be reached.
 */
#pragma once

#include "Core/Application/Application.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"
#include "TesterGUI/Describe.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <functional>
#include <stdexcept>
#include <string>

// Runs the console's services alone, with these members of their configuration. Without a window: the panel lays the
// document out as on a screen, and takes clicks where its elements stand.
class ConsoleWorld : public TestWorld {
public:
    explicit ConsoleWorld(const std::string& configuration = "{}")
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeTesterGUI(Engine::Types::Registry());
        // Replaces the values that TestFolders has set: the persistent and cache folders stay, the
        // two content paths are left empty.
        Halvern::Vantor::Application::SetValues({{}, folders.persistent, folders.cache, {}, true});
        TestFolders::Write(folders.persistent / "Readme.txt", "The player's files.");
        // The argument is put in as raw JSON and has to be a complete value. The default gives
        // {"logger":{},"TesterGUIConfigNode":{}}. The file is written before Core::Initialize, so
        // that the starting services can find it.
        TestFolders::Write(
            folders.content / "Core/config.json", R"({"logger":{},"TesterGUIConfigNode":)" + configuration + "}");
        Core::Initialize();
        RunFrames(5);
    }
    // The member folders is destroyed before the base class, so the world has to end here, while
    // its files still exist.
    ~ConsoleWorld() { End(); }

    Halvern::TesterGUI::TesterGUIService& Service()
    {
        return *Core::GetService<Halvern::TesterGUI::TesterGUIService>();
    }
    void Open()
    {
        Service().Show();
        RunFrames(3);
    }

    Halvern::TesterGUI::Element& Document()
    {
        Halvern::TesterGUI::Element* document = Halvern::TesterGUI::TesterGUIDocumentHandler::Instance().Doc();
        if (!document)
            throw std::runtime_error("The console is closed.");
        return *document;
    }
    // The first element of this text and kind, folded away or not.
    template<class T = Halvern::TesterGUI::Element>
    T* Find(const std::string& text)
    {
        return FindBelow<T>(Document(), text);
    }
    template<class T = Halvern::TesterGUI::Element>
    T& Get(const std::string& text)
    {
        T* found = Find<T>(text);
        if (!found)
            throw std::runtime_error("The console shows no \"" + text + "\".");
        return *found;
    }
    Halvern::TesterGUI::Foldout& OpenPage(const std::string& name)
    {
        auto& foldout = Get<Halvern::TesterGUI::Foldout>(name);
        foldout.SetValue(true);
        return foldout;
    }
    void Press(const std::string& button) { Get<Halvern::TesterGUI::Button>(button).Click(); }

    // With the mouse, as a tester does.
    void ClickOn(const Halvern::TesterGUI::Element& element, int choice = -1)
    {
        // Lets a frame pass first, so that changes such as a page just opened can enter the layout
        // before the point is taken.
        RunFrames(1);
        const auto point =
            Halvern::TesterGUI::TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(element, choice);
        if (!point)
            throw std::runtime_error("\"" + element.text + "\" is not to be seen.");
        Engine::Input::MoveMouse(*point);
        Engine::Input::Press(Engine::MouseButton::Left);
        // Press and release fall into different frames, so the panel can see the button held down
        // before it is let go.
        RunFrames(1);
        Engine::Input::Release(Engine::MouseButton::Left);
        RunFrames(2);
    }

    // Made after the base class, so its content folders replace those that TestWorld has set.
    TestFolders folders;

private:
    template<class T>
    static T* FindBelow(Halvern::TesterGUI::Element& element, const std::string& text)
    {
        // Looks at the element itself before its children, in document order. Text and kind must
        // both fit: a label with the text of a wanted button is passed over, and the search goes
        // on below it.
        if (auto* fitting = dynamic_cast<T*>(&element); fitting && element.text == text)
            return fitting;
        for (const auto& child : element.Children()) {
            if (T* found = FindBelow<T>(*child, text))
                return found;
        }
        return nullptr;
    }
};
