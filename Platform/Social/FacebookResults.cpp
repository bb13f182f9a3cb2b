/*
 * Turns the network's answers into text for the log; the derived results append the common part of
 * Result, except for the login.
 */
#include "Platform/Social/FacebookResults.h"

#include "Core/Logging/Format.h"

#include <fmt/ranges.h>

namespace Halvern::Social {

std::string Result::ToString() const
{
    return Format("Result :: Error={0}, Cancelled={1}\nRawResult:\n{2}\n", Error, Cancelled, RawResult);
}

// Leaves out Result::ToString, because RawResult holds the whole answer and with it the tokens.
std::string LoginResult::ToString() const
{
    return Format(
        "LoginResult :: IsLoggedIn={0}, UserId={1}, ExpirationTime={2}", IsLoggedIn, UserId, ToText(ExpirationTime));
}

std::string GraphApiResult::ToString() const
{
    // Tells only whether a picture was decoded.
    return Format("GraphApiResult :: HasTexture={0}\n{1}", Texture != nullptr, Result::ToString());
}

std::string ShareResult::ToString() const
{
    return Format("ShareResult :: PostId={0}\n{1}", PostId, Result::ToString());
}

std::string InviteResult::ToString() const
{
    return Format("InviteResult :: RequestId={0}, Recipients={1}\n{2}", RequestId,
        fmt::format("{}", fmt::join(Recipients, ", ")), Result::ToString());
}

} // namespace Halvern::Social
