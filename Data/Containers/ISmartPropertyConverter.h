#pragma once

#include "Core/Trees/SmartProperty.h"

#include <memory>

namespace Halvern::Data {

// Brings a stored value to the next format. Configurations name the implementation.
class ISmartPropertyConverter {
public:
    virtual ~ISmartPropertyConverter() = default;
    virtual std::shared_ptr<ISmartProperty> ConvertSmartProperty(const std::shared_ptr<ISmartProperty>& property) = 0;
};

} // namespace Halvern::Data
