#pragma once

#include <string>

namespace Halvern::Advertisements {

// One advertisement that was seen, and what it brought.
class IAdImpressionInfo {
public:
    virtual ~IAdImpressionInfo() = default;

    virtual const std::string& Mediation() const = 0;
    virtual const std::string& AdNetwork() const = 0;
    virtual const std::string& AdFormat() const = 0;
    virtual const std::string& AdUnitId() const = 0;
    virtual const std::string& Placement() const = 0;
    virtual double Revenue() const = 0; // US dollars.
};

} // namespace Halvern::Advertisements
