#pragma once

#include "Core/Trees/SmartProperty.h"
#include "Engine/Canvas/Controls/TextField.h"

namespace Halvern::UI {

// Its label is the engine's own: a typed text is never a key.
class InputField : public Engine::TextField, public IContentUpdateNotifier<std::string> {
public:
    const std::string& Content() const { return Text(); }
    void SetContent(std::string value) { SetText(std::move(value)); }
    // Once for each edit, after "ended".
    Engine::Event<const std::string&>& ValueChanged() override { return valueChanged; }

    void OnPointerClick(Engine::PointerEvent& event) override;

protected:
    void EditEnded() override;

private:
    Engine::Event<const std::string&> valueChanged;
};

} // namespace Halvern::UI
