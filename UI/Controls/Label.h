#pragma once

#include "Core/Trees/IContentContainer.h"
#include "Engine/Canvas/Label.h"
#include "UI/Localization/LocalizedLabelController.h"

namespace Halvern::UI {

// The text of a window: it follows the language, and shrinks to fit its rectangle. A scene gives it a "localeKey", or a
// "text" that reads the same in every language. Code calls SetText with a key, and SetTextDirectly with anything else.
class Label : public Engine::Label,
              public Localization::LocalizedLabelController,
              public IContentContainer<std::string>,
              public IContentContainer<int>,
              public IContentContainer<float> {
public:
    Label();

    // As it is shown.
    const std::string& Text() const { return text; }
    using IContentContainer<std::string>::Content;
    // 0 when the text is no such number. A comma may part the thousands of the second.
    int IntContent() const { return IContentContainer<int>::Content(); }
    float FloatContent() const { return IContentContainer<float>::Content(); }
    void SetContent(std::string value) override { SetTextDirectly(std::move(value)); }
    void SetContent(int value) override;
    void SetContent(float value) override;

    // Before it shrinks.
    float DefaultFontSize() const { return fontSize; }
    void SetDefaultFontSize(float value) { fontSize = value; }

    // Cleared, the engine's own settings for wrapping and shrinking hold. Read when the text changes.
    bool fitToTransform = true;

    void OnEnabled() override;
    void OnDestroyed() override { UnregisterFromLanguageChanges(); }

protected:
    void UpdatedInternal() override;

private:
    // What is written into these would be lost at the next change of language.
    using Engine::Label::font;
    using Engine::Label::text;

    void ReadContent(std::string& content) const override { content = text; }
    void ReadContent(int& content) const override;
    void ReadContent(float& content) const override;
    Shown Target() final { return IsActiveAndEnabled() ? Shown{&text, this} : Shown(); }
};

} // namespace Halvern::UI
