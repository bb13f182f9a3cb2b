#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"

namespace Halvern::Advertisements::Selectors {

constexpr int DefaultTimeout = 45000; // Milliseconds.

// Choose mediation whenever it has something.
CrossPromo::SelectorData CreateDefaultSelector();

// Where the pattern selector gets its settings from.
struct PatternSelectorConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "PatternSelectorConfigNode";

    CrossPromo::SelectorData selectorConfigManual = CreateDefaultSelector(); // In place of the server's.
    bool loadRemoteSelectorConfiguration = true;                             // From the cross-promotion server.
    bool loadTimeoutFromFirebase = true;                                     // The remote value "mediation_timeout".

    bool Validate() override;
};

} // namespace Halvern::Advertisements::Selectors
