/*
 * Copies and checks the stored part of a property and describes it for serialization. Copy needs
 * the property's dynamic type to be described, since it creates the new instance from that
 * description.
 */
#include "Data/PropertyData.h"

#include "Core/Serialization/ReflectionUtility.h"
#include "Data/Serialization/BinarySerializer.h"

#include <stdexcept>

namespace Halvern::Data {

StoredProperty StoredProperty::Copy() const
{
    // A reference, so that typeid below sees the dynamic type and not the interface.
    const ISmartProperty& original = *property;
    std::shared_ptr<ISmartProperty> copy =
        Utility::ReflectionUtility::CreateInstance<ISmartProperty>(Engine::DynamicTypeOf(typeid(original)));
    if (!copy)
        throw std::logic_error("A property of a type that is not described cannot be saved.");
    copy->SetValueFrom(original);
    return {std::move(copy), version};
}

void StoredProperty::Check() const
{
    // The serialized result is dropped; only an exception matters.
    Halvern::Serialization::BinarySerializer::Serialize(Engine::TypeOf<StoredProperty>(), this);
}

void DescribePropertyData(Engine::Types& types)
{
    types.Add<StoredProperty>("Halvern.Data.PropertyData")
        .FormerlyKnownAs("Halvern.Data.PropertyData, Game")
        .Field("property", &StoredProperty::property)
        .Field("version", &StoredProperty::version);
}

} // namespace Halvern::Data
