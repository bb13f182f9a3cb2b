/*
 * Carries a behaviour's synchronised variables and remote calls over the wire. Each variable owns
 * one bit of a 64-bit mask, and Write and Read walk the variables in the order in which they were
 * added, so both peers must declare the same ones alike. Send checks who may call, then frames the
 * object's number, the behaviour's place and the WireId of the name; Receive picks the receiver
 * that fits on the other side. References travel as object numbers.
 */
#include "Engine/Network/NetworkBehaviour.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Network/NetworkClient.h"
#include "Engine/Network/NetworkServer.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>

#include <stdexcept>

namespace Engine {
namespace {

constexpr std::size_t MostVariables = 64;
constexpr std::uint64_t AllVariables = ~std::uint64_t{0};

std::uint64_t BitOf(std::size_t place)
{
    return std::uint64_t{1} << place;
}

} // namespace

bool NetworkBehaviour::IsServer() const
{
    const NetworkIdentity* identity = Identity();
    return identity && identity->IsServer();
}

bool NetworkBehaviour::IsClient() const
{
    const NetworkIdentity* identity = Identity();
    return identity && identity->IsClient();
}

bool NetworkBehaviour::IsLocalPlayer() const
{
    const NetworkIdentity* identity = Identity();
    return identity && identity->IsLocalPlayer();
}

bool NetworkBehaviour::HasAuthority() const
{
    const NetworkIdentity* identity = Identity();
    return identity && identity->HasAuthority();
}

std::uint64_t NetworkBehaviour::Add(Variable variable)
{
    // The 64th variable gets bit 63. One more would shift by the full width of the mask, which C++
    // leaves undefined.
    if (variables.size() == MostVariables)
        throw std::logic_error("A behaviour has more synchronised variables than its mask has bits.");
    variables.push_back(variable);
    return BitOf(variables.size() - 1);
}

void NetworkBehaviour::WriteState(ByteWriter& writer) const
{
    Write(writer, AllVariables);
}

void NetworkBehaviour::ReadState(ByteReader& reader)
{
    Read(reader, AllVariables);
}

// With the first and third variable changed, the mask is 1 + 4 = 5, and the first value and then
// the third follow it. Writing leaves the mask as it is; ClearDirtyMask resets it.
void NetworkBehaviour::WriteChanges(ByteWriter& writer) const
{
    writer.Write(dirtyMask);
    Write(writer, dirtyMask);
}

void NetworkBehaviour::ReadChanges(ByteReader& reader)
{
    Read(reader, reader.Read<std::uint64_t>());
}

void NetworkBehaviour::Write(ByteWriter& writer, std::uint64_t mask) const
{
    for (std::size_t i = 0; i < variables.size(); i++) {
        if (mask & BitOf(i))
            variables[i].write(variables[i].value, writer);
    }
}

void NetworkBehaviour::Read(ByteReader& reader, std::uint64_t mask)
{
    for (std::size_t i = 0; i < variables.size(); i++) {
        if (mask & BitOf(i))
            variables[i].read(variables[i].value, reader);
    }
}

void NetworkBehaviour::Send(CallDirection direction, std::string_view name, const ByteWriter& arguments)
{
    const bool isCommand = direction == CallDirection::ToServer;
    if (isCommand ? !HasAuthority() : !IsServer())
        return PlainLog::Warning(fmt::format("{} of \"{}\" was not sent: only {} may send it.", name, Object().Path(),
            isCommand ? "its owner" : "its server"));
    // Both checks above fail without a NetworkIdentity, so the pointer is not null here.
    NetworkIdentity& identity = *Identity();
    ByteWriter frame = FrameOf(SessionMessages::Call{identity.netId, identity.PlaceOf(*this), WireId(name)});
    frame.WriteBytes(arguments.Bytes());
    if (isCommand)
        identity.client->Connection()->SendFrame(frame);
    else
        identity.server->SendCall(identity, frame);
}

void NetworkBehaviour::Receive(CallDirection direction, std::uint64_t id, ByteReader& arguments)
{
    for (const Receiver& receiver : receivers) {
        if (receiver.direction == direction && receiver.id == id)
            return receiver.run(arguments);
    }
    // No receiver fits both direction and id. Nothing is returned to the caller, so the failed
    // reader is what tells of it.
    arguments.Fail();
}

void WireForm<Ref<NetworkIdentity>>::Write(ByteWriter& writer, const Ref<NetworkIdentity>& identity)
{
    writer.Write(identity ? identity->NetId() : 0);
}

Ref<NetworkIdentity> WireForm<Ref<NetworkIdentity>>::Read(ByteReader& reader)
{
    const auto netId = reader.Read<std::uint32_t>();
    // The number 0 stands for no object. A reader without a receiving peer has nowhere to look a
    // number up, so it gives none too.
    return reader.Receiver() && netId != 0 ? reader.Receiver()->Find(netId) : nullptr;
}

void WireForm<Ref<SceneObject>>::Write(ByteWriter& writer, const Ref<SceneObject>& object)
{
    // An object without a NetworkIdentity has no number, so it travels as none.
    writer.Write(Ref(object ? object->GetComponent<NetworkIdentity>() : nullptr));
}

Ref<SceneObject> WireForm<Ref<SceneObject>>::Read(ByteReader& reader)
{
    const auto identity = reader.Read<Ref<NetworkIdentity>>();
    return identity ? &identity->Object() : nullptr;
}

void DescribeNetworkBehaviour(Types& types)
{
    types.Add<NetworkBehaviour>("NetworkBehaviour").Base<Component>();
}

} // namespace Engine
