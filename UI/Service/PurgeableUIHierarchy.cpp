/*
 * Registers the component under its present name, with a former one beside it, so scenes can name
 * it.
 */
#include "UI/Service/PurgeableUIHierarchy.h"

#include "Engine/Types/Types.h"

namespace Halvern::UI {

void DescribePurgeableUIHierarchy(Engine::Types& types)
{
    types.Add<PurgeableUIHierarchy>("Halvern.UI.PurgeableUIHierarchy")
        .Base<Engine::Component>()
        .FormerlyKnownAs("Halvern.UI.Internal.PurgeableUIHierarchy");
}

} // namespace Halvern::UI
