#pragma once

#include "Engine/Base/Event.h"

namespace Halvern::Privacy {

// A service that works only with one certain consent.
class IConsentConsumer {
public:
    virtual ~IConsentConsumer() = default;

    virtual bool HasConsent() const = 0;
    virtual Engine::Event<bool>& HasConsentChanged() = 0;
};

} // namespace Halvern::Privacy
