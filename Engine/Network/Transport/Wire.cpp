/*
 * Turns numbers, texts and raw bytes into a sequence of bytes and back. The writer appends to its
 * vector; the reader cuts each value off the front of its span through ReadBytes, which checks the
 * bounds. A failure empties the span, so later reads give zeroes and the caller need ask only
 * once, at the end.
 */
#include "Engine/Network/Transport/Wire.h"

#include "Engine/Base/Text.h"

#include <cmath>
#include <stdexcept>

namespace Engine {
namespace {

constexpr std::size_t LengthWidth = 2;
constexpr std::uint16_t NoText = 0;

void CheckLength(std::size_t length)
{
    if (length > MaxWireLength)
        throw std::length_error("A text or list is too long to be sent.");
}

} // namespace

void ByteWriter::WriteNumber(std::uint64_t number, std::size_t width)
{
    // With a width of 2, 0x0102 becomes 02 01. Bytes above the width are dropped.
    for (std::size_t i = 0; i < width; i++)
        bytes.push_back(static_cast<std::uint8_t>(number >> (8 * i)));
}

void ByteWriter::WriteLength(std::size_t length)
{
    CheckLength(length);
    WriteNumber(length, LengthWidth);
}

void ByteWriter::WriteText(std::string_view text)
{
    CheckLength(text.size());
    // An empty text becomes 1 and so differs from NoText; the longest, 65534, becomes 65535 and
    // still fits.
    WriteNumber(text.size() + 1, LengthWidth);
    bytes.insert(bytes.end(), text.begin(), text.end());
}

void ByteWriter::WriteBytes(std::span<const std::uint8_t> more)
{
    bytes.insert(bytes.end(), more.begin(), more.end());
}

std::uint64_t ByteReader::ReadNumber(std::size_t width)
{
    const auto bytes = ReadBytes(width);
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < bytes.size(); i++)
        number |= std::uint64_t{bytes[i]} << (8 * i);
    return number;
}

std::size_t ByteReader::ReadLength()
{
    const std::size_t length = ReadNumber(LengthWidth);
    // Counts at least one byte for an element, so 5000 elements with 10 bytes left fail before
    // anybody loops over them.
    if (length > rest.size())
        Fail();
    return hasFailed ? 0 : length;
}

std::optional<std::string> ByteReader::ReadText()
{
    const std::size_t length = ReadNumber(LengthWidth);
    // A failed read gives 0 as well, and ends here.
    if (length == NoText)
        return std::nullopt;
    const auto bytes = ReadBytes(length - 1);
    std::string text = RepairUtf8(std::string(bytes.begin(), bytes.end()));
    // At most 65534 bytes were read, so only the repair can exceed this.
    if (text.size() <= MaxWireLength)
        return text;
    Fail();
    return std::nullopt;
}

std::span<const std::uint8_t> ByteReader::ReadBytes(std::size_t count)
{
    if (count > rest.size()) {
        Fail();
        return {};
    }
    const auto bytes = rest.first(count);
    rest = rest.subspan(count);
    return bytes;
}

void ByteReader::Fail()
{
    hasFailed = true;
    rest = {};
}

void WireForm<std::optional<std::string>>::Write(ByteWriter& writer, const std::optional<std::string>& text)
{
    if (text)
        writer.WriteText(*text);
    else
        writer.Write(NoText);
}

Vector3 WireForm<Vector3>::Read(ByteReader& reader)
{
    // Sums and squares of larger ones soon cease to be finite.
    constexpr float Largest = 1e6f;
    // Braces fix the order of these reads, left to right.
    const Vector3 value{reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
    // Comparisons with NaN are false, so it fails too.
    if (std::abs(value.x) <= Largest && std::abs(value.y) <= Largest && std::abs(value.z) <= Largest)
        return value;
    reader.Fail();
    return {};
}

Quaternion WireForm<Quaternion>::Read(ByteReader& reader)
{
    constexpr float Tolerance = 0.01f;
    const Quaternion value{reader.Read<float>(), reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
    // Compares the squared length: a length of 1.004 gives 1.008 and passes, 1.01 gives 1.0201 and
    // fails.
    if (std::abs(value.x * value.x + value.y * value.y + value.z * value.z + value.w * value.w - 1) < Tolerance)
        return value;
    reader.Fail();
    return {};
}

} // namespace Engine
