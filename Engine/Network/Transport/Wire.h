#pragma once

#include "Engine/Base/Vectors.h"

#include <bit>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

// Values as bytes. Numbers and enumerations have their own width, the least significant byte first; a bool is one byte.
// A text is 16 bits that hold its length + 1, then UTF-8; 0 stands for no text, which a std::optional tells from an
// empty one. A list is 16 bits of length, then its elements. A record is the fields that it names:
//
//     struct Greeting {
//         int times = 0;
//         std::string text;
//         static constexpr auto WireFields() { return std::tuple(&Greeting::times, &Greeting::text); }
//     };
namespace Engine {

class NetworkPeer;

// Has `static void Write(ByteWriter&, const T&)` and `static T Read(ByteReader&)`.
template<class T>
struct WireForm;

// The most bytes of a text, and the most elements of a list.
inline constexpr std::size_t MaxWireLength = 65534;

// What stands for a name on the wire: its 64-bit FNV-1a hash. The name is ASCII.
constexpr std::uint64_t WireId(std::string_view name)
{
    std::uint64_t hash = 14695981039346656037u;
    for (const char character : name)
        hash = (hash ^ static_cast<std::uint8_t>(character)) * 1099511628211u;
    return hash;
}

// Puts values one after the other. Throws std::length_error for a text or list that is longer than MaxWireLength.
class ByteWriter {
public:
    template<class... Values>
    void Write(const Values&... values)
    {
        (WireForm<Values>::Write(*this, values), ...);
    }
    void WriteNumber(std::uint64_t number, std::size_t width);
    void WriteLength(std::size_t length);
    void WriteText(std::string_view text);
    void WriteBytes(std::span<const std::uint8_t> more);

    const std::vector<std::uint8_t>& Bytes() const { return bytes; }
    void Reset() { bytes.clear(); }

private:
    std::vector<std::uint8_t> bytes;
};

// Reads bytes that nobody has checked, and does not own them. It never throws and never reads past their end: once
// something does not fit it has failed, and gives zeroes and empty texts. Ask HasFailed before using what was read.
class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> bytes, const NetworkPeer* receiver = nullptr)
        : rest(bytes)
        , receiver(receiver)
    {
    }

    template<class T>
    T Read()
    {
        return WireForm<T>::Read(*this);
    }
    std::uint64_t ReadNumber(std::size_t width);
    // Of a list. Fails when fewer bytes are left than it claims to have elements.
    std::size_t ReadLength();
    // Broken UTF-8 is repaired. Fails when that makes the text too long to be written again.
    std::optional<std::string> ReadText();
    std::span<const std::uint8_t> ReadBytes(std::size_t count);

    std::size_t Remaining() const { return rest.size(); }
    bool HasFailed() const { return hasFailed; }
    // Everything was read, and it all fitted.
    bool IsDone() const { return !hasFailed && rest.empty(); }
    void Fail();
    // Knows the objects that references lead to.
    const NetworkPeer* Receiver() const { return receiver; }

private:
    std::span<const std::uint8_t> rest;
    const NetworkPeer* receiver;
    bool hasFailed = false;
};

template<class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
struct WireForm<T> {
    static void Write(ByteWriter& writer, T value) { writer.WriteNumber(static_cast<std::uint64_t>(value), sizeof(T)); }
    static T Read(ByteReader& reader) { return static_cast<T>(reader.ReadNumber(sizeof(T))); }
};

template<std::floating_point T>
struct WireForm<T> {
    using Bits = std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>;
    static void Write(ByteWriter& writer, T value) { writer.Write(std::bit_cast<Bits>(value)); }
    static T Read(ByteReader& reader) { return std::bit_cast<T>(reader.Read<Bits>()); }
};

template<>
struct WireForm<std::string> {
    static void Write(ByteWriter& writer, const std::string& text) { writer.WriteText(text); }
    static std::string Read(ByteReader& reader) { return reader.ReadText().value_or(""); }
};

template<>
struct WireForm<std::optional<std::string>> {
    static void Write(ByteWriter& writer, const std::optional<std::string>& text);
    static std::optional<std::string> Read(ByteReader& reader) { return reader.ReadText(); }
};

// Reading fails for one with a component that is no number, or lies beyond a million.
template<>
struct WireForm<Vector3> {
    static void Write(ByteWriter& writer, const Vector3& value) { writer.Write(value.x, value.y, value.z); }
    static Vector3 Read(ByteReader& reader);
};

// Reading fails for one that is no rotation.
template<>
struct WireForm<Quaternion> {
    static void Write(ByteWriter& writer, const Quaternion& value) { writer.Write(value.x, value.y, value.z, value.w); }
    static Quaternion Read(ByteReader& reader);
};

template<class T>
struct WireForm<std::vector<T>> {
    static void Write(ByteWriter& writer, const std::vector<T>& list)
    {
        writer.WriteLength(list.size());
        for (const T& element : list)
            writer.Write(element);
    }
    static std::vector<T> Read(ByteReader& reader)
    {
        std::vector<T> list;
        for (std::size_t left = reader.ReadLength(); left > 0 && !reader.HasFailed(); left--)
            list.push_back(reader.Read<T>());
        return list;
    }
};

// What the record does not name is as in a new one after reading.
template<class T>
    requires requires { T::WireFields(); }
struct WireForm<T> {
    static void Write(ByteWriter& writer, const T& record)
    {
        std::apply([&](auto... fields) { writer.Write(record.*fields...); }, T::WireFields());
    }
    static T Read(ByteReader& reader)
    {
        T record{};
        std::apply(
            [&](auto... fields) {
                ((record.*fields = reader.Read<std::remove_cvref_t<decltype(record.*fields)>>()), ...);
            },
            T::WireFields());
        return record;
    }
};

} // namespace Engine
