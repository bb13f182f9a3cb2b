/*
 * Shows the screens and strips that stand in for native ones, and turns clicks, touches and keys
 * into answers. Show clones a template, fills it from the request and enters it in the list that
 * StandInRoom keeps for the world. At each reading of input the room finds the control under a
 * press and hands it to the screen that owns it, whose Press either flips a switch or goes on to
 * Answer. Answer decides whether the press counts, closes a whole screen and calls back last.
 * Layout and countdown are renewed at every update, by real time.
 */
#include "Engine/StandIns/StandInScreen.h"

#include "Engine/Base/Clock.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Engine/Video/VideoPlayer.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <map>
#include <ranges>

namespace Engine {

namespace {

constexpr float Gap = 24; // Between the picture and what lies below it.
const Color PressedTint{0.75f, 0.75f, 0.75f, 1};

void SetTint(SceneObject* control, const Color& tint)
{
    if (auto* graphic = control ? control->GetComponent<Graphic>() : nullptr)
        graphic->tint = tint;
}

void SetText(SceneObject& row, const std::string& text)
{
    row.GetComponentInChildren<Label>(true)->text = text;
}

} // namespace

// All open screens, and the devices for them: the pointer of the canvas may be switched off while one shows.
class StandInRoom {
public:
    StandInRoom()
    {
        Pointer::Open(); // Hears of the devices first, and then no more.
        reading = World::Current().Reading.Subscribe([this] { Read(); });
    }
    static StandInRoom& Current() { return World::Current().Room<StandInRoom>(); }

    StandInScreen* Topmost() const
    {
        // The list may still hold screens that are destroyed or switched off since the last
        // reading, so each is tested. Strips are passed over: they neither get the keys nor keep
        // input from the game.
        for (const Ref<StandInScreen>& screen : screens | std::views::reverse) {
            if (screen && screen->IsActiveAndEnabled() && screen->request.place == StandInPlace::Whole)
                return screen.Get();
        }
        return nullptr;
    }

    std::vector<Ref<StandInScreen>> screens; // The latest is on top.

private:
    // Shares the map with the ids of touches, so no touch may have this id.
    static constexpr int Mouse = -1;

    void Read()
    {
        std::erase_if(screens, [](const Ref<StandInScreen>& screen) { return !screen; });
        if (screens.empty())
            return;
        // Noted before any press is handled: the click or key that closes the last whole screen
        // must still be withheld from the game below.
        const bool coversGame = Topmost();
        if (!Input::IsMouseCaptured()) {
            if (Input::WasPressed(MouseButton::Left))
                Begin(Mouse, Input::MousePosition());
            if (Input::WasReleased(MouseButton::Left))
                End(Mouse, Input::MousePosition());
        }
        // Goes through a copy, as End may run a callback from outside in the middle of the loop.
        for (const Touch& touch : std::vector(Input::Touches())) {
            if (touch.phase == TouchPhase::Began)
                Begin(touch.id, touch.position);
            else if (touch.phase == TouchPhase::Ended)
                End(touch.id, touch.position);
            else if (touch.phase == TouchPhase::Cancelled)
                Drop(touch.id);
        }
        // Asked anew, because a click or touch above may have closed the screen that was on top.
        if (StandInScreen* screen = Topmost(); screen && Input::WasPressed(Key::Return))
            screen->Answer(0);
        else if (screen && Input::WasPressed(Key::Escape))
            screen->Answer(StandInAnswer::Closed);
        if (coversGame)
            Input::Withhold();
    }

    static SceneObject* ControlAt(Vector2 position)
    {
        SceneObject* object = Pointer::ObjectAt(position);
        const auto* screen = object ? object->GetComponentInParents<StandInScreen>() : nullptr;
        return screen ? screen->ControlAt(object) : nullptr;
    }
    void Begin(int id, Vector2 position)
    {
        pressed[id] = ControlAt(position);
        SetTint(pressed[id].Get(), PressedTint);
    }
    // Counts as a press only when it ends on the control where it began; sliding off before
    // letting go cancels it. The tint goes back in either case.
    void End(int id, Vector2 position)
    {
        const Ref<SceneObject> control = Drop(id);
        if (control && control == ControlAt(position))
            control->GetComponentInParents<StandInScreen>()->Press(*control);
    }
    Ref<SceneObject> Drop(int id)
    {
        // An id without a control gives null here, which SetTint and End both accept.
        const Ref<SceneObject> control = std::exchange(pressed[id], nullptr);
        SetTint(control.Get(), Color());
        return control;
    }

