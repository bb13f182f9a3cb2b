#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

namespace Halvern::TesterGUI {

class TesterGUIService;

// Fills a document that has just come onto the screen: header, sliders, pages and log.
struct DocumentBinding {
    static constexpr const char* LayoutScaleKey = "TESTERGUI_LAYOUT"; // The pages' share of the width, in percent.
    static constexpr const char* DPIKey = "TESTERGUI_DPI";
    static constexpr float DefaultDPI = 160;
    static constexpr float DefaultLayout = 34;
    static constexpr Engine::Vector2 DPIScaleRange{30, 300};
    static constexpr Engine::Vector2 LayoutScaleRange{20, 80};

    static void Bind(Element& document, TesterGUIService& service);
};

} // namespace Halvern::TesterGUI
