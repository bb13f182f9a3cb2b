/*
 * Plain values that carry an answer of the social network to the caller's callback: Result holds
 * what the calls share, and the derived structs add the fields of one kind of call.
 */
#pragma once

#include "Core/Text/TimeText.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Texture;
}

namespace Halvern::Social {

// What the social network has answered.
struct Result {
    std::string Error; // Empty for none.
    bool Cancelled = false;
    // Stays empty when the answer is not valid JSON.
    std::map<std::string, std::string> ResultDictionary;
    // Kept also when it cannot be parsed.
    std::string RawResult;

    std::string ToString() const;
};

struct LoginResult : Result {
    // Asked of the plug-in when the answer arrives, not read from the answer.
    bool IsLoggedIn = false;
    std::string AuthenticationTokenString;
    std::string UserId;
    std::string AccessTokenString;
    TimePoint ExpirationTime;
    std::vector<std::string> Permissions;

    std::string ToString() const; // Without the tokens.
};

struct GraphApiResult : Result {
    std::vector<std::map<std::string, std::string>> ResultList;
    std::shared_ptr<Engine::Texture> Texture; // When the call was for a picture.

    std::string ToString() const;
};

struct ShareResult : Result {
    std::string PostId;

    std::string ToString() const;
};

struct InviteResult : Result {
    std::string RequestId;
    std::vector<std::string> Recipients;

    std::string ToString() const;
};

} // namespace Halvern::Social
