/*
 * Tests the shared widgets one by one on an OverlayWorld: tweens, fades, toasts, confirmations,
 * draggable windows, drag and drop, and tooltips. Most tests set a widget's fields by hand, let
 * time pass and compare what is visible just before and just after a moment that matters. The
 * expected times and sizes are worked out from the values set in the test, so changing one means
 * changing the other.
 */
#include "Engine/Canvas/Picture.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIConfirmation.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIFadeImage.h"
#include "Game/Front/Multiplayer/Widgets/UIDraggableWindow.h"
#include "Game/Front/Multiplayer/Widgets/UIMessage.h"
#include "Game/Front/Multiplayer/Widgets/UIStuff.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UIDragAndDrop.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UITooltip.h"
#include "OverlayWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using namespace SaltmireStudio::UIUtils;

TEST(UIStuff, ANewChangeEndsTheOldOneWithoutAWord)
{
    OverlayWorld world;
    Picture& picture = *world.AddSquare("Square", {}).GetComponent<Picture>();
    std::string completed;
    UIStuff::ModifyAlpha(picture, 0, 1, 1, [&] { completed += "old"; });
    world.Run(0.5s);
    // The change slows down towards its end: halfway through its time it has covered 1 - 0.5 * 0.5
    // = 0.75 of the way, where an even pace would give 0.5.
    EXPECT_NEAR(picture.color.a, 0.75f, 0.03f);
    UIStuff::ModifyAlpha(picture, 0.2f, 0, 1, [&] { completed += "new"; });
    // The start value applies at once, without waiting for a frame.
    EXPECT_FLOAT_EQ(picture.color.a, 0.2f);
    world.Run(2s);
    // The second change replaced the first on the same picture, so the first callback must never
    // run, even long after its time.
    EXPECT_EQ(completed, "new");

    // With tweens off the end value is set within the call. No frame runs before the check, and a
    // turn of 90 degrees lays the up direction along the x axis.
    UIStuff::useTween() = false;
    UIStuff::ModifyLocalEulerAnglesZ(picture.Object(), 0, 90, 1);
    EXPECT_NEAR(picture.Object().Up().x, 1, 0.001f);
}

TEST(UIFadeImage, StaysUntilEveryShowHasItsHide)
{
    OverlayWorld world;
    auto& fade = world.hud.AddComponent<UIFadeImage>();
    fade._fadeImage = world.AddSquare("Fade", {}).GetComponent<Picture>();
    fade._fadeImage->color.a = 0.25f;
    // The time is for a full fade from 0 to 1. Starting at 0.25, only 0.75 of it is left, which
    // takes 1.5 seconds; the checks at 1.4 and 1.6 seconds lie on either side.
    fade._tweenTime = 2;
    bool isDark = false;
    fade.Show(1);
    fade.Show(1, [&] { isDark = true; });
    world.Run(1.4s);
    EXPECT_FALSE(isDark);
    world.Run(0.2s);
    EXPECT_TRUE(isDark);

    // Two shows are open, so the first hide only takes one back and the picture stays fully dark.
    // The second starts the real fade, which takes the whole 2 seconds.
    fade.Hide();
    world.Run(3s);
    EXPECT_EQ(fade._fadeImage->color.a, 1);
    fade.Hide();
    world.Run(2.1s);
    EXPECT_FALSE(fade._fadeImage->Object().IsActive());
}

TEST(UIMessage, SlidesInAndIsGoneAfterFourSeconds)
{
    OverlayWorld world;
    // The toast destroys itself. A Ref turns false when its object is gone, while a plain
    // reference would be left dangling.
    const Ref toast(&world.Put("Multiplayer/Widgets/Toast"));
    toast->GetComponent<UIMessage>()->ShowMessage("Jackpot");
    world.Run(2.9s);
    EXPECT_NEAR(toast->Find("Body")->LocalPosition().y, 0, 1);
    world.Run(1s);
    // At 3.9 seconds the body has slid out of view but the object still exists; it must be gone at
    // 4.1.
    EXPECT_GT(toast->Find("Body")->LocalPosition().y, 300);
    world.Run(0.2s);
    EXPECT_FALSE(toast);
}

