#pragma once

#include "CrossPromo/Interface/IAdInfo.h"
#include "Engine/Base/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// One ad, for one show. Get a new one from the service for the next.
class IAd {
public:
    virtual ~IAd() = default;

    virtual Engine::Event<>& Shown() = 0;
    virtual Engine::Event<>& Hidden() = 0;
    virtual Engine::Event<>& ShowFailed() = 0;
    virtual Engine::Event<>& Clicked() = 0;

    virtual std::shared_ptr<IAdInfo> DisplayedAdInfo() const = 0;

    virtual void Show() = 0;  // Shown or ShowFailed follows.
    virtual void Click() = 0; // As if the user had tapped it.
    virtual void Hide() = 0;
    virtual void Destroy() = 0; // Releases its view.
    virtual void Impress() = 0; // Tells those who count that it was seen.
    // For all its tracking addresses.
    virtual void AddTrackingParam(const std::string& key, const std::string& value) = 0;
};

// Shows several games at once; each has tracking addresses of its own.
class ISplitAd {
public:
    virtual ~ISplitAd() = default;

    virtual void Click(const std::string& appId, const std::vector<std::string>& clickEndpoints) = 0;
    virtual void Impress(const std::string& appId, const std::vector<std::string>& impressionEndpoints) = 0;
};

} // namespace Halvern::CrossPromo
