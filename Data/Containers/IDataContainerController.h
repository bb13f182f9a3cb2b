#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"
#include "Core/Trees/SmartProperty.h"

#include <memory>
#include <string>

namespace Halvern::Data {

// What a provider may do with the properties of its container, also before the service runs.
class IDataContainerController {
public:
    virtual ~IDataContainerController() = default;

    // None, after an error is logged, when the key holds another type.
    template<class T>
    std::shared_ptr<SmartProperty<T>> GetProperty(const std::string& key)
    {
        return std::dynamic_pointer_cast<SmartProperty<T>>(GetProperty(key, std::make_shared<SmartProperty<T>>()));
    }
    // Written when the call returns.
    virtual void SaveProperty(const std::string& propertyKey, DataCallback callback) = 0;

private:
    virtual std::shared_ptr<ISmartProperty> GetProperty(
        const std::string& key, std::shared_ptr<ISmartProperty> initial) = 0;
};

} // namespace Halvern::Data
