/*
 * Keeps a list of listeners for each world, in the order they were enabled. Nothing is removed on
 * disabling: Current first drops those that are gone or switched off, then takes the front one.
 */
#include "Engine/Sound/AudioListener.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <vector>

namespace Engine {
namespace {

struct Listeners {
    std::vector<Ref<AudioListener>> all;
};

} // namespace

void AudioListener::OnEnabled()
{
    World::Current().Room<Listeners>().all.emplace_back(this);
}

AudioListener* AudioListener::Current()
{
    auto& all = World::Current().Room<Listeners>().all;
    std::erase_if(all, [](const auto& listener) { return !listener || !listener->IsActiveAndEnabled(); });
    return all.empty() ? nullptr : all.front().Get();
}

void DescribeAudioListener(Types& types)
{
    types.Add<AudioListener>("AudioListener").Base<Component>();
}

} // namespace Engine
