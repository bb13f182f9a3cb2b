#pragma once

#include "Engine/Base/Vectors.h"

#include <string>

namespace Halvern::TesterGUI {

// On a component: a number that testers may tune on the page "Custom Params".
class ICustomParameter {
public:
    virtual ~ICustomParameter() = default;

    virtual std::string ParameterName() const = 0;
    virtual float Value() const = 0;
    virtual void SetValue(float value) = 0;
    virtual Engine::Vector2 Range() const = 0; // The lowest and the highest sensible value.
};

} // namespace Halvern::TesterGUI
