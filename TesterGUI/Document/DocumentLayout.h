#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <memory>
#include <string_view>

namespace Halvern::TesterGUI {

// The elements that a file in Content/TesterGUI lists, as a new document. None for a missing file; a broken one is
// logged.
std::unique_ptr<Element> ReadDocument(std::string_view name);

} // namespace Halvern::TesterGUI
