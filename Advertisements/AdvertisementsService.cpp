/*
 * Builds one controller per ad result type and hands it out by that type. Creation runs once, when
 * the service starts or at the first lookup, since FindController calls Initialize itself. A type
 * whose controller cannot be made is left out of the list, so a lookup for it ends in null while
 * the other units go on working. Selectors, by contrast, are created anew for each request and
 * belong to the caller.
 */
#include "Advertisements/AdvertisementsService.h"

#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"
#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"

#include <stdexcept>

namespace Halvern::Advertisements {
namespace {

std::unique_ptr<IAdUnitControllerBase> CreateController(const Engine::Type& resultType)
{
    const auto classes = Engine::Types::Registry().Deriving(*resultType.FindMark<AdUnitName>()->controllerType);
    if (classes.size() > 1) {
        Log::InfoFormat("[{0}:{1}] Multiple controller types found for {2},", "AdvertisementsService", "Initialize",
            resultType.ShortName());
    }
    return ReflectionUtility::CreateInstance<IAdUnitControllerBase>(classes.front());
}

} // namespace

void AdvertisementsService::Initialize()
{
    // The flag is set before a controller exists, so a call that comes back here from a
    // controller's own Initialize returns at once instead of building the list twice.
    if (std::exchange(areUnitsMade, true))
        return;
    for (const Engine::Type* resultType : GetAdResultTypes()) {
        try {
            auto controller = CreateController(*resultType);
            if (!controller) {
                Log::InfoFormat("[{0}] Controller not created for {1}", "AdvertisementsService", *resultType);
                continue;
            }
            controller->Initialize();
            // Comes after the controller's Initialize: one that throws there is not kept, and the
            // loop goes on with the next type.
            units.push_back({resultType, std::move(controller)});
        } catch (...) {
            Log::ErrorFormat("[{0}] Without {1} advertisements: {2}", "AdvertisementsService",
                GetAdUnitName(*resultType), Exceptions::Current());
        }
    }
    if (auto* host = Core::GetService<Vantor::IStagehandHostService>())
        quitting = host->ApplicationQuit().Subscribe([this] { Deinitialize(); });
}

void AdvertisementsService::Deinitialize()
{
    // The controllers stay in the list, so pointers given out by FindController remain valid.
    for (const Unit& unit : units)
        unit.controller->Deinitialize();
}

IAdUnitControllerBase* AdvertisementsService::FindController(const Engine::Type& resultType)
{
    Initialize();
    for (const Unit& unit : units) {
        // Compared by address: the caller must pass the same Type object that GetAdResultTypes
        // gave.
        if (unit.resultType == &resultType)
            return unit.controller.get();
    }
    Log::InfoFormat("[{0}:{1}] could not find an instance of controller for result type {2}", "AdvertisementsService",
        "GetAdUnitController", resultType.ShortName());
    return nullptr;
}

std::unique_ptr<ISelector> AdvertisementsService::GetSelector(const Engine::Type& resultType)
{
    const Engine::Type* type = AdvertisementsConfigNode::Current().GetSelectorTypeForAdUnit(resultType);
    auto selector = ReflectionUtility::CreateInstance<ISelector>(type);
    if (selector) {
        selector->PrepareAdUnit(resultType);
    } else {
        Exceptions::Throw(std::runtime_error(Format("[{0}:{1}] Failed creating selector instance of '{2}'. Please "
                                                    "ensure selector type is set to {3}",
            "AdvertisementsService", "GetSelector", type ? type->FullName() : "",
            AdvertisementsConfigNode::PatternSelectorTypeName)));
    }
    return selector;
}

void DescribeService(Engine::Types& types)
{
    // The order matters for the host: Initialize asks for it just once, so the quit event of a
    // host that came later would go unheard.
    types.Add<AdvertisementsService>("Halvern.Advertisements.AdvertisementsService")
        .Base<IAdvertisementsService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Vantor::IStagehandHostService, Attribution::IAttributionService,
            Privacy::IConsentService, UserJourney::IUserJourneyService>());
}

} // namespace Halvern::Advertisements
