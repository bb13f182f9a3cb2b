/*
 * Plays short scripts of show, hide, back, drop and destroy requests on a fixed set of windows and
 * compares what is left with what is expected. Stage turns each step into a call and has the end
 * of each request with callbacks noted in the journal; Screen and History then put the final state
 * into short texts. The table of cases runs under two canvas settings, each case on a fresh stage,
 * and random scripts check the same rules without a table. The last tests interfere from listeners
 * and record the order of the events.
 */
#include "WindowWorld.h"

#include "Engine/Canvas/CanvasGroup.h"
#include "UI/Windows/FreeWindow.h"
#include "UI/Windows/HudWindow.h"
#include "UI/Windows/ModalWindow.h"
#include "UI/Windows/StandardWindow.h"

#include <random>
#include <sstream>

using namespace Halvern::UI;

namespace {

// Standard windows A, B and C, and S and T, which move together; free ones F and G; modal ones M and N; the displays
// H, and O over the modal windows.
struct Stage : WindowWorld {
    explicit Stage(const std::string& settings)
        : WindowWorld(settings)
    {
        // The group lets "dd" take B and C at once while A, which has none, stays.
        for (const char* key : {"A", "B", "C"})
            Add<StandardWindow>(key).groupIdentifier = *key == 'A' ? "" : "Upper";
        for (const char* key : {"S", "T"})
            Add<StandardWindow>(key).supportsSimultaneousTransition = true;
        for (const char* key : {"F", "G"})
            Add<FreeWindow>(key);
        for (const char* key : {"M", "N"})
            Add<ModalWindow>(key);
        Add<HudWindow>("H");
        Add<HudWindow>("O").hudLayer = HudLayer::OverModal;
    }

    // "+A" shows and "-A" hides, with "!" behind it without transition; "xA" destroys, "dA" drops and "dd" drops B and
    // C; "<" goes back; "." lets three frames pass and ";" enough for everything. A request that ends is noted, in
    // brackets when it has failed.
    void Play(const std::string& script)
    {
        std::istringstream steps(script);
        for (std::string step; steps >> step;) {
            // The second character is the key. No window is called "d", so "dd" finds none and
            // goes to the group instead. A destroyed window is not found either, so a script must
            // not show or hide it after its "x".
            auto* window = Core::UI()->GetWindow<Window>(step.substr(1, 1));
            const Callback success = Note(step);
            const Callback fail = Note("(" + step + ")");
            if (step[0] == '+')
                step.ends_with('!') ? window->ShowWithoutTransition(success, fail) : window->Show(success, fail);
            else if (step[0] == '-')
                step.ends_with('!') ? window->HideWithoutTransition(success, fail) : window->Hide(success, fail);
            else if (step[0] == 'x')
                Engine::DestroyNow(&window->Object());
            else if (step[0] == 'd')
                window ? window->Drop(success) : Core::UI()->DropWindowsFromGroup("Upper");
            else if (step == "<")
                Core::RequestBack();
            else
                step == "." ? RunFrames(3) : Settle();
        }
        // Whatever the script left running ends here, so the checks after Play see a state at
        // rest.
        Settle();
    }

    // What is on the screen from the bottom up; "~" marks a disabled window and "*" the focused one.
    std::string Screen() const
    {
        // A hidden window is inactive and left out. Among the rest, a later sibling is drawn over
        // an earlier one, so sorting by index gives the order from the bottom up.
        std::vector<Window*> windows = Core::UI()->GetWindows<Window>();
        std::erase_if(windows, [](const Window* window) { return !window->Object().IsActiveInTree(); });
        std::ranges::sort(windows, {}, [](const Window* window) { return window->Object().SiblingIndex(); });
        std::string screen;
        for (const Window* window : windows) {
            // These hold for each window on the screen, whatever the case: it must be fully opaque
            // and must catch the pointer exactly when it is enabled. A transition that was cut off
            // halfway would leave its opacity below 1 and fail here.
            EXPECT_TRUE(window->IsVisible()) << window->Key();
            EXPECT_EQ(window->CanvasGroup().opacity, 1) << window->Key();
            EXPECT_EQ(window->CanvasGroup().blocksPointer, window->IsEnabled()) << window->Key();
            screen += (window->IsEnabled() ? "" : "~") + window->Key();
            screen += window == Core::UI()->GetCurrentFocusedWindow() ? "*" : "";
        }
        return screen;
    }

