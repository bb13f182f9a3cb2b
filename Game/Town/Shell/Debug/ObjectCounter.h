#pragma once

#include "Game/Base/Names.h"

// Reports every few seconds how many objects the scenes hold.
class ObjectCounter final : public Component {
public:
    void OnStart() override { CallLater(&ObjectCounter::Report, 3, 3); }

private:
    void Report();
};
