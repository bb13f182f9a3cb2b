#pragma once

#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "TesterGUI/Console/FilterSubFoldout.h"

#include <string>

namespace Halvern::TesterGUI {

// The page with the switches of the log.
class ConsoleFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Console"; }
    void FillContent(IElementFactory& factory) override;

private:
    void ApplyFilters();

    Engine::Ref<StringFilter> strings;
};

} // namespace Halvern::TesterGUI
