/*
 * Words the warnings for a repeated start or stop, naming the service by its dynamic class and not
 * by the interface through which it was passed.
 */
#include "Core/Services/CoreService.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/TypeOf.h"

namespace Halvern {
namespace {

std::string NameOf(const ICoreService& service)
{
    const Engine::Type* type = Engine::DynamicTypeOf(typeid(service));
    // Without an Engine type, the implementation-defined spelling from typeid is logged.
    return type ? type->FullName() : typeid(service).name();
}

} // namespace

void WarnAlreadyInitialized(const ICoreService& service)
{
    Log::WarningFormat("Cannot initialize service of type '{0}'. It's already initialized.", NameOf(service));
}

void WarnNotInitialized(const ICoreService& service)
{
    Log::WarningFormat("Cannot deinitialize service of type '{0}'. It is not initialized.", NameOf(service));
}

} // namespace Halvern
