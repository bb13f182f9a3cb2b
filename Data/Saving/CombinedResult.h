#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace Halvern::Data {

// One answer for several operations that run side by side, given when the last of them has answered.
class CombinedResult {
public:
    // The header begins the details of a failure; each operation that failed adds its line.
    CombinedResult(int operations, std::string header, DataCallback callback)
        : operationsLeft(operations)
        , header(std::move(header))
        , callback(std::move(callback))
    {
        if (operationsLeft == 0)
            Answer(this->callback, combined);
    }

    void Add(const DataOperationResult& result, const std::string& line)
    {
        if (!result.isSuccess) {
            if (combined.isSuccess)
                combined = DataOperationResult::Failure(DataErrorCodes::CombinedOperationFailed, header);
            combined.errorDetails += line;
        }
        if (--operationsLeft == 0)
            Answer(callback, combined);
    }

private:
    int operationsLeft;
    std::string header;
    DataCallback callback;
    DataOperationResult combined;
};

} // namespace Halvern::Data
