/*
 * Registers the module's types with the engine's registry, by setting the module name and then
 * running one list of entries.
 */
#include "Advertisements/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Advertisements {

static void DescribeAll(Engine::Types& types)
{
    // A part that adds types needs its entry in this list, as BannerController has.
    DESCRIBE(Service);
    DESCRIBE(FullscreenControllers);
    DESCRIBE(BannerController);
    DESCRIBE(Patterns);
    DESCRIBE(SelectionReason);
    DESCRIBE(PatternSelectorConfig);
    DESCRIBE(PatternSelector);
    DESCRIBE(SimpleSelectors);
    DESCRIBE(MediationStandIn);
    DESCRIBE(PhonePlugins);
    DESCRIBE(MediationConfig);
    DESCRIBE(MediationProviders);
    DESCRIBE(UserJourney);
    DESCRIBE(AdvertisementsFoldout);
    DESCRIBE(PatternSelectorFoldout);
    DESCRIBE(LevelPlayFoldout);
    DESCRIBE(LevelPlayDebugFoldout);
    DESCRIBE(UserJourneyFoldout);
}

} // namespace Advertisements

void DescribeAdvertisements(Engine::Types& types)
{
    // Entries such as DescribeService name no module themselves, so the name is set before the
    // list runs.
    types.SetModule("Advertisements");
    Advertisements::DescribeAll(types);
}

} // namespace Halvern
