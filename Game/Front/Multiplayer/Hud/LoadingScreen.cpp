/*
 * Shows the content, picks one random picture with its tip, and leaves the changing texts and the
 * end of the screen to a routine that runs alongside.
 */
#include "Game/Front/Multiplayer/Hud/LoadingScreen.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

void LoadingScreen::OnStart()
{
    loadingScreenContent->SetActive(true);
    // First, so that a screen that is set up badly goes all the same.
    StartRoutine(Loading());
    if (loadingScreenItems.empty())
        return Log::Error("The loading screen has no picture.", {.context = &Object()});
    // The upper bound is the size itself, so this relies on Range leaving it out: three items give
    // 0, 1 or 2.
    const LoadingScreenItem& item = loadingScreenItems[Random::Range(0, static_cast<int>(loadingScreenItems.size()))];
    loadingScreenPicture->texture = item.loadingScreenSprite;
    tipText->SetText(item.tip);
}

Routine LoadingScreen::Loading()
{
    // The wait comes before the text, so the first one appears after two seconds and the fourth
    // after eight. With fewer texts the last one stays, and the remaining steps still take their
    // time.
    for (std::size_t step = 0; step < 4; step++) {
        co_await Seconds(2);
        if (step < loadingTexts.size())
            loadingText->SetText(loadingTexts[step]);
    }
    // Gives the fourth text a moment on the screen before everything goes.
    co_await Seconds(0.16f);
    Engine::Destroy(&Object());
}

void DescribeLoadingScreen(Engine::Types& types)
{
    types.Add<LoadingScreenItem>("LoadingScreenItem")
        .Field("Name", &LoadingScreenItem::name)
        .Field("loadingScreenSprite", &LoadingScreenItem::loadingScreenSprite)
        .Field("tip", &LoadingScreenItem::tip);
    types.Add<LoadingScreen>("LoadingScreen")
        .Base<Component>()
        .Field("loadingScreenItems", &LoadingScreen::loadingScreenItems)
        .Field("loadingScreenPicture", &LoadingScreen::loadingScreenPicture)
        .Field("loadingTexts", &LoadingScreen::loadingTexts)
        .Field("loadingText", &LoadingScreen::loadingText)
        .Field("tipText", &LoadingScreen::tipText)
        .Field("loadingScreenContent", &LoadingScreen::loadingScreenContent);
}
