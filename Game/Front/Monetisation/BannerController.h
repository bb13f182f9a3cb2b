#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

namespace Halvern::UI {
class IWindow;
}

// Decides on which windows there is a banner: the one that has the focus counts, whatever notices and displays come and
// go over it. One in the game scene.
class BannerController final : public Component {
public:
    bool CanShowBanner(const std::string& board) const;
    bool CanShowGameplayBanner(const std::string& board) const;
    // Hides the banner where it does not belong; in place of a refresh that is due already. Seconds of game time.
    void RefreshBanner(float delay);

    void OnStart() override;

    // By their keys.
    std::vector<std::string> windowsWithBanner;
    std::vector<std::string> gameplayWindowsWithBanner; // Only while banners are allowed during play.

private:
    void HideWhereUnwanted();
    void ForceHideBanner();
    bool IsWanted() const;
    void ListenToWindows();
    void DecideFor(const Halvern::UI::IWindow& window);
};
