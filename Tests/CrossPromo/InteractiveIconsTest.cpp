/*
 * Checks the GIF decoder on small pictures built byte by byte, then the icons that show such
 * pictures. Header, Control and Image are joined into a file, and Decode turns it into one line of
 * text for each picture, with any error as the last line. The icon tests use packaged content with
 * three games, so a fourth request shows what happens when none is free. A game is taken while an
 * icon holds it and comes back when that icon is destroyed or its display unloaded.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/InteractiveIcons/GifDecoder.h"
#include "CrossPromo/InteractiveIcons/InteractiveIcon.h"
#include "CrossPromo/InteractiveIcons/InteractiveIconsUiOverlay.h"
#include "CrossPromo/InteractiveIcons/InteractiveIconsUiSingleDisplay.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Video/Film.h"

#include <gmock/gmock.h>

#include <set>

using namespace Halvern::CrossPromo;
using namespace std::string_literals;
using testing::ElementsAre;

namespace {

// Two bytes, the low one first: 60000 is 0xEA60 and becomes 60 EA.
std::string Number(int value)
{
    return {static_cast<char>(value), static_cast<char>(value >> 8)};
}

// Colors: 0 red, 1 green, 2 blue.
std::string Header(int width, int height)
{
    // The flags announce a table of four colors, so a fourth, black, fills it up. The suffix s
    // keeps the zero bytes, at which a plain literal would end.
    return "GIF89a" + Number(width) + Number(height) + "\x81\0\0"s + "\xFF\0\0\0\xFF\0\0\0\xFF\0\0\0"s;
}
std::string Control(int disposal, int delay, int transparentIndex = -1)
{
    // The disposal sits above the lowest two bits, and the lowest says whether the transparent
    // index counts: Control(1, 7, 2) gives 1 * 4 + 1 = 5. Without an index, -1 is written as FF
    // and the cleared bit makes it meaningless. The delay is in hundredths of a second.
    return "\x21\xF9\x04"s + static_cast<char>(disposal << 2 | (transparentIndex >= 0)) + Number(delay)
        + static_cast<char>(transparentIndex) + '\0';
}
// Codes of 8 bits: 128 begins anew, 129 ends, and those below are colors.
std::string Image(int left, int top, int width, int height, const std::string& colors, bool isInterlaced = false)
{
    // The length covers the colors and the two codes around them. This holds for small pictures
    // only: the length is a single byte, and the codes would grow beyond 8 bits once the decoder's
    // table had filled up.
    return "," + Number(left) + Number(top) + Number(width) + Number(height) + (isInterlaced ? '\x40' : '\0') + '\x07'
        + static_cast<char>(colors.size() + 2) + '\x80' + colors + '\x81' + '\0';
}

// One letter for each pixel, a dot for none.
std::string Show(const GifImage& image)
{
    std::string text;
    for (const GifColor& color : image.rawImage)
        text += !color[3] ? '.' : color[0] ? 'r' : color[1] ? 'g' : 'b';
    return text;
}
std::vector<std::string> Decode(const std::string& gif)
{
    std::vector<std::string> shown;
    try {
        GifDecoder decoder(gif);
        // Pictures decoded before an error stay in the list, so a test sees how far the decoder
        // came.
        while (const GifImage* image = decoder.NextImage())
            shown.push_back(std::to_string(image->delayInMilliseconds) + " " + Show(*image));
    } catch (const std::runtime_error& problem) {
        shown.emplace_back(problem.what());
    }
    return shown;
}

} // namespace

// In the second case the green corner is taken back before the blue picture comes, which gives
// "rbrr". That picture then leaves a hole at the top right, and green at the bottom left makes
// "r.gr".
TEST(GifDecoder, DrawsEachPictureOverTheLast)
{
    const std::string first = Image(0, 0, 2, 2, "\0\0\0\0"s);
    // Color 2 is transparent here, so the second pixel keeps its red, and a delay of 7 becomes 70
    // milliseconds.
    EXPECT_THAT(Decode(Header(2, 2) + first + Control(1, 7, 2) + Image(0, 0, 2, 1, "\1\2"s) + ";"),
        ElementsAre("0 rrrr", "70 grrr"));
    // Once it was seen, one stays (1), leaves a hole (2), or what was there before it (3).
    EXPECT_THAT(Decode(Header(2, 2) + Control(1, 1) + first + Control(3, 2) + Image(0, 0, 1, 1, "\1"s) + Control(2, 3)
                    + Image(1, 0, 2, 1, "\2\2"s) + Control(1, 4) + Image(0, 1, 1, 1, "\1"s) + ";"),
        ElementsAre("10 rrrr", "20 grrr", "30 rbrr", "40 r.gr"));
    // What lies outside is cut off; what comes in passes is put in order.
    EXPECT_THAT(Decode(Header(2, 2) + Image(1, 1, 2, 2, "\1\2\2\2"s) + ";"), ElementsAre("0 ...g"));
    // The rows arrive as 0 and 8, then 4, then 2 and 6, then the odd ones. Two red, three green
    // and five blue rows thus end up as "rbgbgbgbrb".
    EXPECT_THAT(
        Decode(Header(1, 10) + Image(0, 0, 1, 10, "\0\0\1\1\1\2\2\2\2\2"s, true) + ";"), ElementsAre("0 rbgbgbgbrb"));
}

TEST(GifDecoder, RefusesWhatIsBroken)
{
    const std::string whole = Header(2, 2) + Image(0, 0, 2, 2, "\0\1\2\0"s) + ";";
    // Twelve bytes end before the color table.
    EXPECT_THAT(Decode(whole.substr(0, 12)), ElementsAre("Invalid data"));
    EXPECT_THAT(Decode("GIF90a" + whole.substr(6)), ElementsAre("Unsupported GIF version"));
    EXPECT_THAT(Decode(Header(2, 2) + "x"), ElementsAre("Unexpected block type"));
    // That would be 3.6 billion pixels, more than a signed 32-bit number can count. It is refused
    // although no picture follows.
    EXPECT_THAT(Decode(Header(60000, 60000) + ";"), ElementsAre("Invalid data: the picture is too large"));
    // Only the closing mark is missing, so the picture still comes out before the error.
    EXPECT_THAT(Decode(whole.substr(0, whole.size() - 1)), ElementsAre("0 rgbr", "Invalid data"));
    // Every shorter beginning, the empty one too, must end in an error and not in a read past the
    // end.
    for (std::size_t size = 0; size < whole.size(); size++)
        EXPECT_EQ(Decode(whole.substr(0, size)).back().substr(0, 7), "Invalid") << size;
}

TEST(GifDecoder, AgreesWithTheReaderOfFilms)
{
    TestWorld world;
    const auto path = Engine::Resources::Locate("CrossPromo/KiteSeason/Icon.gif", {""});
    const auto film = Engine::Film::Open(path->string());
    ASSERT_TRUE(film);
    GifDecoder decoder(TestFolders::Read(*path));
    int count = 0;
    while (const GifImage* image = decoder.NextImage()) {
        std::vector<std::uint8_t> pixels;
        for (const GifColor& color : image->rawImage)
            pixels.insert(pixels.end(), color.begin(), color.end());
        const auto expected = film->Next(film->End());
        ASSERT_TRUE(expected);
        // Compared inside EXPECT_TRUE, so a difference prints the number of the picture and not
        // all its bytes.
        EXPECT_TRUE(pixels == expected->pixels) << count;
        count++;
    }
    // Without this, a decoder that stopped early would pass.
    EXPECT_EQ(count, 40);
}

struct InteractiveIcons : CrossPromoRun {
    InteractiveIcons() { serverAddress = "packaged:CrossPromo"; }
};

TEST_F(InteractiveIcons, AreOneForEachGame)
{
    Service& service = Start();
    // One more than there are games, so the last place stays empty.
    const auto icons = service.GetAdsInBulk<InteractiveIcon>(4);
    std::set<std::string> games;
    for (int i = 0; i < 3; i++)
        games.insert(icons[i]->PromotedAppId());
    EXPECT_EQ(games.size(), 3);
    EXPECT_FALSE(icons[3]);
    // The other two games are still held, so the next icon can only be for this one.
    icons[1]->Destroy();
    const auto next = service.GetAd<InteractiveIcon>();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->PromotedAppId(), icons[1]->PromotedAppId());
}

TEST_F(InteractiveIcons, SayWhichPictureTheyAre)
{
    Service& service = Start(R"("prepareQueuesOnInit":false,)");
    const auto picture = [](const char* file) {
        return Content{.VideoAsset = Asset{.RemoteUri = file, .LocalUri = file}};
    };
    // The data goes straight to the controller, and the files have a local address already, so an
    // icon is there without waiting for a download.
    service.GetAdUnitController(AdUnit::InteractiveIcon)
        .SetWaterfallsData({{.internalId = "kites",
            .targetPlacement = "default",
            .contents = {picture("/first.png"), picture("/second.png")}}});
    ASSERT_TRUE(service.GetAd<InteractiveIcon>());
    EXPECT_TRUE(world.HasLogged("Uri: /first.png."));
}

TEST_F(InteractiveIcons, MoveWhenTheyAreGifs)
{
    Service& service = Start();
    for (const auto& icon : service.GetAdsInBulk<InteractiveIcon>(3)) {
        icon->Show();
        RunUntil([&] { return icon->IsReady(); });
        world.RunFrames(5);
        std::set<const Engine::Texture*> pictures;
        for (int i = 0; i < 50; i++) {
            world.RunFrames(1);
            pictures.insert(icon->Tex());
        }
        // One check for both directions: the GIF must show more than five different textures in 50
        // frames, and the still pictures must not.
        EXPECT_EQ(pictures.size() > 5, icon->PromotedAppId() == "com.thornlake.kiteseason");
    }
}

TEST_F(InteractiveIcons, MayBeDestroyedAsSoonAsTheyTellOfThemselves)
{
    Service& service = Start();
    for (const auto& icon : service.GetAdsInBulk<InteractiveIcon>(3)) {
        bool hasShown = false;
        const auto shown = icon->Shown().Subscribe([&] {
            hasShown = true;
            // The icon is destroyed from within its own event. The list that is being walked still
            // holds it, so the object itself lives on.
            icon->Destroy();
        });
        icon->Show();
        RunUntil([&] { return hasShown; });
        // Gives work that was already under way the time to make the icon ready again, which it
        // must not.
        world.RunFrames(5);
        EXPECT_FALSE(icon->IsReady());
    }
}

TEST_F(InteractiveIcons, GiveWayToTheNextAfterATap)
{
    Service& service = Start();
    std::vector<InteractiveIconsUiSingleDisplay*> displays;
    for (const int priority : {2, 1}) {
        Engine::SceneObject& object = Engine::SceneObject::Create("Icon");
        displays.push_back(&object.AddComponent<InteractiveIconsUiSingleDisplay>());
        displays.back()->priority = priority;
        displays.back()->image = object.AddComponent<Engine::Picture>();
        displays.back()->canvasGroup = object.AddComponent<Engine::CanvasGroup>();
    }
    RunUntil([&] { return displays[0]->IsVisible() && displays[1]->IsVisible(); });
    EXPECT_EQ(displays[1]->image->texture->Width(), 256);
    // Kept to tell afterwards that the display came back with another picture.
    const auto before = displays[0]->image->texture;
    Engine::PointerEvent tap;
    displays[0]->OnPointerClick(tap);
    // It vanishes at once, while the next icon takes some frames to come.
    EXPECT_FALSE(displays[0]->IsVisible());
    RunUntil([&] { return displays[0]->IsVisible(); });
    EXPECT_FALSE(displays[0]->image->texture == before);
    displays[0]->Hide();
    EXPECT_FALSE(displays[0]->IsVisible());
    displays[0]->Unload();
    // Unloading one display must leave the other as it was.
    EXPECT_EQ(displays[1]->canvasGroup->opacity, 1);
    displays[1]->Unload();
    EXPECT_FALSE(displays[1]->IsVisible());
    EXPECT_EQ(displays[1]->canvasGroup->opacity, 0);
    EXPECT_TRUE(service.GetAdsInBulk<InteractiveIcon>(3).back()) << "All games are free again.";
}

TEST_F(InteractiveIcons, FillAsManyPicturesAsThereAreGames)
{
    Service& service = Start();
    Engine::SceneObject& object = Engine::SceneObject::Create("Icons");
    auto& overlay = object.AddComponent<InteractiveIconsUiOverlay>();
    for (int i = 0; i < 4; i++)
        overlay.icons.emplace_back(Engine::SceneObject::Create("Icon", &object).AddComponent<Engine::Picture>());
    const auto shown = [&] {
        return std::ranges::count_if(overlay.icons, [](auto& icon) { return icon->IsEnabled(); });
    };
    world.RunFrames(5);
    EXPECT_EQ(shown(), 0);
    overlay.ShowAll();
    RunUntil([&] { return shown() == 3; });
    // A few frames more, in which the fourth picture must stay off.
    world.RunFrames(5);
    EXPECT_EQ(shown(), 3);

    Engine::PointerEvent tap;
    // The target tells the overlay which of its icons was tapped.
    tap.target = overlay.icons[1]->Object();
    overlay.OnPointerClick(tap);
    EXPECT_TRUE(Engine::StandInScreen::Current()) << "The page of the game in its store.";
    overlay.HideAll();
    world.RunFrames(1);
    EXPECT_EQ(shown(), 0);
    // Hidden icons still hold their games. Only unloading gives them back.
    EXPECT_FALSE(service.GetAd<InteractiveIcon>());
    overlay.UnloadAll();
    EXPECT_TRUE(service.GetAd<InteractiveIcon>());
}

TEST_F(InteractiveIcons, HaveTheirSizeAlsoWhereTheLayoutGivesThemNone)
{
    Engine::SceneObject& object = Engine::SceneObject::Create("Icons");
    const auto& canvas = object.AddComponent<Engine::Canvas>();
    // Inactive until the fields are set, so the overlay begins with its size override on.
    object.SetActive(false);
    auto& overlay = object.AddComponent<InteractiveIconsUiOverlay>();
    overlay.overrideIconSizeInLayout = true;
    auto& icon = Engine::SceneObject::Create("Icon", &object).AddComponent<Engine::Picture>();
    overlay.icons.emplace_back(icon);
    object.SetActive(true);
    const auto* rect = icon.Object().GetComponent<Engine::LayoutRect>();
    ASSERT_TRUE(rect);
    // The size in canvas units times the scale gives pixels. It should be 15 millimetres, which at
    // 254 dots per inch would be 150 pixels.
    EXPECT_NEAR(rect->Size().x * canvas.Scale(), 15 / 25.4 * Engine::Display::Screen().dotsPerInch, 0.01);
}