    std::map<int, Ref<SceneObject>> pressed; // By the mouse and each finger.
    Subscription reading;
};

StandInScreen& StandInScreen::Show(StandInRequest request, std::function<void(const StandInAnswer&)> answered)
{
    const bool isWhole = request.place == StandInPlace::Whole;
    const auto* look = Resources::Load<SceneObject>(isWhole ? "StandIns/Screen" : "StandIns/Strip");
    if (!look)
        throw std::runtime_error("The templates of the stand-ins are missing.");
    SceneObject& object = Clone(*look, {.scene = &Scenes::Lasting()});
    auto& screen = *object.GetComponent<StandInScreen>();
    screen.request = std::move(request);
    screen.answered = std::move(answered);
    // Must be set before Fill, which already shows the countdown. With a countdown of 0 it has
    // ended at once.
    screen.countdownEnd = Clock::RealTime() + screen.request.countdown;
    screen.Fill();
    StandInRoom::Current().screens.emplace_back(&screen);
    // Read ignores the mouse while it is captured, so the buttons could not be clicked otherwise.
    if (isWhole)
        Input::CaptureMouse(false);
    if (screen.request.pausesGame)
        screen.time.Take(Clock::Standstill());
    return screen;
}

StandInScreen* StandInScreen::Current()
{
    return StandInRoom::Current().Topmost();
}

void StandInScreen::Close()
{
    // Switched off first, so that Topmost passes over it from now on, even while the room still
    // refers to it.
    Object().SetActive(false);
    Destroy(&Object());
}

void StandInScreen::Answer(int button)
{
    const bool isClosing = button == StandInAnswer::Closed;
    // The range check also covers Enter on a screen without buttons: Answer(0) then does nothing.
    if (isClosing ? !MayBeClosed() : button < 0 || button >= static_cast<int>(request.buttons.size()))
        return;
    // The callback is copied so that it outlives the screen, which it may close itself. The
    // request is still read after Close, so Close must not free the screen at once.
    const auto answer = answered;
    if (request.place == StandInPlace::Whole || isClosing)
        Close();
    if (answer)
        answer({button, HasCountdownEnded(), request.switches});
}

bool StandInScreen::HasCountdownEnded() const
{
    return Clock::RealTime() >= countdownEnd;
}

bool StandInScreen::MayBeClosed() const
{
    return request.closing == StandInClosing::Always
        || (request.closing == StandInClosing::AfterCountdown && HasCountdownEnded());
}

void StandInScreen::Fill()
{
    title->text = request.title;
    title->Object().SetActive(!request.title.empty());
    text->text = request.text;
    text->Object().SetActive(!request.text.empty());

    // The first row of each kind is the pattern of the others.
    const auto fill = [](SceneObject* rows, const auto& entries, auto show) {
        if (!rows)
            return;
        rows->SetActive(!entries.empty());
        for (std::size_t i = 0; i < entries.size(); i++) {
            const int index = static_cast<int>(i);
            // The template needs at least one row in each holder. With one row and three entries,
            // row 1 is copied from row 0 and row 2 from row 1.
            if (index == rows->ChildCount())
                Clone(rows->Child(index - 1), {.parent = rows});
            show(rows->Child(index), entries[i]);
        }
        // Takes surplus rows from the end but leaves one even for no entries, when the whole
        // holder is hidden. The loop ends only because DestroyNow lowers the count immediately.
        while (rows->ChildCount() > static_cast<int>(std::max<std::size_t>(entries.size(), 1)))
            DestroyNow(&rows->Child(rows->ChildCount() - 1));
    };
    fill(buttons.Get(), request.buttons, SetText);
    // "On" is set both ways, since a copied row brings along the state of the row before it.
    fill(switches.Get(), request.switches, [](SceneObject& row, const StandInSwitch& entry) {
        SetText(row, entry.text);
        row.Find("On")->SetActive(entry.isOn);
    });
    ShowPicture();
    FitScreen();
    UpdateCountdown();
}

void StandInScreen::ShowPicture()
{
    std::ifstream file(request.file, std::ios::binary);
    const std::string content{std::istreambuf_iterator<char>(file), {}};
    shownPicture = Texture::Decode({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()});
    // What cannot be decoded as a picture is tried as a video, which plays into an empty texture
    // that the screen owns. If that fails too, the picture is hidden.
    if (!shownPicture && !request.file.empty()) {
        auto& video = Object().AddComponent<VideoPlayer>();
        shownPicture = std::make_unique<Texture>();
        video.isLooping = true;
        video.target = *shownPicture;
        if (!video.Play(request.file))
            shownPicture.reset();
    }
    picture->texture = shownPicture.get();
    picture->Object().SetActive(shownPicture != nullptr);
    if (request.place == StandInPlace::Whole || !request.title.empty() || !request.text.empty())
        return;
    // On a strip without words the picture takes their room too.
    const auto& words = *text->Object().Parent()->GetComponent<LayoutRect>();
    auto& place = *picture->Object().GetComponent<LayoutRect>();
    place.SetAnchors(words.AnchorMin(), words.AnchorMax());
    // The top margin of the words serves on the left and below as well: an OffsetMax of (-12, -12)
    // gives a lower corner of (12, 12).
    place.SetOffsets(Vector2::One() * -words.OffsetMax().y, words.OffsetMax());
}

void StandInScreen::OnUpdate()
{
    FitScreen();
    UpdateCountdown();
}

void StandInScreen::FitScreen()
{
    if (request.place != StandInPlace::Whole) {
        const Vector2 edge(0.5f, request.place == StandInPlace::Top ? 1.0f : 0.0f);
        panel->SetAnchors(edge);
        panel->SetPivot(edge);
        return;
    }
    // The card lies in the middle, or below the picture; a card that is too high becomes smaller.
    const float height = panel->PreferredSize(panel->Size().x).y;
    const float room = safeArea->Size().y - 2 * Gap;
    // With a safe height of 648 the room is 600: a card of 800 shrinks to 0.75, one of 300 keeps
    // its size. The lower bound of 1 avoids a division by zero.
    const float scale = std::min(1.0f, room / std::max(height, 1.0f));
    panel->Object().SetLocalScale({scale, scale, 1});
    const Vector2 place(0.5f, shownPicture ? 0.0f : 0.5f);
    panel->SetAnchors(place);
    panel->SetPivot(place);
    panel->SetAnchoredPosition({0, shownPicture ? Gap : 0});
    // Keeps the picture above the card as it is drawn, with a gap on either side of it: a card of
    // 300 at full size gives 300 + 48 = 348.
    picture->Object().GetComponent<LayoutRect>()->SetOffsets({0, height * scale + 2 * Gap}, {0, 0});
}

void StandInScreen::UpdateCountdown()
{
    if (!closingMark)
        return;
    const double left = countdownEnd - Clock::RealTime();
    // Rounded up, so 2.3 seconds show as "3" and the number vanishes just when the countdown ends.
    // Always then shows "3  ×", AfterCountdown "3" and later "×", Never "3" and later nothing.
    std::string mark = left > 0 ? std::to_string(static_cast<int>(std::ceil(left))) : "";
    if (MayBeClosed())
        mark += mark.empty() ? "×" : "  ×";
    closingMark->SetActive(!mark.empty());
    SetText(*closingMark, mark);
}

SceneObject* StandInScreen::ControlAt(SceneObject* object) const
{
    // Climbs from the object that was hit, perhaps a label within a button, to the row directly
    // below a holder, because Press relies on that row's sibling index.
    for (; object && object != &Object(); object = object->Parent()) {
        const SceneObject* rows = object->Parent();
        if (object == closingMark || rows == buttons || rows == switches)
            return object;
    }
    return nullptr;
}

void StandInScreen::Press(const SceneObject& control)
{
    if (&control == closingMark) {
        Answer(StandInAnswer::Closed);
    } else if (control.Parent() == buttons) {
        Answer(control.SiblingIndex());
    } else {
        // Fill made one row for each entry in the same order, so the index fits both. A switch
        // does not answer by itself; its state goes out with the next answer.
        StandInSwitch& entry = request.switches[static_cast<std::size_t>(control.SiblingIndex())];
        entry.isOn = !entry.isOn;
        control.Find("On")->SetActive(entry.isOn);
    }
}

void DescribeStandIns(Types& types)
{
    // Only the parts that a template sets are described. Show gives each clone its request,
    // callback and end of countdown.
    types.Add<StandInScreen>("StandInScreen")
        .Base<Component>()
        .Field("safeArea", &StandInScreen::safeArea)
        .Field("panel", &StandInScreen::panel)
        .Field("picture", &StandInScreen::picture)
        .Field("title", &StandInScreen::title)
        .Field("text", &StandInScreen::text)
        .Field("switches", &StandInScreen::switches)
        .Field("buttons", &StandInScreen::buttons)
        .Field("closingMark", &StandInScreen::closingMark);
}

} // namespace Engine
