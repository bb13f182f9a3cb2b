#pragma once

#include "CrossPromo/Ads/AdBase.h"
#include "Engine/Base/Ref.h"

#include <functional>
#include <string>

namespace Engine {
class SceneObject;
class Texture;
class VideoPlayer;
} // namespace Engine

namespace Halvern::CrossPromo {

struct AdData;

// A film for another game inside the game's own screens. The caller gives the texture in which it plays, and shows it.
// At its end the next film follows, as long as there is one; then the ad hides by itself.
class EmbeddedSquare final : public AdBase {
public:
    static constexpr AdUnit Unit = AdUnit::EmbeddedSquare;

    EmbeddedSquare(const std::shared_ptr<AdData>& adData, const std::string& placement);

    bool AutoExecuteImpression = true; // Cleared, Impress counts too.
    bool AutoDisplayNextCreation = true;
    bool LoopCreationInManualMode = true; // Where no other film follows: otherwise it hides at the end.

    // The host gets the component that plays. The handler is called whenever the ad hides, whoever wanted it, and may
    // hide it once more. Shown comes for each film: within this call on the main thread, from any other thread in the
    // next frame. A film that cannot be played gives way to the next; when none is left, the ad hides, and ShowFailed
    // comes.
    using HideHandler = std::function<void(EmbeddedSquare&)>;
    void Show(Engine::Ref<Engine::Texture> targetTexture, Engine::Ref<Engine::SceneObject> host,
        HideHandler hideElementDisplayingAdHandler);
    void Show() override; // An error: it has no place of its own.

    // The object that this ad goes by, so that marks set on it stay.
    std::shared_ptr<IAdInfo> DisplayedAdInfo() const override { return facts; }
    // Then the next film follows or the ad hides, as the configuration says. Nothing while a click is under way.
    void Click() override;
    void Hide() override;
    void Destroy() override { Hide(); }
    void Impress() override;
    void Next();
    // In seconds of real time.
    void DelayedNext(float delayInSeconds);

private:
    void Begin(Engine::Ref<Engine::Texture> targetTexture, Engine::Ref<Engine::SceneObject> newHost,
        HideHandler hideElementDisplayingAdHandler);
    void PlayCurrentCreation();
    bool TakeNextCreation();
    void OnVideoEnded();
    void HideForLackOfAds();
    void ExecuteImpression();
    void ExecuteClick();
    Engine::Task<> HandleClick(std::shared_ptr<AdBase> self);
    static Engine::Task<> WaitForNext(std::shared_ptr<EmbeddedSquare> ad, float delayInSeconds);
    std::shared_ptr<EmbeddedSquare> Self() { return std::static_pointer_cast<EmbeddedSquare>(shared_from_this()); }

    std::string assetUrl;
    Engine::Ref<Engine::VideoPlayer> videoPlayer;
    Engine::Ref<Engine::SceneObject> host;
    Engine::Ref<Engine::Texture> renderTexture; // The caller's.
    HideHandler hideElementDisplayingAd;
    Engine::Subscription videoEnd;
    bool isClickPending = false;
    bool isHiding = false;
};

} // namespace Halvern::CrossPromo
