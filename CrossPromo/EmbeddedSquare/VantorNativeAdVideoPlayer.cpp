/*
 * Keeps a film ad going in a picture. While no ad is held, each update asks the service for one;
 * ShowAd plays it into the component's own texture, and the hide handler lets go of it, so that a
 * later update looks again. The picture is switched on by the ad's first Shown and off when it
 * hides.
 */
#include "CrossPromo/EmbeddedSquare/VantorNativeAdVideoPlayer.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace Samples {

void VantorNativeAdVideoPlayer::OnWake()
{
    // The clamp turns a zero or negative setting into one pixel. At four bytes a pixel, a side of
    // 512 takes 1,048,576 bytes.
    const int side = std::clamp(renderTextureResolution, 1, Engine::Texture::LargestSide);
    renderTexture = std::make_unique<Engine::Texture>(
        side, side, std::vector<std::uint8_t>(static_cast<std::size_t>(side) * static_cast<std::size_t>(side) * 4));
    renderTexture->wrap = Engine::TextureWrap::Clamp;
    if (rawImage)
        rawImage->texture = renderTexture.get();
}

void VantorNativeAdVideoPlayer::OnUpdate()
{
    auto* service = currentAd ? nullptr : Core::GetService<CrossPromoService>();
    if (service && service->IsAdAvailable<EmbeddedSquare>(Placement()))
        ShowAd();
}

void VantorNativeAdVideoPlayer::ShowAd()
{
    Log::Info("[CP] Show Ad");
    currentAd = Core::GetService<CrossPromoService>()->GetAd<EmbeddedSquare>(Placement());
    if (!currentAd)
        return;
    // Subscribed before Show, because Shown may come within that call. Later films raise it again,
    // so the first one ends the subscription.
    adShown = currentAd->Shown().Subscribe([this] {
        adShown.End();
        if (rawImage)
            rawImage->SetEnabled(true);
    });
    currentAd->Show(renderTexture.get(), &Object(), [this](EmbeddedSquare&) { OnAdHidden(); });
}

void VantorNativeAdVideoPlayer::OnAdHidden()
{
    if (isBeingDestroyed)
        return;
    currentAd = nullptr;
    if (rawImage)
        rawImage->SetEnabled(false);
}

void VantorNativeAdVideoPlayer::OnPointerClick(Engine::PointerEvent& /*event*/)
{
    Log::Info("[CP] Clicked an ad");
    // The copy holds the ad during the click, which may hide it and so clear currentAd.
    if (const auto ad = currentAd)
        ad->Click();
}

void VantorNativeAdVideoPlayer::OnDestroyed()
{
    // Set before Hide, which calls OnAdHidden: that must then leave the picture and currentAd
    // alone.
    isBeingDestroyed = true;
    adShown.End();
    if (currentAd)
        currentAd->Hide();
}

} // namespace Samples

void DescribeVantorNativeAdVideoPlayer(Engine::Types& types)
{
    using Player = Samples::VantorNativeAdVideoPlayer;
    types.Add<Player>("Halvern.CrossPromo.Samples.VantorNativeAdVideoPlayer")
        .Base<Engine::Component>()
        .Field("placement", &Player::placement)
        .Field("renderTextureResolution", &Player::renderTextureResolution)
        .Field("rawImage", &Player::rawImage);
}

} // namespace Halvern::CrossPromo
