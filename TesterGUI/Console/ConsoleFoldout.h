#pragma once

#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"

#include <string>

namespace Halvern::TesterGUI {

// The page with the switches of the log.
class ConsoleFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Console"; }
    void FillContent(IElementFactory& factory) override;
};

} // namespace Halvern::TesterGUI
