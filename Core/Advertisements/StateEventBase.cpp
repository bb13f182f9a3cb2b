/*
 * Writes the log lines for the state changes of StateEventBase. Both functions are called before
 * the new state is stored, so object.State() still gives the old one; called afterwards, they
 * would compare the new state with itself.
 */
#include "Core/Advertisements/StateEventBase.h"

#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Logging/Log.h"
#include "Core/Text/ClassName.h"

namespace Halvern::Advertisements {

void LogStateChange(const IAdState& object, AdState newState)
{
    // These three states are logged whatever the configuration says. With
    // debugProviderStateChanges on, they get a second line below.
    if (newState == AdState::WillShow || newState == AdState::Showing || newState == AdState::Finished)
        Log::InfoFormat("[Advertisements:{0}] SetState {1}", ClassName(object), newState);
    if (!AdvertisementsConfigNode::Current().debugProviderStateChanges)
        return;
    if (newState == object.State())
        Log::InfoFormat("[Advertisements:{0}] Warning, state was already {1}", ClassName(object), newState);
    else
        Log::InfoFormat("[Advertisements:{0}] {1} -> setting state {2} ", ClassName(object), "SetState", newState);
}

void LogSilentStateChange(const IAdState& object, AdState newState)
{
    // Not bound to the debug setting: a change that raises no event leaves this line as its trace.
    Log::InfoFormat("[Advertisements:{0}] : {1} : {2}: was {3} [silent state change]", ClassName(object), "SetState",
        newState, object.State());
}

} // namespace Halvern::Advertisements
