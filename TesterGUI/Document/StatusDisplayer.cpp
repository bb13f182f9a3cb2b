/*
 * Puts a short message into the status bar of a document and lets it fade. AddTo finds or makes
 * the label and hands the displayer over to it. DisplayStatus then only sets the text and restarts
 * the phase, and the scheduled Fade does the colouring.
 */
#include "TesterGUI/Document/StatusDisplayer.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "TesterGUI/Document/UIStyles.h"

#include <algorithm>

namespace Halvern::TesterGUI {

StatusDisplayer* StatusDisplayer::AddTo(Element& document)
{
    Element* bar = document.Find(UIObjectNames::StatusBar);
    if (!bar)
        return nullptr;
    // The first label among the direct children is taken; later ones are passed over.
    Label* label = nullptr;
    for (const auto& child : bar->Children())
        label = label ? label : dynamic_cast<Label*>(child.get());
    if (!label) {
        label = &bar->Make<Label>("");
        label->SetStyle(UIStyles::statusText);
        bar->Add(*label);
    }
    // The constructor is private, which rules out std::make_unique.
    auto displayer = std::unique_ptr<StatusDisplayer>(new StatusDisplayer(*label));
    StatusDisplayer* result = displayer.get();
    // The label owns the displayer from here on, so the caller gets a plain pointer that must not
    // be deleted or kept longer than the label.
    label->Keep(std::move(displayer));
    return result;
}

StatusDisplayer::StatusDisplayer(Label& label)
    : statusLabel(label)
{
    label.ExecuteEvery([this] { Fade(); }, 0);
}

void StatusDisplayer::DisplayStatus(const std::string& text)
{
    statusLabel.text = text;
    fadePhase = 0;
}

// The phase runs from 0 to 1 in half a second. After 0.25 seconds it is 0.5, which gives an
// opacity of 0.7 and a colour halfway between fresh and normal.
void StatusDisplayer::Fade()
{
    constexpr float fadeSpeed = 2;
    constexpr float targetOpacity = 0.4f;
    constexpr Engine::Color fresh{0, 1, 0.2f, 1};
    if (fadePhase >= 1)
        return;
    // The cap makes the last step land exactly on the end values, after which the check above
    // leaves the label alone.
    fadePhase = std::min(fadePhase + Engine::Clock::FrameTime() * fadeSpeed, 1.0f);
    statusLabel.color = Engine::Lerp(fresh, UIStyles::normalColor, fadePhase);
    statusLabel.opacity = Engine::Lerp(1, targetOpacity, fadePhase);
}

} // namespace Halvern::TesterGUI