    // Oldest first: in "ABC" the window C is the top of the history, and "<" would lead to B.
    static std::string History()
    {
        std::string history;
        for (const IWindow* window : Core::UI()->GetWindowsHistory())
            history += window->Key();
        return history;
    }
};

struct Case {
    const char* script;
    // In the order in which the requests end, not in which they were made: "+F +H! +G" ends as
    // "+H! +F +G", since H needs no transition and overtakes F.
    const char* ends;
    const char* screen;
    // Standard windows alone enter the history; free, modal and display windows leave it as it is.
    const char* history;
};

// Take "+A ; +B . +A": A is shown to the end, B gets three frames of its show, then A is wanted
// again. The show of B fails and the second one of A succeeds, which gives "+A (+B) +A"; B has
// left the history, so that is "A". In "+A ; +B . +C!" the show of B fails too, but B was passed
// by and not given up, so it keeps its place: "ABC".
constexpr Case Cases[] = {
    // The queue.
    {"+F +G", "+F +G", "FG*", ""},
    {"+F ; +F", "+F (+F)", "F*", ""},
    {"+F +F", "(+F) +F", "F*", ""},
    {"-F", "(-F)", "", ""},
    {"+F +G -G", "+F (+G) (-G)", "F*", ""},
    {"+A +F +G +F", "+A (+F) (+G) +F", "AF*", "A"},
    {"+F +H! +G", "+H! +F +G", "HFG*", ""},
    // Turning round.
    {"+F . -F", "(+F) -F", "", ""},
    {"+F ; -F . +F +G", "+F (-F) +F +G", "FG*", ""},
    {"+F ; -F . +F!", "+F (-F) +F!", "F*", ""},
    {"+F . -F!", "(+F) -F!", "", ""},
    // History.
    {"+A +B +C", "+A +B +C", "C*", "ABC"},
    {"+A +B +C ; < ; <", "+A +B +C", "A*", "A"},
    {"+A +B +A", "+A +B +A", "A*", "BA"},
    {"+A ; -A . +A", "+A (-A) +A", "A*", "A"},
    {"+A +B ; -B . +B", "+A +B (-B) +B", "B*", "AB"},
    {"+A ; +B . +A", "+A (+B) +A", "A*", "A"},
    {"+A ; +B . . . . . . -B", "+A (+B) -B", "A*", "A"},
    {"+A! +B! ; -B!", "+A! +B! -B!", "A*", "A"},
    {"+A ; +B . +C!", "+A +C! (+B)", "C*", "ABC"},
    {"+A ; +B! +C ; <", "+A (+B!) +C", "B*", "AB"},
    {"+S ; +T . -T", "+S (+T) -T", "S*", "S"},
    {"+S +T ; <", "+S +T", "S*", "S"},
    // The back key in the middle of a change.
    {"+A +B ; +C . <", "+A +B (+C)", "B*", "AB"},
    {"+A +B ; +C . < . <", "+A +B (+C)", "A*", "A"},
    {"+A +B ; +C . . . . . . < . <", "+A +B (+C)", "A*", "A"},
    {"+A +B +C ; < . <", "+A +B +C", "A*", "A"},
    {"+A ; +B . -A . . . . . . -B", "+A (+B) -B (-A)", "A*", "A"},
    {"+A +B ; dB", "+A +B dB", "A*", "A"},
    {"+A ; +B . dB", "+A (+B) dB", "A*", "A"},
    {"+A ; +B . dd", "+A (+B)", "A*", "A"},
    {"+A +B +C ; dd", "+A +B +C", "A*", "A"},
    {"+A +B +H ; dB . dH", "+A +H +B dB dH", "A*", "A"},
    {"+A +B +H ; dd . dH", "+A +H +B dH", "A*", "A"},
    // Modal windows.
    {"+H +A +O +M", "+H +A +O +M", "~H~AM*O", "A"},
    {"+A +M +N", "+A +M +N", "~A~MN*", "A"},
    {"+A +M +N ; <", "+A +M +N", "~AM*", "A"},
    {"+H +A +M +N ; -M -N", "+H +A +M +N -M -N", "HA*", "A"},
    {"+M +A", "+M +A", "~AM*", "A"},
    {"+A +M ; -M . +M ; -M", "+A +M (-M) +M -M", "A*", "A"},
    // Windows that go in the middle of something.
    {"+A ; +M . xM +F", "+A (+M) +F", "AF*", "A"},
    {"+A +M ; -M . +M xM +F", "+A +M (-M) (+M) +F", "AF*", "A"},
    {"+F +G xG +A", "(+G) +F +A", "FA*", "A"},
    {"+A ; +B . xA +C", "+A (+B) +C", "C*", "C"},
    {"+A ; +B . xB +C", "+A (+B) +C", "C*", "AC"},
    {"+A ; +B . xB", "+A (+B)", "A*", "A"},
    {"+A +B ; xB", "+A +B", "A*", "A"},
    {"+F ; dF . xF +G", "+F dF +G", "G*", ""},
};

void PlayAllCases(const std::string& settings)
{
    for (const auto& [script, ends, screen, history] : Cases) {
        SCOPED_TRACE(script);
        // Scripts move, drop and destroy windows, so no case may inherit the stage of another.
        Stage stage(settings);
        stage.Play(script);
        EXPECT_EQ(stage.journal, ends);
        EXPECT_EQ(stage.Screen(), screen);
        EXPECT_EQ(stage.History(), history);
        // A request that ended without giving back its transition or its place in a queue would be
        // found here, even if journal and screen look right.
        EXPECT_FALSE(Core::UI()->IsFocusInTransition() || Core::UI()->IsHistoryInTransition());
        for (const IWindow* window : Core::UI()->GetWindows())
            EXPECT_FALSE(window->IsRegisteredInShowQueue() || window->IsRegisteredInHideQueue()) << window->Key();
    }
}

} // namespace

