#pragma once

#include "Game/Base/Names.h"

// Shows one of its children, another one whenever it is switched on.
class RandomChildActivator final : public Component {
public:
    void OnEnabled() override;
};
