/*
 * Fades a picture over the screen, counting the calls in _queue so that several users can share
 * it.
 */
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIFadeImage.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/UIStuff.h"

#include <stdexcept>
#include <utility>

void UIFadeImage::OnWake()
{
    if (instance)
        throw std::logic_error("instance");
    instance = this;
}

void UIFadeImage::Show(float targetAlpha, std::function<void()> onComplete)
{
    _queue++;
    _fadeImage->Object().SetActive(true);
    const float alpha = _fadeImage->color.a;
    // Time follows the distance, for an even speed: from 0.25 to 0.75 at a _tweenTime of 0.5 takes
    // 0.25 seconds.
    UIStuff::ModifyAlpha(
        *_fadeImage, alpha, targetAlpha, std::abs(_tweenTime * (targetAlpha - alpha)), std::move(onComplete));
}

void UIFadeImage::Hide()
{
    _queue--;
    // After two calls of Show, the first Hide only lowers the count and the second one fades.
    if (!_fadeImage->Object().IsActive() || _queue > 0)
        return;
    const float alpha = _fadeImage->color.a;
    UIStuff::ModifyAlpha(
        *_fadeImage, alpha, 0, _tweenTime * alpha, [image = _fadeImage] { image->Object().SetActive(false); });
}

void DescribeUIFadeImage(Engine::Types& types)
{
    types.Add<UIFadeImage>("UIFadeImage")
        .Base<Component>()
        .Field("_fadeImage", &UIFadeImage::_fadeImage)
        .Field("_tweenTime", &UIFadeImage::_tweenTime);
}
