#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Privacy {

// What a user can allow; several together are a mask.
enum class ConsentType { None = 0, Legal = 1, AdvertisingIdentifier = 2, All = 3 };

constexpr ConsentType operator|(ConsentType a, ConsentType b)
{
    return static_cast<ConsentType>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr ConsentType operator&(ConsentType a, ConsentType b)
{
    return static_cast<ConsentType>(static_cast<int>(a) & static_cast<int>(b));
}
// Those of the first that the second lacks.
constexpr ConsentType Without(ConsentType all, ConsentType taken)
{
    return static_cast<ConsentType>(static_cast<int>(all) & ~static_cast<int>(taken));
}

enum class ConsentStatus {
    Unknown = 0, // Not asked yet.
    Granted = 1,
    Denied = 2,
    Unavailable = 3, // Nobody will ask.
};

struct Consent {
    ConsentType Type = ConsentType::None; // A single one.
    // The consent manager's name for one company's service; empty for the advertising identifier.
    std::string ServiceIdentifier;
    ConsentStatus Status = ConsentStatus::Unknown;
};

// What came of a question. Without an error it has succeeded.
struct ConsentViewResult {
    std::vector<Consent> Consents;
    std::string Error;
    std::map<ConsentType, std::string> ConsentErrors; // Of each view, where several were asked.
};

} // namespace Halvern::Privacy
