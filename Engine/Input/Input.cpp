/*
 * Collects what the devices do and shows it as one steady state for each frame. SDL's events reach
 * Devices::Hear, which passes them on mostly through the same public functions that a program can
 * call to feed input itself. These only queue changes. The first access in a new frame clears what
 * lasted one frame and applies the queue, so all who ask within a frame get the same answers. Most
 * questions go through Seen, which shows untouched devices while input is withheld.
 */
#include "Engine/Input/Input.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Text.h"
#include "Engine/Display/Display.h"
#include "Engine/Objects/World.h"

#include <SDL.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <array>
#include <functional>
#include <optional>
#include <utility>

namespace Engine {
namespace {

// Keys or buttons.
template<class Name, std::size_t Count>
struct Switches {
    struct State {
        bool isHeld = false;
        bool wasPressed = false;
        bool wasReleased = false;
    };
    std::array<State, Count> states;

    const State& operator[](Name name) const { return states[static_cast<std::size_t>(name)]; }
    // Only a real change counts, so the key-downs that a held key repeats are no new presses. A
    // press and a release within one frame leave isHeld false but both wasPressed and wasReleased
    // true, so a quick tap is not lost.
    void Set(Name name, bool isHeld)
    {
        State& state = states[static_cast<std::size_t>(name)];
        if (state.isHeld == isHeld)
            return;
        state.isHeld = isHeld;
        (isHeld ? state.wasPressed : state.wasReleased) = true;
    }
    void BeginFrame()
    {
        for (State& state : states)
            state.wasPressed = state.wasReleased = false;
    }
    // Goes through Set, so only what was held reports a release.
    void ReleaseAll()
    {
        for (std::size_t i = 0; i < Count; i++)
            Set(static_cast<Name>(i), false);
    }
};

struct TouchChange {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    // None leaves the touch where it is.
    std::optional<Vector2> position;
};

// Goes by the key's place on the keyboard, not by the letter that the layout puts there. Key::None
// for keys that the engine does not know.
Key KeyAt(SDL_Scancode place)
{
    const auto within = [place](SDL_Scancode first, SDL_Scancode last) { return place >= first && place <= last; };
    // Needs the keys of a range to follow each other in Key as they do in SDL: D lies 3 after A in
    // both.
    const auto after = [place](Key key, SDL_Scancode first) {
        return static_cast<Key>(static_cast<int>(key) + place - first);
    };
    if (within(SDL_SCANCODE_A, SDL_SCANCODE_Z))
        return after(Key::A, SDL_SCANCODE_A);
    if (within(SDL_SCANCODE_1, SDL_SCANCODE_9))
        return after(Key::Digit1, SDL_SCANCODE_1);
    if (within(SDL_SCANCODE_F1, SDL_SCANCODE_F12))
        return after(Key::F1, SDL_SCANCODE_F1);
    // SDL has 0 behind 9, so it cannot join the range that starts at 1. Both Enter keys count as
    // Return.
    static constexpr std::pair<SDL_Scancode, Key> others[] = {{SDL_SCANCODE_0, Key::Digit0}, {SDL_SCANCODE_UP, Key::Up},
        {SDL_SCANCODE_DOWN, Key::Down}, {SDL_SCANCODE_LEFT, Key::Left}, {SDL_SCANCODE_RIGHT, Key::Right},
        {SDL_SCANCODE_SPACE, Key::Space}, {SDL_SCANCODE_RETURN, Key::Return}, {SDL_SCANCODE_KP_ENTER, Key::Return},
        {SDL_SCANCODE_ESCAPE, Key::Escape}, {SDL_SCANCODE_TAB, Key::Tab}, {SDL_SCANCODE_BACKSPACE, Key::Backspace},
        {SDL_SCANCODE_DELETE, Key::Delete}, {SDL_SCANCODE_HOME, Key::Home}, {SDL_SCANCODE_END, Key::End},
        {SDL_SCANCODE_PAGEUP, Key::PageUp}, {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
        {SDL_SCANCODE_LSHIFT, Key::LeftShift}, {SDL_SCANCODE_RSHIFT, Key::RightShift},
        {SDL_SCANCODE_LCTRL, Key::LeftControl}, {SDL_SCANCODE_RCTRL, Key::RightControl},
        {SDL_SCANCODE_LALT, Key::LeftAlt}, {SDL_SCANCODE_RALT, Key::RightAlt}, {SDL_SCANCODE_MINUS, Key::Minus},
        {SDL_SCANCODE_EQUALS, Key::Equals}, {SDL_SCANCODE_COMMA, Key::Comma}, {SDL_SCANCODE_PERIOD, Key::Period},
        {SDL_SCANCODE_SLASH, Key::Slash}, {SDL_SCANCODE_GRAVE, Key::Backquote}};
    const auto* found =
        std::find_if(std::begin(others), std::end(others), [place](const auto& other) { return other.first == place; });
    return found == std::end(others) ? Key::None : found->second;
}

std::optional<MouseButton> ButtonOf(Uint8 number)
{
    switch (number) {
    case SDL_BUTTON_LEFT:
        return MouseButton::Left;
    case SDL_BUTTON_RIGHT:
        return MouseButton::Right;
    case SDL_BUTTON_MIDDLE:
        return MouseButton::Middle;
    default:
        return std::nullopt;
    }
}

// Pixels of the screen for each one of the window.
Vector2 ScreenScale(Uint32 windowId)
{
    // Stay 0 when the window is unknown; the lower bound of 1 then prevents a division by zero. A
    // window 960 wide showing a screen 1920 wide gives 2.
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
    const ScreenInfo& screen = Display::Screen();
    return {static_cast<float>(screen.width) / static_cast<float>(std::max(width, 1)),
        static_cast<float>(screen.height) / static_cast<float>(std::max(height, 1))};
}

// Apart from Devices, so that Seen can hand out an empty set in its place.
struct Readings {
    Switches<Key, static_cast<std::size_t>(Key::Count)> keys;
    Switches<MouseButton, 3> buttons;
    Vector2 mouseMovement;
    Vector2 wheel;
    std::vector<Touch> touches;
    std::string typedText;
};

struct Devices : Readings {
    // Reading begins the frame and ends the withholding. When the focus goes, everything is let
    // go, since the releases may happen where this window does not hear them.
    Devices()
    {
        World::Current().Reading.Subscribe(subscriptions, [this] {
            BeginFrame();
            areWithheld = false;
        });
        World::Current().Focused.Subscribe(subscriptions, [](bool hasFocus) {
            if (!hasFocus)
                Input::ReleaseAll();
        });
        subscriptions.Add(Display::SystemEvents().Subscribe(
            [this](const void* event) { Hear(*static_cast<const SDL_Event*>(event)); }));
    }
    ~Devices()
    {
        // The mode is SDL's own and would outlast this object.
        if (isMouseCaptured)
            SDL_SetRelativeMouseMode(SDL_FALSE);
    }

    // The state of this frame, whoever asks first.
    static Devices& Now()
    {
        auto& devices = World::Current().Room<Devices>();
        devices.BeginFrame();
        return devices;
    }

    static const Readings& Seen()
    {
        static const Readings untouched;
        // Begins the frame even while input is withheld, so no queued changes pile up.
        const Devices& devices = Now();
        return devices.areWithheld ? untouched : devices;
    }

    // What comes after this frame has begun counts from the next one on.
    static void Queue(std::function<void(Devices&)> change) { Now().changes.push_back(std::move(change)); }

    void BeginFrame()
    {
        // Stores the current frame's number and compares it with the former one, so only the first
        // call in a frame gets past this line.
        if (std::exchange(frame, Clock::FrameCount()) == Clock::FrameCount())
            return;
        keys.BeginFrame();
        buttons.BeginFrame();
        mouseMovement = wheel = {};
        typedText.clear();
        // Uses up the wish of the frame before. Text input therefore stays on only while somebody
        // calls TypedText in each frame.
        ListenForText(std::exchange(isTextWanted, false));
        // Runs after the clearing above, since the changes fill in what is new in this frame. The
        // queue is emptied as it is taken.
        for (const auto& change : std::exchange(changes, {}))
            change(*this);
        BeginTouchFrame();
    }

    // For whoever listens, the system's input method takes the letters, and opens lists of words over the game.
    static void ListenForText(bool isWanted)
    {
        if (Display::NativeWindow() && isWanted != SDL_IsTextInputActive())
            isWanted ? SDL_StartTextInput() : SDL_StopTextInput();
    }

    // Finished touches stay visible for one frame and are removed here. The others rest until a
    // change says otherwise.
    void BeginTouchFrame()
    {
        std::erase_if(touches, [](const Touch& touch) { return IsOver(touch.phase); });
        for (Touch& touch : touches) {
            touch.phase = TouchPhase::Resting;
            touch.movement = {};
        }
        std::vector<TouchChange> waiting;
        for (const TouchChange& change : touchChanges) {
            const auto isSame = [&](const auto& other) { return other.id == change.id; };
            const auto touch = std::find_if(touches.begin(), touches.end(), isSame);
            // One beginning or end a frame, so that a short tap is seen.
            const bool hasTurned =
                touch != touches.end() && (touch->phase == TouchPhase::Began || IsOver(touch->phase));
            // Once a change of a touch waits, its later ones wait too, which keeps their order.
            // Began, Moved, Ended and a new Began with the same id, all at once, spread over three
            // frames: Began with its movement, then Ended, then the new Began. Changes other than
            // Began for an unknown touch are dropped.
            if (std::any_of(waiting.begin(), waiting.end(), isSame) || (hasTurned && change.phase != TouchPhase::Moved))
                waiting.push_back(change);
            else if (touch != touches.end())
                Change(*touch, change);
            else if (change.phase == TouchPhase::Began)
                touches.push_back({change.id, change.phase, change.position.value_or(Vector2())});
        }
        touchChanges = std::move(waiting);
    }

    static bool IsOver(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }

    // Several moves in one frame add up, while the position is the last one. A touch that began in
    // this frame keeps that phase although it moves.
    static void Change(Touch& touch, const TouchChange& change)
    {
        if (change.position) {
            touch.movement += *change.position - touch.position;
            touch.position = *change.position;
        }
        if (touch.phase != TouchPhase::Began)
            touch.phase = change.phase;
    }

    void Hear(const SDL_Event& event);
    void HearFinger(const SDL_TouchFingerEvent& event);

    // Not among the Readings, so it stays known while input is withheld.
    Vector2 mousePosition;
    bool areWithheld = false;
    bool isTextWanted = false; // Somebody has asked for it in this frame.
    std::string copiedText;
    bool isMouseCaptured = false;
    SDL_Point capturedAt{}; // In the window; the mouse reappears there.

    // Starts at the current frame, so what is queued during it waits for the next one.
    int frame = Clock::FrameCount();
    std::vector<std::function<void(Devices&)>> changes;
    std::vector<TouchChange> touchChanges;
    // Emptied places are used again, which keeps the ids small.
    std::vector<std::optional<SDL_FingerID>> fingers; // By the id of their touch.
    // Declared last and so destroyed first, while the members that its handlers use still exist.
    Subscriptions subscriptions;
};

void Devices::Hear(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        if (const Key key = KeyAt(event.key.keysym.scancode); key != Key::None)
            event.type == SDL_KEYDOWN ? Input::Press(key) : Input::Release(key);
        break;
    case SDL_MOUSEBUTTONDOWN:
        if (const auto button = ButtonOf(event.button.button))
            Input::Press(*button);
        break;
    case SDL_MOUSEBUTTONUP:
        if (const auto button = ButtonOf(event.button.button))
            Input::Release(*button);
        break;
    case SDL_MOUSEMOTION: {
        const Vector2 scale = ScreenScale(event.motion.windowID);
        // SDL counts y downwards, the engine upwards. In a window 540 high for a screen of 1080, y
        // = 100 becomes 1080 - 200 = 880.
        const Vector2 movement = Vector2(event.motion.xrel, -event.motion.yrel) * scale;
        const Vector2 position(event.motion.x * scale.x, Display::Screen().height - event.motion.y * scale.y);
        // The scale is that of the event's moment, but whether the mouse is captured is asked when
        // the change is applied.
        Queue([movement, position](Devices& devices) {
            devices.mouseMovement += movement;
            if (!devices.isMouseCaptured)
                devices.mousePosition = position;
        });
        break;
    }
    case SDL_MOUSEWHEEL:
        Input::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
        break;
    case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        HearFinger(event.tfinger);
        break;
    }
}

void Devices::HearFinger(const SDL_TouchFingerEvent& event)
{
    // A known finger keeps its place; a new one takes the first free place or adds one. If fingers
    // 0 and 1 are down and the first lifts, the next to come gets 0 again.
    auto place = std::find(fingers.begin(), fingers.end(), event.fingerId);
    if (place == fingers.end()) {
        place = std::find(fingers.begin(), fingers.end(), std::nullopt);
        if (place == fingers.end())
            place = fingers.insert(place, std::nullopt);
        *place = event.fingerId;
    }
    const int id = static_cast<int>(place - fingers.begin());
    const ScreenInfo& screen = Display::Screen();
    // SDL gives shares of the window from the top: y = 0.25 on a screen 1080 high is 810 from
    // below.
    const Vector2 position(event.x * screen.width, (1 - event.y) * screen.height);
    // The id has been taken from the place already, so it can be freed for the next finger.
    if (event.type == SDL_FINGERUP)
        place->reset();
    Input::SetTouch(id,
        event.type == SDL_FINGERDOWN     ? TouchPhase::Began
            : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                         : TouchPhase::Moved,
        position);
}

bool HasWindow()
{
    return Display::NativeWindow() != nullptr;
}

} // namespace

// Creates the devices, and from then on the system's events are heard.
void Input::Open()
{
    Devices::Now();
}

bool Input::IsHeld(Key key)
{
    return Devices::Seen().keys[key].isHeld;
}

bool Input::WasPressed(Key key)
{
    return Devices::Seen().keys[key].wasPressed;
}

bool Input::WasReleased(Key key)
{
    return Devices::Seen().keys[key].wasReleased;
}

bool Input::IsHeld(MouseButton button)
{
    return Devices::Seen().buttons[button].isHeld;
}

bool Input::WasPressed(MouseButton button)
{
    return Devices::Seen().buttons[button].wasPressed;
}

bool Input::WasReleased(MouseButton button)
{
    return Devices::Seen().buttons[button].wasReleased;
}

Vector2 Input::MousePosition()
{
    return Devices::Now().mousePosition;
}

Vector2 Input::MouseMovement()
{
    return Devices::Seen().mouseMovement;
}

Vector2 Input::Wheel()
{
    return Devices::Seen().wheel;
}

const std::vector<Touch>& Input::Touches()
{
    return Devices::Seen().touches;
}

// For keys from A to Z: what the current layout types there, as a capital. On a French keyboard
// the place of Q gives A.
std::string Input::LetterOn(Key key)
{
    const int place = static_cast<int>(key) - static_cast<int>(Key::A);
    const SDL_Keycode typed = SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + place));
    // Letters from here on, such as Cyrillic ones at 0x430, and keys without a character fall back
    // to the Latin letter of the place.
    constexpr SDL_Keycode endOfLatin = 0x250;
    std::string letter;
    AppendUtf8(letter, u_toupper(typed > ' ' && typed < endOfLatin ? typed : 'A' + place));
    return letter;
}

