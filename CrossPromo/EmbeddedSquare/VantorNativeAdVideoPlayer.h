#pragma once

#include "CrossPromo/EmbeddedSquare/EmbeddedSquare.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Objects/Component.h"

#include <memory>
#include <string>

namespace Halvern::CrossPromo::Samples {

// A ready-made square film ad for any screen: shows one in a picture as soon as there is one, and takes taps.
class VantorNativeAdVideoPlayer final : public Engine::Component, public Engine::IPointerClick {
public:
    std::string placement;                 // Empty for "default".
    int renderTextureResolution = 512;     // Pixels of each side.
    Engine::Ref<Engine::Picture> rawImage; // Seen only while an ad shows.

    std::string Placement() const { return placement.empty() ? "default" : placement; }

    void OnWake() override;
    void OnUpdate() override;
    void OnDestroyed() override;
    void OnPointerClick(Engine::PointerEvent& event) override;

private:
    void ShowAd();
    void OnAdHidden();

    std::unique_ptr<Engine::Texture> renderTexture;
    std::shared_ptr<EmbeddedSquare> currentAd; // None while none is there.
    Engine::Subscription adShown;
    bool isBeingDestroyed = false;
};

} // namespace Halvern::CrossPromo::Samples