TEST(UIConfirmation, GrowsWithItsTextAndAnswersOnce)
{
    OverlayWorld world;
    SceneObject& card = world.AddSquare("Card", {});
    // Kept inactive until its text, button and size are set, so that the dialog does not come to
    // life half built.
    card.SetActive(false);
    auto& dialog = card.AddComponent<UIConfirmation>();
    dialog._messageText = SceneObject::Create("Text", &card).AddComponent<Engine::Label>();
    dialog._confirmButton = card.AddComponent<Engine::Button>();
    dialog._bSizeDelta = {400, 100};
    card.SetActive(true);
    const auto heightWith = [&](const char* text, int& count) {
        dialog.Show(text, [&count] { count++; });
        return card.GetComponent<LayoutRect>()->Size().y;
    };
    int first = 0;
    int second = 0;
    // The height is the base of 100 plus the text, so taking off 100 leaves one line. Two lines
    // must then add twice that.
    const float line = heightWith("A", first) - 100;
    EXPECT_GT(line, 10);
    EXPECT_NEAR(heightWith("A\nB", second), 100 + 2 * line, 1);
    dialog._confirmButton->Press();
    // The second press must find no callback left. The first question was replaced before it was
    // answered, so its count stays at 0.
    dialog._confirmButton->Press();
    EXPECT_EQ(std::pair(first, second), std::pair(0, 1));
}

TEST(UIDraggableWindow, ComesToTheFrontAndFollows)
{
    OverlayWorld world;
    SceneObject& window = world.AddSquare("Window", {});
    // Added after the window and therefore drawn in front of it, which gives the drag something to
    // overtake.
    world.AddSquare("Other", {300, 0});
    window.AddComponent<UIDraggableWindow>();
    const Vector3 goal = window.Position() + Vector3{-90, 3, 0};
    world.Drag(window.Position(), goal);
    EXPECT_LT(Distance(window.Position(), goal), 0.1f);
    // The last child is drawn on top.
    EXPECT_EQ(window.SiblingIndex(), world.hud.ChildCount() - 1);
}

TEST(UIDragAndDrop, TellsWhereASlotWasLetGo)
{
    OverlayWorld world;
    const auto addSlot = [&](const char* name, float x) {
        SceneObject& slot = world.AddSquare(name, {x, 0});
        slot.AddComponent<UIDragAndDrop>().dragTemplate = Resources::Load<SceneObject>("Screens/Kit/Chip");
        return slot.Position();
    };
    const Vector3 four = addSlot("4", 0);
    const Vector3 twelve = addSlot("12", 200);
    const Vector3 nameless = addSlot("4th", 400);
    const Vector3 frame = world.AddSquare("Frame", {-200, 0}).Position();
    // The squares are 100 units wide, so 200 above the centre of a slot is well clear of it.
    const Vector3 outside = four + Vector3{0, 200, 0};
    std::string told;
    // Declared after the string its handlers write to, and so destroyed before it.
    Subscriptions listening;
    UIDragAndDrop::OnDragAndClearAction().Subscribe(listening, [&](int slot) { told += Format("clear {0}", slot); });
    UIDragAndDrop::OnDragAndDropAction().Subscribe(
        listening, [&](int from, int to) { told += Format("{0} to {1}", from, to); });

    const int objects = world.hud.ChildCount();
    struct Case {
        Vector3 from, to;
        const char* told;
    };
    // Slots report the number that is their name, and "4th" is no number, so it reports -1.
    // Letting go over nothing clears the slot, but going back to the same slot or to a picture
    // that is no slot tells nothing.
    for (const auto& [from, to, expected] : {Case{four, twelve, "4 to 12"}, {four, outside, "clear 4"},
             {four, four, ""}, {four, frame, ""}, {nameless, four, "-1 to 4"}}) {
        world.Drag(from, to);
        EXPECT_EQ(std::exchange(told, ""), expected);
        // The picture that follows the pointer must be gone after every drag, however it ended.
        EXPECT_EQ(world.hud.ChildCount(), objects);
    }
}

TEST(UITooltip, ComesAfterItsDelayAndGoesWithThePointer)
{
    OverlayWorld world;
    SceneObject& thing = world.AddSquare("Thing", {});
    auto& tooltip = thing.AddComponent<UITooltip>();
    tooltip.tooltipTemplate = Resources::Load<SceneObject>("Multiplayer/Widgets/Toast");
    tooltip.text = "An apple";
    // The delay lies between the two rests: after 0.4 seconds nothing may show, after 0.6 the
    // tooltip must. The second round also proves that the short visit left nothing behind.
    for (const auto rest : {0.4s, 0.6s}) {
        world.PointAt(thing.Position());
        world.Run(rest);
        EXPECT_EQ(tooltip.Active(), rest > 0.5s);
        world.PointAt({});
        world.Run(1s);
        EXPECT_FALSE(world.hud.Find("Toast"));
    }
}
