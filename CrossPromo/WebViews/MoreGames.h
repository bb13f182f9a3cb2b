#pragma once

#include "CrossPromo/Ads/AdBase.h"

#include <string>

namespace Halvern::CrossPromo {

// A page over the whole game that lists several games. The plug-in closes it, and tells what was seen and tapped; the
// controller has the facts of each game.
class MoreGames final : public AdBase {
public:
    static constexpr AdUnit Unit = AdUnit::MoreGames;

    MoreGames()
        : AdBase(Unit, {})
    {
    }

    std::shared_ptr<IAdInfo> DisplayedAdInfo() const override;
    void Show() override;
    void Click() override { clicked.Raise(); }
    void Hide() override { }
    void Impress() override { }
    void AddTrackingParam(const std::string& key, const std::string& value) override;

private:
    friend class MoreGamesController;
};

} // namespace Halvern::CrossPromo
