#include "Core/Services/ServiceChoice.h"

#include "Core/Collections/TopologicalSort.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Text/ClassName.h"
#include "Core/Trees/PropertyTree.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Halvern {
namespace {

using Engine::Type;

// None when the configuration names an unknown type, or the default one is not part of this game.
const Type* FindImplementation(const ServiceTypeKey& key, const PropertyTree& configuration)
{
    const auto configured = configuration.GetProperty(key.typeKey);
    if (!configured || configured->IsNull() || configured->Value().empty())
        return Utility::ReflectionUtility::GetTypeIncludingFormerNames(key.defaultType);
    const Type* type = Utility::ReflectionUtility::GetTypeIncludingFormerNames(configured->Value());
    if (!type)
        Log::ErrorFormat(
            "The reflected type {0} was not found in Assembly. This might have happened because of namespace "
            "change. Please verify your 'Services Facade Config'",
            configured->Value());
    return type;
}

const Type& IdentifyingTypeOf(const Type& type)
{
    for (const Type::Base& base : type.Bases()) {
        if (base.type->FindMark<ServiceIdentifyingType>())
            return *base.type;
        if (const Type& inherited = IdentifyingTypeOf(*base.type); &inherited != base.type)
            return inherited;
    }
    return type;
}

// An interface whose module is not part of this program has no description.
std::string NameOf(const Type& type)
{
    return type.FullName().empty() ? FullClassName(type.CppType()) : type.FullName();
}

class StartOrder {
public:
    StartOrder(std::vector<Service>& services, const std::vector<const Type*>& standardTypes)
        : standardTypes(standardTypes)
    {
        for (Service& service : services)
            all.push_back(&service);
    }

    // Empty when a service lacks what it requires. Throws std::runtime_error for a cycle.
    std::vector<Service*> Sort()
    {
        auto sorted = TopologicalSort<Service>(all, [this](Service& service) { return DependenciesOf(service); }, true);
        return isComplete ? sorted : std::vector<Service*>();
    }

private:
    std::vector<Service*> DependenciesOf(const Service& service)
    {
        const auto* after = service.type->FindMark<InitializeAfterServiceList>();
        const auto* required = service.type->FindMark<RequiredServiceList>();
        std::vector<Service*> dependencies;
        if (after)
            Add(after->types, dependencies);
        if (required)
            Add(required->types, dependencies);
        else if (!after)
            Add(standardTypes, dependencies);
        if (required)
            Check(service, required->types);
        return dependencies;
    }

    void Add(const std::vector<const Type*>& types, std::vector<Service*>& dependencies) const
    {
        std::copy_if(all.begin(), all.end(), std::back_inserter(dependencies), [&](const Service* service) {
            return std::any_of(types.begin(), types.end(), [&](const Type* type) { return service->IsKnownAs(type); });
        });
    }

    void Check(const Service& service, const std::vector<const Type*>& required)
    {
        std::string missing;
        std::string redundant;
        for (const Type* type : required) {
            std::vector<Service*> found;
            Add({type}, found);
            if (found.empty())
                missing += Format("{0}'{1}'", missing.empty() ? "" : ", ", NameOf(*type));
            if (found.size() < 2)
                continue;
            redundant += Format("\n'{0}': ", *type);
            for (const Service* implementation : found)
                redundant += Format("'{0}', ", *implementation);
        }
        if (missing.empty() && redundant.empty())
            return;
        isComplete = false;
        Log::ErrorFormat(
            "Cannot Initialize Core. Services required by '{0}' are not set up correctly.{1}{2}\nCheck Service "
            "Facade Config Node, install missing services or remove redundant implementations of services.",
            service, missing.empty() ? "" : "\nMissing required services: " + missing + ".",
            redundant.empty() ? "" : "\nRedundant implementations found of required service types:" + redundant);
    }

    const std::vector<const Type*>& standardTypes;
    std::vector<Service*> all;
    bool isComplete = true;
};

} // namespace

std::optional<std::vector<Service>> ChooseServices(
    const std::vector<const Type*>& types, const PropertyTree& configuration)
{
    std::vector<const Type*> standardTypes;
    std::copy_if(types.begin(), types.end(), std::back_inserter(standardTypes),
        [](const Type* type) { return type->FindMark<ServiceTypeKey>(); });

    std::vector<Service> services;
    for (const Type* type : types) {
        // What others derive from is an interface, whether it says so or not.
        const auto derives = [type](const Type* other) { return other != type && other->Is(*type); };
        if (!type->IsInterface() && !type->CanCreate() && std::ranges::none_of(types, derives))
            Log::ErrorFormat("The service '{0}' cannot be made: it has to override all that its interface leaves open, "
                             "and needs a constructor without arguments.",
                *type);
        const bool isStandard = std::any_of(
            standardTypes.begin(), standardTypes.end(), [&](const Type* standard) { return type->Is(*standard); });
        if (type->CanCreate() && !isStandard)
            services.push_back({type, &IdentifyingTypeOf(*type), nullptr});
    }
    for (const Type* standard : standardTypes) {
        if (const Type* type = FindImplementation(*standard->FindMark<ServiceTypeKey>(), configuration))
            services.push_back({type, standard, nullptr});
    }

    try {
        const std::vector<Service*> order = StartOrder(services, standardTypes).Sort();
        if (order.size() < services.size())
            return std::nullopt;
        std::vector<Service> sorted;
        for (Service* service : order)
            sorted.push_back(std::move(*service));
        return sorted;
    } catch (const std::exception& cycle) {
        Log::ErrorFormat(
            "Core initialization failed. Cyclic dependency between services found. Details can be found in "
            "inner exception:\n'{0}'",
            std::string(cycle.what()));
        return std::nullopt;
    }
}

} // namespace Halvern
