#pragma once

#include "Core/Services/Interfaces/Advertisements/AdState.h"

#include <concepts>

namespace Halvern::Advertisements {

void LogStateChange(const IAdState& object, AdState newState);
void LogSilentStateChange(const IAdState& object, AdState newState);

// Holds a state and tells of it. It takes over the interface by which others know the object:
//
//     class BoardProvider final : public StateEventBase<IAdUnitProvider<IBannerAdResult>> { ... };
template<std::derived_from<IAdState> Interface = IAdState>
class StateEventBase : public Interface {
public:
    AdState State() const final { return state; }
    Engine::Event<AdState>& StateChanged() final { return stateChanged; }

protected:
    void SetState(AdState newState)
    {
        LogStateChange(*this, newState);
        state = newState;
        stateChanged.Raise(newState);
    }
    void SetStateWithoutNotify(AdState newState)
    {
        LogSilentStateChange(*this, newState);
        state = newState;
    }

private:
    AdState state = AdState::PreInitialization;
    Engine::Event<AdState> stateChanged;
};

} // namespace Halvern::Advertisements
