#pragma once

#include "Engine/Network/InterestManagement.h"

// Lets a client hear of nothing but what it owns. Not for the game's own host.
class CustomInterestManagement final : public Engine::InterestManagement {
public:
    bool OnCheckObserver(Engine::NetworkIdentity&, Engine::NetworkConnection&) override { return false; }
    void OnRebuildObservers(Engine::NetworkIdentity&, std::vector<Engine::NetworkConnection*>&) override { }
};
