/*
 * Declares the messages as plain structs that describe themselves. PacketProcessor hashes FullName
 * into the id that stands ahead of a packet, and WireFields lists pointers to the members that
 * travel. Most questions have an answer of their own type, and structured content such as
 * instances or an inventory goes as one JSON text.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

// What the master server and its clients say to each other. The server knows a packet by its FullName and reads the
// fields in this order, so neither may change.
namespace MasterServer {

// The wire tells no text from an empty one.
using Text = std::optional<std::string>;

// One byte on the wire, numbered by position: AccountCreation is 0 and Authorization 1. A new
// value belongs at the end, or the old ones change their meaning.
enum class AuthRequestType : std::uint8_t { AccountCreation, Authorization };

// Serves both kinds of request, told apart by Type. The default is AccountCreation, so an
// authorization has to set it.
struct AuthRequestPacket {
    static constexpr std::string_view FullName = "MasterServer.AuthRequestPacket";
    int ClientVersion = 0;
    AuthRequestType Type = AuthRequestType::AccountCreation;
    Text Username;
    Text Email;
    Text EncryptedPassword;
    static constexpr auto WireFields()
    {
        return std::tuple(&AuthRequestPacket::ClientVersion, &AuthRequestPacket::Type, &AuthRequestPacket::Username,
            &AuthRequestPacket::Email, &AuthRequestPacket::EncryptedPassword);
    }
};

// Code is a bare byte, and Token may be absent, which differs from an empty one.
struct AuthResponsePacket {
    static constexpr std::string_view FullName = "MasterServer.AuthResponsePacket";
    std::uint8_t Code = 0;
    Text Token;
    static constexpr auto WireFields() { return std::tuple(&AuthResponsePacket::Code, &AuthResponsePacket::Token); }
};

// The token alone says whose data is wanted; no id or name goes with it.
struct AccountDataRequestPacket {
    static constexpr std::string_view FullName = "MasterServer.AccountDataRequestPacket";
    Text Token;
    static constexpr auto WireFields() { return std::tuple(&AccountDataRequestPacket::Token); }
};

// Id, Funds, Nutrition and ExperiencePoints are all int, so two of them swapped in WireFields
// would still read without failure, but into the wrong members.
struct AccountDataResponsePacket {
    static constexpr std::string_view FullName = "MasterServer.AccountDataResponsePacket";
    Text Token;
    int Id = 0;
    Text Username;
    std::uint8_t Status = 0;
    int Funds = 0;
    bool OwnsProperty = false;
    int Nutrition = 0;
    int ExperiencePoints = 0;
    static constexpr auto WireFields()
    {
        return std::tuple(&AccountDataResponsePacket::Token, &AccountDataResponsePacket::Id,
            &AccountDataResponsePacket::Username, &AccountDataResponsePacket::Status, &AccountDataResponsePacket::Funds,
            &AccountDataResponsePacket::OwnsProperty, &AccountDataResponsePacket::Nutrition,
            &AccountDataResponsePacket::ExperiencePoints);
    }
};

// Has no fields, so the id ahead of it is all that is sent.
struct GetInstancesPacket {
    static constexpr std::string_view FullName = "MasterServer.GetInstancesPacket";
    static constexpr auto WireFields() { return std::tuple(); }
};

struct InstancesPacket {
    static constexpr std::string_view FullName = "MasterServer.InstancesPacket";
    Text JSON;
    static constexpr auto WireFields() { return std::tuple(&InstancesPacket::JSON); }
};

// InstanceUniqueName picks the instance whose address is wanted.
struct GetConnectionInfoPacket {
    static constexpr std::string_view FullName = "MasterServer.GetConnectionInfoPacket";
    Text InstanceUniqueName;
    static constexpr auto WireFields() { return std::tuple(&GetConnectionInfoPacket::InstanceUniqueName); }
};

struct ConnectionInfoPacket {
    static constexpr std::string_view FullName = "MasterServer.ConnectionInfoPacket";
    Text Address;
    static constexpr auto WireFields() { return std::tuple(&ConnectionInfoPacket::Address); }
};

struct GetPlacedObjectsPacket {
    static constexpr std::string_view FullName = "MasterServer.GetPlacedObjectsPacket";
    int OwnerId = 0;
    static constexpr auto WireFields() { return std::tuple(&GetPlacedObjectsPacket::OwnerId); }
};

// Repeats the OwnerId of the question, so the answer says by itself whose objects it holds.
struct PlacedObjectsPacket {
    static constexpr std::string_view FullName = "MasterServer.PlacedObjectsPacket";
    int OwnerId = 0;
    Text JSON;
    static constexpr auto WireFields() { return std::tuple(&PlacedObjectsPacket::OwnerId, &PlacedObjectsPacket::JSON); }
};

// Has the same fields as PlacedObjectsPacket in the same order. Only the FullName, and so the id,
// tells a save from an answer.
struct SavePlacedObjectsPacket {
    static constexpr std::string_view FullName = "MasterServer.SavePlacedObjectsPacket";
    int OwnerId = 0;
    Text JSON;
    static constexpr auto WireFields()
    {
        return std::tuple(&SavePlacedObjectsPacket::OwnerId, &SavePlacedObjectsPacket::JSON);
    }
};

struct GetInventoryPacket {
    static constexpr std::string_view FullName = "MasterServer.GetInventoryPacket";
    int OwnerId = 0;
    static constexpr auto WireFields() { return std::tuple(&GetInventoryPacket::OwnerId); }
};

// Names its owner as PlacedObjectsPacket does, so it can be understood without the question.
struct InventoryPacket {
    static constexpr std::string_view FullName = "MasterServer.InventoryPacket";
    int OwnerId = 0;
    Text JSON;
    static constexpr auto WireFields() { return std::tuple(&InventoryPacket::OwnerId, &InventoryPacket::JSON); }
};

// Laid out like InventoryPacket, and likewise told from it only by the id.
struct SaveInventoryPacket {
    static constexpr std::string_view FullName = "MasterServer.SaveInventoryPacket";
    int OwnerId = 0;
    Text JSON;
    static constexpr auto WireFields() { return std::tuple(&SaveInventoryPacket::OwnerId, &SaveInventoryPacket::JSON); }
};

} // namespace MasterServer
