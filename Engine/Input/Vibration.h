#pragma once

namespace Engine {

// Shakes the device for a moment. A desktop has nothing to shake.
inline void Vibrate() { }

} // namespace Engine
