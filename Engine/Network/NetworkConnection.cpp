/*
 * Sends frames over its Line until it is closed, and closes that line at most once.
 */
#include "Engine/Network/NetworkConnection.h"

#include "Engine/Base/Clock.h"

#include <utility>

namespace Engine {

NetworkConnection::NetworkConnection(int id, Line line)
    : id(id)
    , line(std::move(line))
    , openedAt(Clock::RealTime())
{
}

void NetworkConnection::SendFrame(const ByteWriter& frame)
{
    if (!isClosed)
        line.send(frame.Bytes());
}

void NetworkConnection::Disconnect()
{
    // The flag is set before close runs, so a call back into this connection finds it closed.
    if (!std::exchange(isClosed, true))
        line.close();
}

} // namespace Engine
