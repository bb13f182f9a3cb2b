/*
 * Draws the tester's console on a simulated screen and compares it with two stored pictures, one
 * of widgets and log lines and one with the choices of a drop-down field open. The test adds a
 * page of its own to the service, hides the rest and fills the log with sentences in ten
 * languages, which cover accents, Cyrillic, Arabic and Chinese.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Render/Screenshot.h"
#include "GameWorld.h"
#include "StoredPicture.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using namespace Halvern::TesterGUI;
using Engine::Input;

namespace {

// The callbacks are empty, as the widgets are only looked at. Adding, removing or reordering one
// changes both pictures and may move the field that the test clicks.
struct Gallery : ITesterGUIFoldout {
    std::string Name() const override { return "Every widget"; }
    void FillContent(IElementFactory& factory) override
    {
        factory.AddLabel("A label with <b>bold</b> and <color=#F4C04A>gold</color> words");
        factory.AddToggle("Toggle", true, {});
        factory.AddSlider("Slider", 0, 100, 37.5f);
        factory.AddTextField("Text field", "Mühle");
        factory.AddDropdownField("Drop-down field", {}, {"clear", "cloudy"});
        IElementFactory& row = factory.AddRow("Row");
        row.AddBoolStatus("Ready", true);
        row.AddBoolStatus("Showing", false);
        IProgressBar& bar = factory.AddProgressBar("Progress");
        bar.SetPercent(60);
        factory.AddCopiableValue("Value", "c0ffee");
        ILogFoldout& log = factory.AddLogFoldout("Events");
        log.Foldout().SetValue(true);
        // Times would differ from run to run, and the picture with them.
        log.SetLogTimes(false);
        log.LogIncoming("ready");
        factory.AddConfirmation("Delete everything", {}).SetValue(true);
    }
};

} // namespace

TEST(ConsolePicture, WidgetsAndTenLanguagesLookAsStoredOnAPhone)
{
    const Engine::Application application{{.isHeadless = true, .drawsHeadless = true}};
    GameWorld world("Samples/Windows");
    // Registered before the services start, so that the type is known when they come up.
    Engine::Types::Registry().Add<Gallery>("Tests.Gallery").Base<ITesterGUIFoldout>();
    // The safe area begins 48 pixels from the left, as on a phone with a notch.
    Engine::Display::SimulateScreen(Engine::ScreenInfo{1200, 1080, {48, 0, 1152, 1080}});
    world.StartServices();
    auto& service = *Core::GetService<TesterGUIService>();
    service.Show();
    world.Run(0.1s);

    // Other modules' pages come and go.
    Element& document = *TesterGUIDocumentHandler::Instance().Doc();
    // Pages are told apart by their title, so this text must match what Gallery::Name returns. The
    // cast throws if the page is no foldout.
    for (const auto& page : document.Find(UIObjectNames::ToolbarPanelName)->Children()) {
        page->isVisible = page->text == "Every widget";
        if (page->isVisible)
            dynamic_cast<Foldout&>(*page).SetValue(true);
    }
    document.Find(UIObjectNames::StatusBar)->isVisible = false;
    // Drops what was logged during the start, which would otherwise stand above the ten sentences.
    service.Console().Clear();
    for (const char* text : {"English: the windmill turns.", "Deutsch: Die Mühle dreht sich, größer als gestern.",
             "Français : Le moulin tourne, là-bas, à côté.", "Español: ¿Dónde está el molino? ¡Aquí!",
             "Português: O moinho não está aqui, coração.", "Polski: Młyn się kręci, źdźbło, żółć.",
             "Türkçe: Değirmen dönüyor, İstanbul ışığı.", "Русский: Мельница вертится.",
             "العربية: الطاحونة تدور، كل شيء على ما يرام.", "简体中文：风车在转动，一切正常。"})
        Engine::PlainLog::Info(text);
    world.Run(2s);
    const auto expect = [](const std::string& name) {
        const auto picture = Engine::TakePicture();
        // Leaves only the lambda, so after a failed picture the test still goes on to the click
        // and to the reset of the screen at its end.
        ASSERT_TRUE(picture);
        ExpectAsStored(*picture, name);
    };
    expect("TesterGUI/Console");

    // A fixed point in pixels: it holds only for this screen size and this order of widgets.
    Input::MoveMouse({200, 680}); // The drop-down field.
    Input::Press(Engine::MouseButton::Left);
    // The press must last a frame before the release, or the two would fall together.
    world.RunFrames(1);
    Input::Release(Engine::MouseButton::Left);
    world.RunFrames(2);
    expect("TesterGUI/Choices");
    Engine::Display::SimulateScreen({});
}
