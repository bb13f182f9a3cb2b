#pragma once

#include <string>

namespace Engine {
class Label;
}

// Puts one value into a label of either kind; with none, nothing happens. The framework's shows its key with the value
// as the first parameter, the engine's the value between prefix and suffix.
namespace Utils::Localizations::SetTextParameter {

void ClearValueTxt(Engine::Label* text);
// As a parameter, the number has its digits in groups.
void SetValueTxt(Engine::Label* text, int value, const std::string& defaultPrefix, const std::string& defaultSuffix);
void SetValueTxt(
    Engine::Label* text, const std::string& value, const std::string& defaultPrefix, const std::string& defaultSuffix);

} // namespace Utils::Localizations::SetTextParameter
