#include "Core/Text/LocalizedText.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"

namespace Halvern {

std::string LocalizedText(const char* key)
{
    const auto* localization = Core::Localization();
    return localization ? localization->GetString(key) : key;
}

} // namespace Halvern
