#pragma once

#include "Data/Containers/DataContainerController.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Data {

// The running containers, in the order in which they were configured.
using DataContainerControllers = std::vector<std::unique_ptr<DataContainerController>>;

// None when there is no such container.
inline DataContainerController* FindController(
    const DataContainerControllers& controllers, const std::string& containerKey)
{
    for (const auto& controller : controllers) {
        if (controller->Key() == containerKey)
            return controller.get();
    }
    return nullptr;
}

} // namespace Halvern::Data
