#pragma once

#include "Engine/Objects/World.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Halvern {

// The callbacks that others were given to answer, at any time: each is called once, by them or when this gives up. An
// answer that comes after its end reaches nobody. What a callback throws is logged.
template<class Result>
class PendingAnswers {
public:
    using Callback = std::function<void(const Result&)>;

    Callback Expect(Callback callback)
    {
        std::erase_if(waiting, [](const auto& answered) { return !*answered; });
        const auto& own = waiting.emplace_back(std::make_shared<Callback>(std::move(callback)));
        return [own = std::weak_ptr(own)](const Result& result) {
            if (const auto standing = own.lock())
                Answer(*standing, result);
        };
    }
    void GiveUp(const Result& result)
    {
        for (const auto& standing : std::exchange(waiting, {}))
            Answer(*standing, result);
    }

private:
    static void Answer(Callback& standing, const Result& result)
    {
        if (const Callback callback = std::exchange(standing, {}))
            Engine::World::Guard(nullptr, "a callback that waited for its answer", [&] { callback(result); });
    }

    std::vector<std::shared_ptr<Callback>> waiting;
};

} // namespace Halvern
