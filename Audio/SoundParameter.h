#pragma once

#include "Core/Application/EventParameterComponent.h"

#include <string>

namespace Halvern::Audio {

// What an authored event hands to AudioCommands::Play.
class SoundParameter final : public Events::EventParameterComponent {
public:
    std::string soundKey;
};

} // namespace Halvern::Audio
