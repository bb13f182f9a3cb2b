/*
 * Offers the binary format and JSON behind one interface that deals in texts. Binary data passes
 * through Base64 on its way out and back; JSON goes straight to and from the functions in Json.
 * The last function enters both classes under the names by which they can be found.
 */
#include "Data/Serialization/DataSerializers.h"

#include "Core/Serialization/Json.h"
#include "Data/Serialization/BinarySerializer.h"
#include "Engine/Types/Types.h"

#include <openssl/evp.h>

namespace Halvern::Data {
namespace Serialization {

using Halvern::Serialization::BinaryFormatException;
using Halvern::Serialization::BinarySerializer;

namespace {

std::string ToBase64(std::string_view bytes)
{
    // Each three bytes begun take four characters: 4 bytes make 8.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    // Writes a terminating zero too, where the string has its own.
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
        static_cast<int>(bytes.size()));
    return text;
}

std::string FromBase64(std::string_view text)
{
    std::string bytes(text.size() / 4 * 3, '\0');
    // For an empty text npos wraps round to a padding of 0. A text of nothing but signs counts
    // them all and is refused below if there are more than 2.
    const std::size_t padding = text.size() - text.find_last_not_of('=') - 1;
    // The length is checked first, so that the decoded bytes fit the buffer exactly. The decoder
    // drops white space at the ends, which shows as a smaller count and is refused too.
    if (text.size() % 4 != 0 || padding > 2
        || EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
               reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()))
            != static_cast<int>(bytes.size()))
        throw BinaryFormatException("The text is no Base64.");
    // The decoder counts padding as zero bytes: QQ== gives three, of which one remains.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

} // namespace

std::string BinaryDataSerializer::Serialize(const Engine::Type& type, const void* value) const
{
    return ToBase64(BinarySerializer::Serialize(type, value));
}

void BinaryDataSerializer::Deserialize(const Engine::Type& type, void* value, std::string_view text) const
{
    // The decoded string lives until the call returns, so the view of it stays valid throughout.
    BinarySerializer::Deserialize(type, value, FromBase64(text));
}

std::string JsonDataSerializer::Serialize(const Engine::Type& type, const void* value) const
{
    return Json::SerializeToString(type, value);
}

void JsonDataSerializer::Deserialize(const Engine::Type& type, void* value, std::string_view text) const
{
    Json::DeserializeInto(type, value, *Json::GetPropertyTreeFromJson(text));
}

} // namespace Serialization

void DescribeSerializers(Engine::Types& types)
{
    // Configurations name an implementation, so these texts must stay in step with them.
    types.Add<IDataSerializer>("Halvern.Data.IDataSerializer").Interface();
    types.Add<Serialization::BinaryDataSerializer>("Halvern.Data.Serialization.BinaryDataSerializer")
        .Base<IDataSerializer>();
    types.Add<Serialization::JsonDataSerializer>("Halvern.Data.Serialization.JsonDataSerializer")
        .Base<IDataSerializer>();
}

} // namespace Halvern::Data
