/*
 * Gathers the names that tie code to the layout and to the panel settings, along with a few fixed
 * colours. Code finds an element by a name from UIObjectNames and gives it a look by a class from
 * UIStyles, as StatusDisplayer does with StatusBar and statusText. The text of a constant has to
 * match the content files; the constant's own name may differ from it.
 */
#pragma once

#include "Engine/Base/Vectors.h"

namespace Halvern::TesterGUI {

// Names of the parts of the layout (Content/TesterGUI).
namespace UIObjectNames {
inline constexpr const char* Background = "background";
// StatusDisplayer::AddTo searches for this one and gives null when the document lacks it.
inline constexpr const char* StatusBar = "statusBar";
inline constexpr const char* ConsolePosSliderName = "ConsolePosSlider"; // Splits the width between pages and log.
inline constexpr const char* ScreenScaleSliderName = "ScreenScaleSlider";
inline constexpr const char* ToolbarPanelName = "ToolbarPanel"; // The pages.
inline constexpr const char* CloseButtonName = "CloseButton";
inline constexpr const char* OutputPanelName = "OutputPanel"; // The log.
inline constexpr const char* AppHeaderLabel = "appHeader";
inline constexpr const char* EventSystemActiveWarning = "EventSystemActive";
} // namespace UIObjectNames

// Style classes, whose looks are in the panel settings (Content/TesterGUI), and colours that widgets choose themselves.
namespace UIStyles {
inline constexpr const char* confirmButton = "confirm-button";
inline constexpr const char* cancelButton = "cancel-button";
// The text is what counts in the panel settings: the look for onClass stands there under
// "onButton".
inline constexpr const char* onClass = "onButton";
inline constexpr const char* offClass = "offButton";
inline constexpr const char* outputPanel = "output-panel";
inline constexpr const char* valueDescriptionClass = "valueDescription";
inline constexpr const char* valueTextClass = "valueText";
inline constexpr const char* valueCopyClass = "valueCopy";
inline constexpr const char* toggleClass = "toggleNested";
inline constexpr const char* dropdownFieldClass = "dropdownField";
inline constexpr const char* sliderClass = "sliderValue";
inline constexpr const char* sliderLabelClass = "sliderLabel";
inline constexpr const char* sliderValueClass = "sliderValueLabel";
inline constexpr const char* valueBoxClass = "valueBox";
inline constexpr const char* rowClass = "rowClass";
// The active and the inactive box are two separate classes, each with a full name of its own.
inline constexpr const char* statusBoxInactive = "boolStatusBox";
inline constexpr const char* statusBoxActive = "boolStatusBoxActive";
inline constexpr const char* roundedBox = "roundedBox";
inline constexpr const char* logRow = "logRow";
inline constexpr const char* logLabel = "logLabel";
inline constexpr const char* dimText = "dimText";
inline constexpr const char* consoleLine = "consoleLine";
inline constexpr const char* toolbarFoldout = "foldout-toolbar";
inline constexpr const char* subFoldout = "sub-foldout";
// Set on the label that StatusDisplayer makes itself; a label that the layout already has keeps
// its own class.
inline constexpr const char* statusText = "warning";
inline constexpr const char* logContent = "logContent";

inline constexpr float baseBgLuma = 0.14f;
inline constexpr Engine::Color warningColor{1, 1, 0, 1};
inline constexpr Engine::Color errorColor{1, 0.2f, 0.4f, 1};
inline constexpr Engine::Color exceptionColor{1, 0.2f, 0.4f, 1};
// Also the colour at which a faded status message ends.
inline constexpr Engine::Color normalColor{1, 1, 1, 1};
// Its alpha is 0.7 as well, so it lets the background through besides being grey.
inline constexpr Engine::Color dimColor{0.7f, 0.7f, 0.7f, 0.7f};
} // namespace UIStyles

} // namespace Halvern::TesterGUI
