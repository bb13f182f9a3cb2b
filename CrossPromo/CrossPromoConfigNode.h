#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

struct AdUnitConfiguration {
    std::string defaultPlacementIdentifier = "default"; // For callers who name none.
    std::int32_t adsDownloadedInAdvance = 1;            // Of each placement, as soon as its queue arrives.
};

enum class EmbeddedSquareBehaviourOnClick : std::int32_t { DoNothing = 0, ShowNextVideo = 1, Hide = 2 };

struct EmbeddedSquareAdUnitConfiguration : AdUnitConfiguration {
    EmbeddedSquareAdUnitConfiguration() { adsDownloadedInAdvance = 2; }

    EmbeddedSquareBehaviourOnClick behaviourOnClick = EmbeddedSquareBehaviourOnClick::ShowNextVideo;
    float nextVideoDelay = 0.5f; // Seconds.
};

enum class EditorEventBehaviour : std::int32_t { SendSuccessEvents = 0, SendFailedEvents = 1, DoNotSendEvents = 2 };

struct CrossPromoConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "CrossPromo";
    static constexpr const char* OfflineQueueName = "offline"; // Kept for starts without a connection.
    // The line of a creative's page that stops its video.
    static constexpr const char* VideoPauseJsCallString = "document.getElementById('main_video').pause();";
    static constexpr const char* DefaultCrossPromoWaterfallSourceType =
        "Halvern.CrossPromo.WaterfallSource.CrossPromoWaterfallSource";

    std::string waterfallsSource = DefaultCrossPromoWaterfallSourceType;
    bool prepareQueuesOnInit = true;
    float waterfallsRefreshDelayHours = 12; // 0 for no refresh.
    EmbeddedSquareAdUnitConfiguration embeddedSquareConfiguration;
    AdUnitConfiguration bannerConfiguration;
    AdUnitConfiguration interstitialConfiguration;
    AdUnitConfiguration rewardedConfiguration;
    AdUnitConfiguration moreGamesConfiguration;
    AdUnitConfiguration interactiveIconsConfiguration;
    std::string iosSchemaTranslationUrl; // For builds of another platform, as is the editor's behaviour.
    std::int32_t maximumConcurrentDownloads = 3;
    EditorEventBehaviour editorEventBehaviour = EditorEventBehaviour::SendSuccessEvents;
    std::vector<std::string> additionalQueues; // Besides the default placements.
    // Of the publisher's games ("kites" for "kites://level/3"): an ad may open no other address than these, web pages
    // and pages of stores.
    std::vector<std::string> deeplinkSchemes;
};

} // namespace Halvern::CrossPromo
