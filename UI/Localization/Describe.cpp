/*
 * Makes the types of the localization known to the engine: DescribeLocalization is the entry from
 * outside and passes on to a function within the namespace, where the type names need no
 * qualifier.
 */
#include "Engine/Types/Describe.h"
#include "UI/Localization/LocalizedLabelController.h"

namespace Halvern {
namespace Localization {

static void DescribeAll(Engine::Types& types)
{
    LocalizedLabelController::Describe(types);
    DESCRIBE(Language);
    DESCRIBE(LocalizationConfigNode);
    DESCRIBE(LocalizationService);
    DESCRIBE(LocalizationCommands);
    DESCRIBE(LocalizedText);
    DESCRIBE(LocalizedTextComponent);
    DESCRIBE(LocalizedTextSetter);
    DESCRIBE(LocalizedTextMesh);
}

} // namespace Localization

void DescribeLocalization(Engine::Types& types)
{
    Localization::DescribeAll(types);
}

} // namespace Halvern
