#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"
#include "Engine/Base/Event.h"

#include <functional>
#include <memory>
#include <string>

namespace Halvern::Data {

class IDataConflict;
class IReadonlyDataContainer;
struct DataConflictResolutionStatus;

// What the data service tells of. A text is the key of the container or of the property.
struct DataEvents {
    using KeyEvent = Engine::Event<const std::string&>;
    using ResultEvent = Engine::Event<const std::string&, const DataOperationResult&>;

    KeyEvent WillInitializeContainer;
    KeyEvent ContainerInitializationSucceeded;
    KeyEvent ContainerInitializationFailed;
    KeyEvent DataFormatError; // The stored data cannot be read; the container refuses to save.

    KeyEvent WillSaveContainer;
    KeyEvent SavingContainerSucceeded;
    KeyEvent SavingContainerFailed;
    ResultEvent SavingContainerFinished; // Before either of the two above.

    KeyEvent PropertyCreated;
    KeyEvent PropertyRemoved;
    KeyEvent PropertyDeleted; // After each PropertyRemoved.

    KeyEvent WillSaveProperty;
    KeyEvent SavingPropertySucceeded;
    KeyEvent SavingPropertyFailed;
    ResultEvent SavingPropertyFinished;
    KeyEvent DataSaveError; // The message of a failed save.

    // Two versions of the data exist. Whoever subscribes chooses one, now or later.
    Engine::Event<const std::shared_ptr<IDataConflict>&> DataConflict;
    Engine::Event<const DataConflictResolutionStatus&> DataConflictResolutionFinished;
    // The older form, for games with one profile: container key, the current and the alternative data, and a call to
    // choose either.
    Engine::Event<const std::string&, IReadonlyDataContainer*, IReadonlyDataContainer*, const std::function<void()>&,
        const std::function<void()>&>
        DataConflictLegacy;
};

} // namespace Halvern::Data
