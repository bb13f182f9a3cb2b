#pragma once

#include <optional>
#include <set>
#include <string>

namespace Halvern::CrossPromo {

// Addresses that could not be reached, to be called once there is a connection. Holds a few, each once.
class CachedRequests {
public:
    static constexpr std::size_t Size = 15;

    void AddRequest(const std::string& url)
    {
        if (requests.size() < Size)
            requests.insert(url);
    }
    // It has got through after all.
    void RemoveRequest(const std::string& url) { requests.erase(url); }
    // Takes one out; none when there is none.
    std::optional<std::string> ConsumeRequest()
    {
        if (requests.empty())
            return std::nullopt;
        return std::move(requests.extract(requests.begin()).value());
    }

private:
    std::set<std::string> requests;
};

} // namespace Halvern::CrossPromo
