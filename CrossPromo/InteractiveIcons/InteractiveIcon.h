#pragma once

#include "CrossPromo/Ads/AdBase.h"
#include "CrossPromo/InteractiveIcons/IconDisplay.h"

#include <memory>
#include <string>

namespace Halvern::CrossPromo {

struct AdData;

// A small picture of another game, which the game's own screens place. It stays usable until it is destroyed.
class InteractiveIcon final : public AdBase {
public:
    static constexpr AdUnit Unit = AdUnit::InteractiveIcon;

    InteractiveIcon(const std::shared_ptr<AdData>& adData, const std::string& placement);

    // The picture of this moment; none while it loads.
    Engine::Texture* Tex() const { return iconDisplay ? iconDisplay->Tex() : nullptr; }
    bool IsReady() const { return Tex() != nullptr; }
    bool IsVisible() const { return isVisible; }
    const std::string& PromotedAppId() const { return facts->internalId; }

    void Show() override;
    void Click() override;
    void Hide() override;
    void Destroy() override;
    void Impress() override { ImpressOnce(false); } // Its queue has moved on already.

private:
    void OnIconDisplayed(bool success);

    std::string asset;
    std::unique_ptr<IconDisplay> iconDisplay;
    bool isVisible = false;
};

} // namespace Halvern::CrossPromo
