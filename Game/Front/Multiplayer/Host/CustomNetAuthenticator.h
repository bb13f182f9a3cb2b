#pragma once

#include "Engine/Network/NetworkAuthenticator.h"
#include "Game/Base/Names.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

// A client shows the token that it has from the master server and names an instance; the server answers with a code.
// The host's own player needs neither.
class CustomNetAuthenticator final : public Engine::NetworkAuthenticator {
public:
    static constexpr std::uint8_t Accepted = 100;
    static constexpr std::uint8_t Rejected = 200;

    struct RequestMessage {
        static constexpr std::string_view Name = "CustomNetAuthenticator.RequestMessage";
        std::optional<std::string> token;
        std::optional<std::string> instanceName;
        static constexpr auto WireFields() { return std::tuple(&RequestMessage::token, &RequestMessage::instanceName); }
    };
    struct ResponseMessage {
        static constexpr std::string_view Name = "CustomNetAuthenticator.ResponseMessage";
        std::uint8_t code = 0;
        static constexpr auto WireFields() { return std::tuple(&ResponseMessage::code); }
    };

    static std::optional<std::string>& local_token();
    static std::optional<std::string>& local_instanceName();
    // Before the response is acted on.
    static Event<const ResponseMessage&>& OnResponseMessageAction();

    void OnResponseMessage(const ResponseMessage& msg);

    void OnStartServer() override;
    void OnStopServer() override;
    void OnServerAuthenticate(Engine::NetworkConnection& connection) override;
    void OnStartClient() override;
    void OnStopClient() override;
    void OnClientAuthenticate() override;

    // On a server: may the holder of this token join this instance? Without one, nobody may.
    std::function<bool(const std::string& token, const std::string& instanceName)> verifier;

private:
    void OnRequestMessage(Engine::NetworkConnection& sender, const RequestMessage& request);
    void Answer(Engine::NetworkConnection& connection, bool isAccepted);
};
