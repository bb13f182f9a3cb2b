#include "Core/Text/SimpleGuid.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/Random.h"

#include <random>
#include <stdexcept>

namespace Halvern::Utility {

std::string SimpleGuid::NewGuid(int length)
{
    const auto choose = [] {
        constexpr int count = static_cast<int>(Chars.size());
        if (Engine::MainThread::IsCurrent())
            return Engine::Random::Range(0, count);
        thread_local std::mt19937 own{std::random_device()()};
        return std::uniform_int_distribution(0, count - 1)(own);
    };
    std::string guid;
    while (static_cast<int>(guid.size()) < length)
        guid += Chars[static_cast<std::size_t>(choose())];
    return guid;
}

std::string SimpleGuid::NextGuid(std::string previousGuid, int maxLength)
{
    const int length = static_cast<int>(previousGuid.size());
    const auto place = previousGuid.find_last_not_of(Chars.back());
    if (place == std::string::npos) {
        if (length > 0 && maxLength >= 1 && length >= maxLength)
            throw std::length_error("Unable to create next guid within provided length.");
        return FirstGuid(length + 1);
    }
    previousGuid[place] = Chars[Chars.find(previousGuid[place]) + 1]; // A foreign character stands before the first.
    previousGuid.replace(place + 1, std::string::npos, FirstGuid(length - static_cast<int>(place) - 1));
    return previousGuid;
}

std::string SimpleGuid::NextGuidOfLength(const std::string& previousGuid, int length)
{
    if (previousGuid.empty() || static_cast<int>(previousGuid.size()) < length)
        return FirstGuid(length);
    return NextGuid(previousGuid, length);
}

} // namespace Halvern::Utility
