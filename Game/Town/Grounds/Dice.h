#pragma once

#include "Game/Base/Names.h"

#include <random>
#include <vector>

// Chance for builders: the same seed builds the same town, and the course of the game stays untouched.
class Dice {
public:
    explicit Dice(int seed)
        : random(static_cast<unsigned>(seed))
    {
    }

    float Between(float least, float most) { return Lerp(least, most, static_cast<float>(random() % 4096) / 4095); }

    // Of a list that is not empty.
    template<class T>
    const T& Pick(const std::vector<T>& values)
    {
        return values[random() % values.size()];
    }

    // Never the same twice in a row, where there is a choice.
    template<class T>
    const T& PickOther(const std::vector<T>& values, const T& last)
    {
        const std::size_t index = random() % values.size();
        return values[values[index] == last ? (index + 1) % values.size() : index];
    }

private:
    std::mt19937 random;
};
