#pragma once

#include "Engine/Network/Transport/Wire.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>

// What servers and clients say to each other by themselves.
namespace Engine::SessionMessages {

// Keeps other programs and other versions of these messages away. It is no secret.
inline constexpr const char* ConnectionKey = "Vantor session 1";

// The client wants to hear of all objects: at first, and whenever it has loaded a scene.
struct Ready {
    static constexpr std::string_view Name = "Vantor.Ready";
    static constexpr auto WireFields() { return std::tuple(); }
};

struct AddPlayer {
    static constexpr std::string_view Name = "Vantor.AddPlayer";
    static constexpr auto WireFields() { return std::tuple(); }
};

// Either way. The arguments follow.
struct Call {
    static constexpr std::string_view Name = "Vantor.Call";
    std::uint32_t netId = 0;
    std::uint8_t behaviour = 0;
    std::uint64_t callId = 0;
    static constexpr auto WireFields() { return std::tuple(&Call::netId, &Call::behaviour, &Call::callId); }
};

// A new copy sleeps until its State comes, which may refer to objects that were spawned after it.
struct Spawn {
    static constexpr std::string_view Name = "Vantor.Spawn";
    std::uint32_t netId = 0;
    std::uint64_t sceneId = 0;
    std::string templateId;
    Vector3 position;
    Quaternion rotation;
    static constexpr auto WireFields()
    {
        return std::tuple(&Spawn::netId, &Spawn::sceneId, &Spawn::templateId, &Spawn::position, &Spawn::rotation);
    }
};

// What the object is to the client that hears this.
struct Role {
    static constexpr std::string_view Name = "Vantor.Role";
    std::uint32_t netId = 0;
    bool isLocalPlayer = false;
    bool hasAuthority = false;
    static constexpr auto WireFields() { return std::tuple(&Role::netId, &Role::isLocalPlayer, &Role::hasAuthority); }
};

// The state of each behaviour follows.
struct State {
    static constexpr std::string_view Name = "Vantor.State";
    std::uint32_t netId = 0;
    bool isActive = false;
    static constexpr auto WireFields() { return std::tuple(&State::netId, &State::isActive); }
};

// The behaviour's changes follow.
struct Changes {
    static constexpr std::string_view Name = "Vantor.Changes";
    std::uint32_t netId = 0;
    std::uint8_t behaviour = 0;
    static constexpr auto WireFields() { return std::tuple(&Changes::netId, &Changes::behaviour); }
};

// It was destroyed, or the client observes it no longer.
struct Despawn {
    static constexpr std::string_view Name = "Vantor.Despawn";
    std::uint32_t netId = 0;
    static constexpr auto WireFields() { return std::tuple(&Despawn::netId); }
};

} // namespace Engine::SessionMessages
