#pragma once

#include <memory>

namespace Engine {

// Something that rests for as long as anybody holds it: game time, the sound.
class Holdable {
public:
    bool IsHeld() const { return !holders.expired(); }
    // Whoever still holds it has no say any more.
    void Free() { holders.reset(); }

private:
    friend class Hold;
    std::weak_ptr<int> holders;
};

// A member of whoever holds it; it lets go by itself when its owner dies.
//
//     timeHold.Take(Clock::Standstill());
class Hold {
public:
    void Take(Holdable& what)
    {
        token = what.holders.lock();
        if (!token)
            what.holders = token = std::make_shared<int>();
    }
    void LetGo() { token.reset(); }
    bool IsHolding() const { return token != nullptr; }

private:
    std::shared_ptr<int> token;
};

} // namespace Engine
