#pragma once

// The player's switches, kept between runs.
namespace Settings {

// On unless the player has switched it off.
bool AudioEnabled();

} // namespace Settings
