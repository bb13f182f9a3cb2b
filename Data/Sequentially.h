#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Halvern::Data {

// Takes a step for each item, the next one when the last has answered. The first failure ends it and is the answer.
template<class T>
void RunSequentially(
    std::vector<T> items, std::function<void(const T&, DataCallback)> step, const DataCallback& callback)
{
    struct Run : std::enable_shared_from_this<Run> {
        std::vector<T> items;
        std::function<void(const T&, DataCallback)> step;
        DataCallback callback;
        std::size_t next = 0;

        void Continue(const DataOperationResult& result)
        {
            if (result.isSuccess && next < items.size())
                return step(
                    items[next++], [run = this->shared_from_this()](const auto& answer) { run->Continue(answer); });
            Answer(callback, result.isSuccess ? DataOperationResult() : result);
        }
    };
    const auto run = std::make_shared<Run>();
    run->items = std::move(items);
    run->step = std::move(step);
    run->callback = callback;
    run->Continue({});
}

} // namespace Halvern::Data