TEST(WindowRequests, EachEndsOnceAndLeavesNoLockBehind)
{
    PlayAllCases("{}");
}

// Windows may be spread over several canvases here, and yet the same table must hold without a
// single exception.
TEST(WindowRequests, EndTheSameOnSortedCanvases)
{
    PlayAllCases(R"({"useCanvasHierarchy": true})");
}

TEST(WindowRequests, RandomOnesLeaveTheTopOfTheHistoryOnTheScreen)
{
    // One stage serves all rounds, so each script starts from whatever history and screen the one
    // before has left. The seed is fixed, which makes a failing round come back on the next run.
    Stage stage("{}");
    std::mt19937 random(1);
    for (int round = 0; round < 200; round++) {
        std::string script = "+A";
        std::ptrdiff_t requests = 1;
        for (int step = 0; step < 8; step++) {
            // The string is a table to draw from: back and pause stand in it twice and come up
            // twice as often as show or hide.
            const char deed = "+-<<.."[random() % 6];
            script += {' ', deed};
            if (deed == '+' || deed == '-') {
                script += "ABCSTFGM"[random() % 8];
                requests++;
            }
        }
        SCOPED_TRACE(script);
        stage.journal.clear();
        stage.Play(script + " ; ;");
        // Entries are separated by single spaces, so "+A (+F) -F" has two spaces for three
        // requests. More would mean that one ended twice, fewer that one was lost.
        ASSERT_EQ(std::ranges::count(stage.journal, ' ') + 1, requests);
        ASSERT_FALSE(Core::UI()->IsFocusInTransition() || Core::UI()->IsHistoryInTransition());
        // At rest exactly one standard window may be visible, the top of the history, however the
        // requests got in each other's way.
        for (StandardWindow* window : Core::UI()->GetWindows<StandardWindow>())
            ASSERT_EQ(window->IsVisible(), window == Core::UI()->GetTopHistoryWindow()) << window->Key();
    }
}