const std::string& Input::TypedText()
{
    // Noted even while input is withheld, so that text input is not switched off in the meantime.
    // The first call only turns it on from the next frame.
    Devices::Now().isTextWanted = true;
    return Devices::Seen().typedText;
}

std::string Input::Clipboard()
{
    if (!HasWindow())
        return Devices::Now().copiedText;
    // SDL allocates this text, and it must go back through SDL_free.
    char* text = SDL_GetClipboardText();
    const std::string copied = text;
    SDL_free(text);
    return copied;
}

void Input::SetClipboard(const std::string& text)
{
    Devices::Now().copiedText = text;
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
}

void Input::CaptureMouse(bool captured)
{
    Devices& devices = Devices::Now();
    // The wish is stored even without a window, so IsMouseCaptured still answers rightly. Asking
    // for the same again does nothing, which protects the remembered place.
    if (std::exchange(devices.isMouseCaptured, captured) == captured || !HasWindow())
        return;
    // Read before relative mode hides the mouse; it is put back there after the mode has ended.
    if (captured)
        SDL_GetMouseState(&devices.capturedAt.x, &devices.capturedAt.y);
    SDL_SetRelativeMouseMode(captured ? SDL_TRUE : SDL_FALSE);
    if (!captured)
        SDL_WarpMouseInWindow(nullptr, devices.capturedAt.x, devices.capturedAt.y);
}

