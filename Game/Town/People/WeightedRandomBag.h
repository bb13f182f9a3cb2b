#pragma once

#include "Engine/Base/Random.h"

#include <vector>

// Things to draw from, each as often as its weight says.
template<class T>
class WeightedRandomBag {
public:
    // The weight must not be below 0.
    void AddEntry(T item, float weight)
    {
        accumulatedWeight += weight;
        entries.push_back({accumulatedWeight, std::move(item)});
    }

    // An empty T from an empty bag.
    T GetRandom() const
    {
        const float drawn = Engine::Random::Value() * accumulatedWeight;
        for (const Entry& entry : entries) {
            if (entry.accumulatedWeight >= drawn)
                return entry.item;
        }
        return T();
    }

private:
    struct Entry {
        float accumulatedWeight = 0; // Up to this entry, itself included.
        T item;
    };
    std::vector<Entry> entries;
    float accumulatedWeight = 0;
};
