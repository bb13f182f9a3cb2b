/*
 * Writes or clears a value in a label, choosing the way by its dynamic type. The cast yields null
 * for a null pointer as well as for a plain engine label, so the second test tells these two
 * apart.
 */
#include "Game/Front/Screens/Localization/SetTextParameter.h"

#include "Game/Base/Economy/KiloFormat.h"
#include "UI/Controls/Label.h"

namespace Utils::Localizations::SetTextParameter {

using Halvern::UI::Label;

void ClearValueTxt(Engine::Label* text)
{
    if (auto* label = dynamic_cast<Label*>(text))
        label->SetTextDirectly({});
    else if (text)
        text->text.clear();
}

void SetValueTxt(Engine::Label* text, int value, const std::string& defaultPrefix, const std::string& defaultSuffix)
{
    const bool isParameter = dynamic_cast<Label*>(text) != nullptr;
    // Passing a string picks the other overload. Prefix and suffix matter only to a plain label.
    SetValueTxt(text, isParameter ? WithSeparators(value) : std::to_string(value), defaultPrefix, defaultSuffix);
}

void SetValueTxt(
    Engine::Label* text, const std::string& value, const std::string& defaultPrefix, const std::string& defaultSuffix)
{
    if (auto* label = dynamic_cast<Label*>(text)) {
        label->SetParameter(0, value);
        // Needed after ClearValueTxt, which puts text in directly instead of through the key.
        label->SetUseNonLocalizedTextInput(false);
    } else if (text) {
        text->text = defaultPrefix + value + defaultSuffix;
    }
}

} // namespace Utils::Localizations::SetTextParameter
