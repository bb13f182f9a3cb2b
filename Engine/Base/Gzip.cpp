/*
 * Inflates gzip data from memory through a 64 KiB buffer and returns the content only if zlib
 * reached the end of the stream.
 */
#include "Engine/Base/Gzip.h"

#include <zlib.h>

#include <array>

namespace Engine {

std::optional<std::string> Gunzip(std::string_view compressed)
{
    z_stream stream{};
    constexpr int WithGzipHeader = 16;
    // Adding 16 to the window bits makes zlib expect a gzip header and trailer.
    if (inflateInit2(&stream, MAX_WBITS + WithGzipHeader) != Z_OK)
        return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = static_cast<uInt>(compressed.size());
    std::string content;
    std::array<char, 65536> part;
    int result = Z_OK;
    // Input that is cut off ends the loop with Z_BUF_ERROR, as inflate can make no progress.
    while (result == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(part.data());
        stream.avail_out = part.size();
        result = inflate(&stream, Z_NO_FLUSH);
        content.append(part.data(), part.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END)
        return std::nullopt;
    return content;
}

} // namespace Engine
