#pragma once

#include "Engine/Base/PlainLog.h"

#include <memory>

namespace Engine::PlainLog {

// Hears every entry as well as the sink, as long as the result is kept.
[[nodiscard]] std::shared_ptr<const Sink> Listen(Sink listener);

} // namespace Engine::PlainLog