bool Input::IsMouseCaptured()
{
    return Devices::Now().isMouseCaptured;
}

void Input::Withhold()
{
    // Holds until the world's next Reading.
    Devices::Now().areWithheld = true;
}

void Input::Press(Key key)
{
    Devices::Queue([key](Devices& devices) { devices.keys.Set(key, true); });
}

void Input::Release(Key key)
{
    Devices::Queue([key](Devices& devices) { devices.keys.Set(key, false); });
}

void Input::Press(MouseButton button)
{
    Devices::Queue([button](Devices& devices) { devices.buttons.Set(button, true); });
}

void Input::Release(MouseButton button)
{
    Devices::Queue([button](Devices& devices) { devices.buttons.Set(button, false); });
}

void Input::MoveMouse(Vector2 position)
{
    Devices::Queue([position](Devices& devices) {
        // Must come before the new position is stored, or the difference would be 0. From x = 100
        // to 130 it adds 30.
        devices.mouseMovement += position - devices.mousePosition;
        devices.mousePosition = position;
    });
}

void Input::MoveMouseBy(Vector2 movement)
{
    Devices::Queue([movement](Devices& devices) {
        devices.mouseMovement += movement;
        // A captured mouse still reports movement but stays in its place.
        if (!devices.isMouseCaptured)
            devices.mousePosition += movement;
    });
}

void Input::TurnWheel(Vector2 steps)
{
    Devices::Queue([steps](Devices& devices) { devices.wheel += steps; });
}

void Input::Type(std::string_view text)
{
    // Copied, because the change runs in a later frame, when the caller's text may be gone.
    Devices::Queue([text = std::string(text)](Devices& devices) { devices.typedText += text; });
}

void Input::SetTouch(int id, TouchPhase phase, Vector2 position)
{
    // Has a list of its own, since a touch's changes may have to wait over several frames.
    Devices::Now().touchChanges.push_back({id, phase, position});
}

void Input::ReleaseAll()
{
    // Queued behind earlier presses, so keys that were about to go down are released as well.
    Devices::Queue([](Devices& devices) {
        devices.keys.ReleaseAll();
        devices.buttons.ReleaseAll();
    });
    Devices& devices = Devices::Now();
    // A touch that was still waiting to begin never appears. Those already seen are cancelled
    // where they are; for one that has just ended, the cancelling finds no touch in the next frame
    // and is dropped.
    devices.touchChanges.clear();
    for (const Touch& touch : devices.touches)
        devices.touchChanges.push_back({touch.id, TouchPhase::Cancelled, std::nullopt});
}

} // namespace Engine
