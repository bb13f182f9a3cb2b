#pragma once

#include <functional>

// Work that leaves the main thread: decoding, file work, saves. A stepped frame waits for it, so that runs without a
// screen are exact. What is bound to the network does not belong here.
namespace Engine::Background {

// Any thread. Runs on one of a few worker threads; done, if given, follows on the main thread.
void Run(std::function<void()> work, std::function<void()> done = {});

// Until everything that was begun has ended; what it posted to the main thread waits there.
void Wait();

} // namespace Engine::Background
