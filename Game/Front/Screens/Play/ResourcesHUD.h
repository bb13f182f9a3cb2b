#pragma once

#include "UI/Windows/HudWindow.h"

// The wallet, over the stores.
class ResourcesHUD final : public Halvern::UI::HudWindow { };
