#pragma once

#include <functional>
#include <string>

// Whether a store calls for a visit. Stored, and judged anew at most every five minutes, so that it does not nag.
struct AttentionDot {
    std::string flagKey;
    std::string timeKey; // Of the last judgement: ISO 8601, UTC. Anything else counts as long ago.

    bool IsShown() const;
    void Clear() const;
    void JudgeIfDue(const std::function<bool()>& canBuySomething) const;
};
