/*
 * Holds the plain records exchanged with the ad server: a request for a signature, its answer, and
 * the payload of an event. SignResponse doubles as an IAdSignature, so that code which needs a
 * signature can read the answer through that interface.
 */
#pragma once

#include "CrossPromo/Interface/IWaterfallsSource.h"

#include <cstdint>
#include <string>

// What the server's endpoints for signatures and events take and give.
namespace Halvern::CrossPromo {

struct SignRequest {
    std::string promotedAppId;
    std::string sourceAppId;
    std::string adUnit;
    std::string apiVersion = "2.1";
    std::uint16_t fidelityType = 0;

    std::string ToString() const; // As JSON.
};

struct SignResponse final : IAdSignature {
    std::string promotedAppId;
    std::string sourceAppId;
    std::string nonce;
    std::string signature;
    std::uint16_t campaignId = 0;
    std::int64_t timestamp = 0;
    std::string adNetworkSourceIdentifier;

    // The text getters return references to the members, so what they give lasts no longer than
    // this response and changes with it.
    const std::string& Signature() const override { return signature; }
    const std::string& Nonce() const override { return nonce; }
    std::int64_t Timestamp() const override { return timestamp; }
    std::uint16_t CampaignId() const override { return campaignId; }
    const std::string& PromotedAppId() const override { return promotedAppId; }
    // The interface's promoting app is the one the server calls the source app.
    const std::string& PromotingAppId() const override { return sourceAppId; }
    std::string ToString() const; // As JSON.
};

struct PayloadBase {
    std::string idfa;
    std::string idfv;
    std::string appId;
};

struct EventPayload : PayloadBase {
    std::string eventType;
    std::string adUnitType;
    std::string promotedAppName;
    std::string promotedAppId;
    std::string promotedAppType;
    std::string clickTrackingUrl;
    std::string assetUrl;
};

} // namespace Halvern::CrossPromo
