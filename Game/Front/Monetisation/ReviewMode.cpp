/*
 * Decides whether this build counts as in review by comparing its own version with the live one.
 * Update takes the live version from the remote values, or else the stored one, and ParseVersion
 * turns both into lists of numbers. The answer starts as true; once it is false, Update leaves it
 * alone.
 */
#include "Game/Front/Monetisation/ReviewMode.h"

#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Front/Monetisation/RemoteValue.h"

#include <charconv>
#include <optional>

namespace {

struct State {
    bool isInReview = true;
};

// "1,5" counts as 1.5, and "2" as 2.0. None for what is no version.
std::optional<std::vector<int>> ParseVersion(std::string text)
{
    std::ranges::replace(text, ',', '.');
    if (text.find('.') == std::string::npos)
        text += ".0";
    std::vector<int> parts;
    const char* next = text.data();
    const char* const end = next + text.size();
    while (true) {
        int& part = parts.emplace_back();
        const auto [stop, error] = std::from_chars(next, end, part);
        // An empty part, as in "1..2", is an error. A minus sign is read as part of the number,
        // hence the test for less than 0.
        if (error != std::errc() || part < 0)
            return {};
        if (stop == end)
            break;
        if (*stop != '.')
            return {};
        next = stop + 1;
    }
    if (parts.size() > 4)
        return {};
    return parts;
}

} // namespace

bool ReviewMode::IsOn()
{
    return World::Current().Room<State>().isInReview;
}

void ReviewMode::Update()
{
    if (!IsOn())
        return;
    StoredValue<std::string> known{RemoteKeys::StoreVersion, "0.0"};
    known.Set(RemoteValue::GetParameter(RemoteKeys::StoreVersion, known.Get().c_str()));
    // A longer list beats its own beginning: 1.4.2 is newer than a live 1.4, and so is 1.4.0.
    const auto live = ParseVersion(known.Get());
    const auto own = ParseVersion(Engine::Application::Version());
    // An absent part is lower than any other, which is how vectors compare.
    World::Current().Room<State>().isInReview = !live || !own || *own > *live;
}
