#pragma once

#include "Engine/Network/NetworkBehaviour.h"

#include <string_view>
#include <tuple>
#include <utility>

namespace Engine {

// A member of a NetworkBehaviour that is called like a function, and runs one of the behaviour's operations on the
// other side in a later frame, on a host too. The arguments are values with a WireForm: pass objects as Ref. A call
// from the wrong side is logged and not sent. The name is a literal, and differs from the others of its behaviour.
template<CallDirection Direction, class... Arguments>
class RemoteCall {
public:
    template<class Behaviour, class Operation>
    RemoteCall(Behaviour& owner, std::string_view name, Operation operation)
        : owner(owner)
        , name(name)
    {
        this->owner.receivers.push_back(
            {Direction, WireId(name), [&owner, operation](ByteReader& reader) {
                 std::tuple<Arguments...> arguments{reader.Read<Arguments>()...};
                 if (reader.IsDone())
                     std::apply([&](Arguments&... values) { (owner.*operation)(std::move(values)...); }, arguments);
             }});
    }
    RemoteCall(const RemoteCall&) = delete;
    RemoteCall& operator=(const RemoteCall&) = delete;

    void operator()(const Arguments&... arguments) const
    {
        ByteWriter writer;
        writer.Write(arguments...);
        owner.Send(Direction, name, writer);
    }

private:
    NetworkBehaviour& owner;
    std::string_view name;
};

// From the client that has authority to the server, which takes it from nobody else: the sender is always
// Identity()->Owner().
template<class... Arguments>
using Command = RemoteCall<CallDirection::ToServer, Arguments...>;

// From the server to every client that observes the object.
template<class... Arguments>
using ClientCall = RemoteCall<CallDirection::ToClients, Arguments...>;

} // namespace Engine
