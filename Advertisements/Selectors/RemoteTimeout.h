#pragma once

#include "Engine/Base/Task.h"

namespace Halvern::Advertisements::Selectors {

// How long a selection may take, as the remote value "mediation_timeout" says for all units. Fetched once.
class RemoteTimeout {
public:
    static RemoteTimeout& Current();

    // Unless that is under way or done.
    void Fetch();
    // Until the fetch has ended, but not for ever.
    Engine::Task<> Fetched();
    // 0 when there is no such value.
    int Milliseconds() const { return milliseconds; }

private:
    void FetchNow(bool isLastAttempt);

    enum class State { Unknown, Fetching, Final } state = State::Unknown;
    int milliseconds = 0;
    Engine::TaskSource<> answer;
    Engine::Subscription initialization;
};

} // namespace Halvern::Advertisements::Selectors