TEST(WindowRequests, ListenersMayShowOrRemoveAWindowInTheMiddleOfItsOwn)
{
    for (const char* hide : {"-A", "-A!"}) {
        Stage stage("{}");
        stage.Play("+A");
        auto& window = *Core::UI()->GetWindow<StandardWindow>("A");
        // This asks for A again while A is still on its way out. The new show must win over the
        // hide, with and without transition, and A must be in the history once.
        const Engine::Subscription again = window.Unfocused().Subscribe([&] { window.Show(); });
        stage.Play(hide);
        EXPECT_EQ(stage.Screen(), "A*");
        EXPECT_EQ(stage.History(), "A");
    }

    {
        // One that turns round in the middle of its show gives up the focus at once.
        Stage stage("{}");
        const Engine::Ref window = Core::UI()->GetWindow<FreeWindow>("F");
        // The window is destroyed during its own hide. Both of its requests must still end, as
        // failed, and G must get its turn.
        const Engine::Subscription removal =
            window->Unfocused().Subscribe([&] { Engine::DestroyNow(&window->Object()); });
        stage.Play("+F . -F +G");
        EXPECT_EQ(stage.journal, "(+F) (-F) +G");
        EXPECT_EQ(stage.Screen(), "G*");
    }

    Stage stage("{}");
    stage.Play("+A +F");
    const Engine::Ref modal = Core::UI()->GetWindow<ModalWindow>("M");
    // The show of M disables A, and at that moment M is destroyed. The request fails, and A and F
    // must be enabled again, which is why the screen has no "~".
    const Engine::Subscription removal =
        Core::UI()->GetWindow("A")->Disabled().Subscribe([&] { Engine::DestroyNow(&modal->Object()); });
    stage.journal.clear();
    stage.Play("+M!");
    EXPECT_EQ(stage.journal, "(+M!)");
    EXPECT_EQ(stage.Screen(), "AF*");
}

// The old window is told to go before the new one gets the focus. The history has arrived, "A>B!",
// before the new window is fully shown, and the callback of the request comes last. Windows that
// move together, S and T, keep the same order.
TEST(WindowRequests, ANavigationTellsItsStepsInOrder)
{
    for (const auto& [from, to, expected] : {
             std::tuple{"A", "B", "A>B willHide:A focus:B willShow:B hidden:A A>B! shown:B +B"},
             {"S", "T", "S>T willHide:S focus:T willShow:T hidden:S S>T! shown:T +T"},
         }) {
        Stage stage("{}");
        stage.Play(std::string("+") + from);
        // The show of the first window is only preparation; listeners are added after it and the
        // journal starts empty.
        stage.journal.clear();
        Engine::Subscriptions heard;
        const auto listen = [&](Engine::Event<IWindow&>& event, std::string name) {
            event.Subscribe(heard, [&stage, name](IWindow& window) { stage.Note(name + ":" + window.Key())(); });
        };
        IUIService& ui = *Core::UI();
        listen(ui.WindowWillShow(), "willShow");
        listen(ui.WindowShown(), "shown");
        listen(ui.WindowWillHide(), "willHide");
        listen(ui.WindowHidden(), "hidden");
        listen(ui.WindowFocused(), "focus");
        ui.HistoryTransitionWillStart().Subscribe(
            heard, [&](IWindow* a, IWindow* b) { stage.Note(a->Key() + ">" + b->Key())(); });
        ui.HistoryTransitionEnded().Subscribe(
            heard, [&](IWindow* a, IWindow* b) { stage.Note(a->Key() + ">" + b->Key() + "!")(); });
        stage.Play(std::string("+") + to);
        EXPECT_EQ(stage.journal, expected);
    }
}
