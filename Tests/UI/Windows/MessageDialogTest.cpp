/*
 * Shows message dialogs through their origin, which hands each Show to a copy from a pool, and
 * checks the texts, the answers and the return of the copies. An answer is the index of a button;
 * it reaches the callback given to Show and then the listeners of the origin's event. Both write
 * into the journal of the world, so its text proves the order and that nobody is answered twice.
 * Helpers settle the world before they look, since dialogs appear and vanish over several frames.
 */
#include "WindowWorld.h"

#include "Core/Services/Interfaces/IWindowsPools.h"
#include "UI/Controls/Button.h"
#include "UI/Controls/Label.h"
#include "UI/Windows/FreeWindow.h"
#include "UI/Windows/Predefined/MessageDialogWindow.h"

#include <stdexcept>

using namespace Halvern::UI;
using namespace Halvern::UI::PredefinedWindows;
using Halvern::Localization::LocalizedEntry;
using Halvern::Localization::LocalizedText;

namespace {

struct MessageDialogTest : testing::Test {
    // The index follows the name directly: "a1" is button 1, and "c-1" is the answer -1.
    IMessageDialogWindow::Answer Note(const std::string& name)
    {
        return [this, name](int index) { world.Note(name + std::to_string(index))(); };
    }
    static MessageDialogContent Saying(const std::string& text)
    {
        MessageDialogContent content;
        content.titleContent = LocalizedText(text, false);
        content.buttonsContent = {LocalizedText("Yes", false), LocalizedText("No", false)};
        // A dialog that is closed without a press answers with this index, which is why the
        // journals below show a 1 after the back key or Hide.
        content.buttonToPressWhenHiding = 1;
        return content;
    }
    MessageDialogWindow& Top()
    {
        // The newest dialog takes the focus only after its show, so settling comes first.
        world.Settle();
        return dynamic_cast<MessageDialogWindow&>(*Core::UI()->GetCurrentFocusedWindow());
    }
    std::size_t CopiesInUse()
    {
        // A copy goes back to the pool when its hide is over, so a count without settling could
        // still include it.
        world.Settle();
        return Core::UI()->WindowsPools().GetWindowPool(origin)->InstancesInUse().size();
    }

    WindowWorld world;
    MessageDialogWindow& origin =
        dynamic_cast<MessageDialogWindow&>(*Core::UI()->PredefinedWindows().MessageDialogWindow());
};

} // namespace

TEST_F(MessageDialogTest, ShowsWhatTheContentHoldsAndNothingOfTheOneBefore)
{
    MessageDialogContent content = Saying("Pay {0}?");
    content.titleParams = {"12"};
    origin.Show(content);
    EXPECT_EQ(Top().title->Text(), "Pay 12?");
    // No text content was given, and there are two buttons for at least three places; what is
    // unused is switched off.
    EXPECT_FALSE(Top().message->Object().IsActive());
    EXPECT_EQ(Top().buttons[1].label->Text(), "No");
    EXPECT_FALSE(Top().buttons[2].button->Object().IsActive());
    const MessageDialogWindow* first = &Top();
    Core::RequestBack();
    EXPECT_EQ(CopiesInUse(), 0);

    content = Saying("");
    content.textContent = LocalizedText("Paid.", false);
    origin.Show(content);
    // The pool gives out the same copy again, so anything left from "Pay 12?" would show here.
    EXPECT_EQ(&Top(), first);
    EXPECT_FALSE(Top().title->Object().IsActive());
    EXPECT_EQ(Top().message->Text(), "Paid.");
}

TEST_F(MessageDialogTest, EachIsAnsweredOnceAlsoInAChain)
{
    const Engine::Subscription heard = origin.ButtonPressedEvent().Subscribe(Note("event"));
    // The callback opens the next dialog while the first is still being answered. The first must
    // finish its own round, callback and then event, before the second gets an answer.
    origin.Show(Saying("First"), [&](int index) {
        Note("first")(index);
        origin.Show(Saying("Second"), Note("second"));
    });
    Top().buttons[0].button->Press();
    EXPECT_EQ(Top().title->Text(), "Second");
    EXPECT_EQ(world.journal, "first0 event0");
    Core::RequestBack();
    // The second back request finds the dialog already answered and adds nothing to the journal.
    Core::RequestBack();
    EXPECT_EQ(CopiesInUse(), 0);
    EXPECT_EQ(world.journal, "first0 event0 second1 event1");
}

TEST_F(MessageDialogTest, CopiesStandOverEachOtherAndGoFromTheTop)
{
    // This key is taken, so the names of the copies go from 1 straight to 3.
    world.Add<FreeWindow>("Message Dialog2");
    EXPECT_EQ(origin.Show(Saying("A"), Note("a")), "Message Dialog1");
    EXPECT_EQ(origin.Show(Saying("B"), Note("b")), "Message Dialog3");
    origin.Show(Saying("C"), Note("c"));
    EXPECT_EQ(CopiesInUse(), 3);
    // Calls on the origin reach the topmost copy. Index 7 does not exist, so C is answered with
    // -1; the Hide then falls to B and gives 1, and A is left.
    origin.ButtonPressed(7);
    EXPECT_TRUE(world.HasLogged("Button index '7' is out of bounds."));
    origin.Hide();
    EXPECT_EQ(world.journal, "c-1 b1");
    EXPECT_TRUE(Top().IsEnabled());

    const Engine::Ref copy(&Top());
    Core::UI()->UnloadAndUnregisterWindow(&origin);
    // The copies go with their origin, even one that is still open.
    EXPECT_FALSE(copy);
    EXPECT_FALSE(Core::UI()->GetCurrentFocusedWindow());
}

TEST_F(MessageDialogTest, OneThatIsClosedBeforeItsTurnGoesBackToThePool)
{
    // With no dialog open there is nothing to hide, and that is an error of the caller.
    EXPECT_THROW(origin.Hide(), std::invalid_argument);
    world.Add<FreeWindow>("Busy").Show();
    origin.Show(Saying("A"), Note("a"));
    origin.Hide();
    EXPECT_EQ(CopiesInUse(), 0);
    EXPECT_EQ(world.journal, "a1");
}

TEST_F(MessageDialogTest, AnOpenOneIsAnsweredWhenTheServicesRestart)
{
    origin.Show(Saying("A"), Note("a"));
    world.Settle();
    origin.Show(Saying("B"), Note("b")); // Not on the screen yet.
    Core::Deinitialize();
    Core::Initialize();
    world.Settle();
    // The newer dialog is answered first, although it never came to the screen.
    EXPECT_EQ(world.journal, "b1 a1");
}

TEST_F(MessageDialogTest, TellsOfAnAnswerAtWhichItsCallbackThrows)
{
    world.ExpectProblem("An exception left the callback of a message dialog: No.");
    const Engine::Subscription heard = origin.ButtonPressedEvent().Subscribe(Note("event"));
    origin.Show(Saying("A"), [](int) { throw std::runtime_error("No."); });
    Top().buttons[0].button->Press();
    // The exception costs neither the listeners their event nor the pool its copy.
    EXPECT_EQ(world.journal, "event0");
    EXPECT_EQ(CopiesInUse(), 0);
}
