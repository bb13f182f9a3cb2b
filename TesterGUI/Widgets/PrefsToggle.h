/*
 * A toggle that restores its value from the preferences and saves each change.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"
#include "TesterGUI/Service/PrefsParam.h"

#include <string>

namespace Halvern::TesterGUI {

// Remembers its value under its own label.
class PrefsToggle final : public Toggle {
public:
    PrefsToggle(const std::string& name, bool defaultValue)
        : Toggle(name, defaultValue)
        , prefs(name, defaultValue)
    {
        // Done silently and before Listen, so that restoring does not write the value back.
        SetValueWithoutNotify(prefs.Value());
        Listen(Changed(), [this](bool value) { prefs.SetValue(value); });
    }

private:
    BoolParam prefs;
};

} // namespace Halvern::TesterGUI
