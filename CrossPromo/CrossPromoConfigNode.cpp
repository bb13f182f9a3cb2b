/*
 * Describes the cross-promotion settings to the type registry, so that they can be reached by
 * name. The enumerations and the ad unit structures are described along with the node that holds
 * them. The strings do not follow a renamed member, so a new field needs its own line here as well
 * as its declaration. Default values come from the structures themselves.
 */
#include "CrossPromo/CrossPromoConfigNode.h"

#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

void DescribeCrossPromoConfigNode(Engine::Types& types)
{
    // Each text is paired with its enumerator by hand, so a value added to the enumeration has no
    // name here until it gets a pair.
    types.AddEnumeration<EmbeddedSquareBehaviourOnClick>("Halvern.CrossPromo.EmbeddedSquareBehaviourOnClick",
        {{"DoNothing", EmbeddedSquareBehaviourOnClick::DoNothing},
            {"ShowNextVideo", EmbeddedSquareBehaviourOnClick::ShowNextVideo},
            {"Hide", EmbeddedSquareBehaviourOnClick::Hide}});
    types.AddEnumeration<EditorEventBehaviour>("Halvern.CrossPromo.EditorEventBehaviour",
        {{"SendSuccessEvents", EditorEventBehaviour::SendSuccessEvents},
            {"SendFailedEvents", EditorEventBehaviour::SendFailedEvents},
            {"DoNotSendEvents", EditorEventBehaviour::DoNotSendEvents}});

    using Unit = AdUnitConfiguration;
    using Square = EmbeddedSquareAdUnitConfiguration;
    types.Add<Unit>("Halvern.CrossPromo.AdUnitConfiguration")
        .Field("defaultPlacementIdentifier", &Unit::defaultPlacementIdentifier)
        .Field("adsDownloadedInAdvance", &Unit::adsDownloadedInAdvance);
    // Base brings in the two fields of the plain unit, so only what the square adds is listed.
    types.Add<Square>("Halvern.CrossPromo.EmbeddedSquareAdUnitConfiguration")
        .Base<Unit>()
        .Field("behaviourOnClick", &Square::behaviourOnClick)
        .Field("nextVideoDelay", &Square::nextVideoDelay);

    using Node = CrossPromoConfigNode;
    // The square has a type of its own, while the other five units share the plain one.
    types.Add<Node>("Halvern.CrossPromo.CrossPromoConfigNode")
        .Base<ConfigNode>()
        .Field("waterfallsSource", &Node::waterfallsSource)
        .Field("prepareQueuesOnInit", &Node::prepareQueuesOnInit)
        .Field("waterfallsRefreshDelayHours", &Node::waterfallsRefreshDelayHours)
        .Field("embeddedSquareConfiguration", &Node::embeddedSquareConfiguration)
        .Field("bannerConfiguration", &Node::bannerConfiguration)
        .Field("interstitialConfiguration", &Node::interstitialConfiguration)
        .Field("rewardedConfiguration", &Node::rewardedConfiguration)
        .Field("moreGamesConfiguration", &Node::moreGamesConfiguration)
        .Field("interactiveIconsConfiguration", &Node::interactiveIconsConfiguration)
        .Field("iosSchemaTranslationUrl", &Node::iosSchemaTranslationUrl)
        .Field("maximumConcurrentDownloads", &Node::maximumConcurrentDownloads)
        .Field("editorEventBehaviour", &Node::editorEventBehaviour)
        .Field("additionalQueues", &Node::additionalQueues)
        .Field("deeplinkSchemes", &Node::deeplinkSchemes);
}

} // namespace Halvern::CrossPromo
