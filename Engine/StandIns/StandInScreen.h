#pragma once

#include "Engine/Base/Hold.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Label;
class LayoutRect;
class Picture;

enum class StandInPlace {
    Whole, // Covers the game, which gets no input meanwhile.
    Top,   // A strip; the game goes on beside it.
    Bottom,
};

// Whether the player may leave a whole screen without pressing one of its buttons: by Escape or the cross.
enum class StandInClosing { Always, AfterCountdown, Never };

struct StandInSwitch {
    std::string text;
    bool isOn = false;
};

// What a plug-in wants to show; everything may be left out.
struct StandInRequest {
    std::string title;
    std::string text;
    std::string file;                    // A picture or a video, by its path in the file system.
    std::vector<std::string> buttons;    // Enter presses the first.
    std::vector<StandInSwitch> switches; // Only on a whole screen.
    StandInPlace place = StandInPlace::Whole;
    StandInClosing closing = StandInClosing::Always;
    double countdown = 0;    // Seconds of real time.
    bool pausesGame = false; // Game time stands still until the screen closes.
};

struct StandInAnswer {
    static constexpr int Closed = -1;
    int button = Closed;            // Its index.
    bool hasCountdownEnded = false; // Also without one.
    std::vector<StandInSwitch> switches;
};

// Plug-ins of a phone put native screens over the game: a question, an advertisement, a web page. This one stands in
// for all of them. It lies above every canvas, runs in real time, answers clicks, touches, Enter and Escape even while
// the game's own interface is switched off, and goes with the world.
//
//     StandInScreen::Show({.title = "Rate the game?", .buttons = {"Yes", "Later"}}, [](const StandInAnswer& answer) {
//     ... });
class StandInScreen final : public Component {
public:
    // A whole screen is gone when it answers. A strip stays, and answers again, until it is closed.
    static StandInScreen& Show(StandInRequest request, std::function<void(const StandInAnswer&)> answered = {});
    // Without an answer.
    void Close();

    // The whole screen on top, which has the keys; none when there is none.
    static StandInScreen* Current();
    const StandInRequest& Request() const { return request; }
    // As if the player had pressed the button, or closed the screen.
    void Answer(int button);
    bool MayBeClosed() const;

    // Its parts, set in the templates.
    Ref<LayoutRect> safeArea;
    Ref<LayoutRect> panel;
    Ref<Picture> picture;
    Ref<Label> title;
    Ref<Label> text;
    Ref<SceneObject> switches;    // Holds one row, which is copied.
    Ref<SceneObject> buttons;     // Likewise.
    Ref<SceneObject> closingMark; // The countdown, then a cross.

    void OnUpdate() override;
    void OnDisabled() override { time.LetGo(); }

private:
    friend class StandInRoom;

    void Fill();
    void ShowPicture();
    void FitScreen();
    void UpdateCountdown();
    bool HasCountdownEnded() const;
    // The button, switch or cross that this object is part of.
    SceneObject* ControlAt(SceneObject* object) const;
    void Press(const SceneObject& control);

    StandInRequest request;
    std::function<void(const StandInAnswer&)> answered;
    double countdownEnd = 0; // Real time.
    Hold time;
    std::unique_ptr<Texture> shownPicture;
};

} // namespace Engine
