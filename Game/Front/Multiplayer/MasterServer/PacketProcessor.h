#pragma once

#include "Engine/Network/Transport/UdpEndpoint.h"
#include "Engine/Network/Transport/Wire.h"

#include <functional>
#include <map>
#include <optional>
#include <vector>

namespace MasterServer {

// Writes packets behind the 64-bit id of their name, and finds the handlers of those that it reads.
class PacketProcessor {
public:
    // Hands one packet to its handler, as from this peer.
    using Delivery = std::function<void(Engine::PeerId)>;

    template<class T>
    static void Write(Engine::ByteWriter& writer, const T& packet)
    {
        writer.Write(IdOf<T>, packet);
    }

    // In place of the handler that these packets had.
    template<class T>
    void Subscribe(std::function<void(const T&, Engine::PeerId)> handler)
    {
        readers[IdOf<T>] = [handler = std::move(handler)](Engine::ByteReader& reader) -> Delivery {
            return std::bind_front(handler, reader.Read<T>());
        };
    }

    // Packets that stand back to back. None at all when one of them has no handler or is cut short.
    std::optional<std::vector<Delivery>> ReadAll(Engine::UdpEndpoint::Packet bytes) const;

private:
    template<class T>
    static constexpr std::uint64_t IdOf = Engine::WireId(T::FullName);

    std::map<std::uint64_t, std::function<Delivery(Engine::ByteReader&)>> readers;
};

} // namespace MasterServer
