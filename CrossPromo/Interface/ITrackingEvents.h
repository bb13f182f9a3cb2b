#pragma once

#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// The tracking addresses of one displayed ad, with their placeholders filled in and the ad's parameters added.
class ITrackingEvents {
public:
    virtual ~ITrackingEvents() = default;

    virtual std::vector<std::string> ProcessUrls(const std::vector<std::string>& urls) const = 0;
    // For all addresses from now on. Replaces an earlier value of the key.
    virtual void AddParameter(const std::string& key, const std::string& value) = 0;
    virtual std::vector<std::string> Clicks() const = 0;
    virtual std::vector<std::string> Impressions() const = 0;
};

} // namespace Halvern::CrossPromo
