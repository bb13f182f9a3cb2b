/*
 * Makes a new embedded square ad for a placement from whatever content the base class finds next,
 * or gives null when it finds none.
 */
#pragma once

#include "Core/Logging/Log.h"
#include "CrossPromo/EmbeddedSquare/EmbeddedSquare.h"
#include "CrossPromo/Queues/AdUnitControllerBase.h"

namespace Halvern::CrossPromo {

class EmbeddedSquareController final : public AdUnitControllerBase {
public:
    explicit EmbeddedSquareController(CrossPromoService& service)
        : AdUnitControllerBase(service, AdUnit::EmbeddedSquare, {.page = false, .video = true})
    {
    }

    std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) override
    {
        const auto data = FindNext(placement);
        if (!data)
            return nullptr;
        // The index counts from zero, so the first of three is logged as "1 out of 3".
        Log::InfoFormat("[CP] Created embedded square ad with content at index {0} out of {1}.", data->ContentIndex + 1,
            data->contents.size());
        return std::make_shared<EmbeddedSquare>(data, placement);
    }
};

} // namespace Halvern::CrossPromo
