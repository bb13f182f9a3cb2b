#pragma once

#include "Core/Host/PendingAnswers.h"
#include "Core/Services/Interfaces/DataOperationResult.h"

namespace Halvern::Data {

// What the service expects from a store. When it stops, the rest has failed.
class StoreAnswers : public PendingAnswers<DataOperationResult> {
public:
    void GiveUp()
    {
        PendingAnswers::GiveUp(DataOperationResult::Failure(
            DataErrorCodes::CannotSaveData, "The service has stopped before the store has answered."));
    }
};

} // namespace Halvern::Data
