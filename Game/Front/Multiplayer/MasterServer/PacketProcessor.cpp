/*
 * Turns a datagram into calls that the caller makes later, so no handler runs unless the whole of
 * it could be read.
 */
#include "Game/Front/Multiplayer/MasterServer/PacketProcessor.h"

namespace MasterServer {

std::optional<std::vector<PacketProcessor::Delivery>> PacketProcessor::ReadAll(Engine::UdpEndpoint::Packet bytes) const
{
    std::vector<Delivery> deliveries;
    Engine::ByteReader reader(bytes);
    while (reader.Remaining() > 0) {
        const auto known = readers.find(reader.Read<std::uint64_t>());
        // The length of an unknown packet is unknown too, so nothing behind it could be found.
        if (known == readers.end())
            return std::nullopt;
        deliveries.push_back(known->second(reader));
    }
    return reader.HasFailed() ? std::nullopt : std::optional(std::move(deliveries));
}

} // namespace MasterServer
