#pragma once

#include "Engine/Network/NetworkIdentity.h"
#include "Engine/Network/Transport/Wire.h"
#include "Engine/Objects/Component.h"
#include "Engine/Objects/SceneObject.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

namespace Engine {

// A component whose state and calls travel between the peers. It stands on the same object as a NetworkIdentity;
// without one, or outside a session, it is a plain component and all its flags are false.
//
//     class Lamp : public NetworkBehaviour {
//     public:
//         SyncVar<bool> isLit{*this};
//         Command<bool> CmdSwitch{*this, "CmdSwitch", &Lamp::Switch};    // CmdSwitch(true), from the owner.
//         ClientCall<> RpcFlicker{*this, "RpcFlicker", &Lamp::Flicker}; // RpcFlicker(), from the server.
//     };
class NetworkBehaviour : public Component {
public:
    NetworkIdentity* Identity() const { return Object().GetComponent<NetworkIdentity>(); }
    bool IsServer() const;
    bool IsClient() const;
    bool IsLocalPlayer() const;
    bool HasAuthority() const;

    // The synchronised variables that have changed since they were last sent: 1 for the first declared, 2, 4 and so on.
    std::uint64_t DirtyMask() const { return dirtyMask; }
    void ClearDirtyMask() { dirtyMask = 0; }
    // All of them, in the order of their declaration.
    void WriteState(ByteWriter& writer) const;
    void ReadState(ByteReader& reader);
    // The mask, then those that it marks.
    void WriteChanges(ByteWriter& writer) const;
    void ReadChanges(ByteReader& reader);

private:
    template<class T>
    friend class SyncVar;
    template<CallDirection, class... Arguments>
    friend class RemoteCall;
    friend class NetworkIdentity;

    struct Variable {
        void* value;
        void (*write)(const void* value, ByteWriter&);
        void (*read)(void* value, ByteReader&);
    };
    struct Receiver {
        CallDirection direction;
        std::uint64_t id;
        std::function<void(ByteReader&)> run;
    };

    std::uint64_t Add(Variable variable); // Gives its bit.
    void Write(ByteWriter& writer, std::uint64_t mask) const;
    void Read(ByteReader& reader, std::uint64_t mask);
    void Send(CallDirection direction, std::string_view name, const ByteWriter& arguments);
    void Receive(CallDirection direction, std::uint64_t id, ByteReader& arguments);

    std::vector<Variable> variables;
    std::vector<Receiver> receivers;
    std::uint64_t dirtyMask = 0;
};

// A reference travels as the number of its object, and reads as none on a peer that does not know that object.
template<>
struct WireForm<Ref<NetworkIdentity>> {
    static void Write(ByteWriter& writer, const Ref<NetworkIdentity>& identity);
    static Ref<NetworkIdentity> Read(ByteReader& reader);
};

template<>
struct WireForm<Ref<SceneObject>> {
    static void Write(ByteWriter& writer, const Ref<SceneObject>& object);
    static Ref<SceneObject> Read(ByteReader& reader);
};

// T is a NetworkBehaviour.
template<class T>
struct WireForm<Ref<T>> {
    static void Write(ByteWriter& writer, const Ref<T>& behaviour)
    {
        const Ref<NetworkIdentity> identity = behaviour ? behaviour->Identity() : nullptr;
        writer.Write(identity, identity ? identity->PlaceOf(*behaviour) : std::uint8_t{0});
    }
    static Ref<T> Read(ByteReader& reader)
    {
        const auto identity = reader.Read<Ref<NetworkIdentity>>();
        const auto place = reader.Read<std::uint8_t>();
        return identity ? dynamic_cast<T*>(identity->BehaviourAt(place)) : nullptr;
    }
};

} // namespace Engine
