#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"

#include <memory>
#include <utility>
#include <vector>

namespace Halvern::Data {

// The callbacks that others were given to answer, at any time: each is called once, by them or, with a failure, when
// this gives up. An answer that comes after its end reaches nobody.
class PendingAnswers {
public:
    DataCallback Expect(DataCallback callback)
    {
        std::erase_if(waiting, [](const auto& answered) { return !*answered; });
        const auto& own = waiting.emplace_back(std::make_shared<DataCallback>(std::move(callback)));
        return [own = std::weak_ptr(own)](const DataOperationResult& result) {
            if (const auto standing = own.lock())
                Answer(std::exchange(*standing, {}), result);
        };
    }
    void GiveUp()
    {
        for (const auto& standing : std::exchange(waiting, {}))
            Answer(std::exchange(*standing, {}),
                DataOperationResult::Failure(
                    DataErrorCodes::CannotSaveData, "The service has stopped before the store has answered."));
    }

private:
    std::vector<std::shared_ptr<DataCallback>> waiting;
};

} // namespace Halvern::Data
