#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

namespace Engine {

// Base of everything that a Ref can follow: scene objects, components, assets. Main thread only.
class Tracked {
public:
    Tracked();
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked();

protected:
    // Makes every Ref to this read as none from now on; the memory may live a little longer.
    void Forget();

private:
    friend struct TrackedSlots;
    std::uint32_t slot;
};

struct TrackedSlots {
    struct Place {
        std::uint32_t slot = 0;
        std::uint32_t generation = 0; // 0 is never alive.
    };
    static Place PlaceOf(const Tracked& tracked);
    static bool IsAlive(Place place) { return place.generation != 0 && generations[place.slot] == place.generation; }
    [[noreturn]] static void ThrowNone();

    static std::uint32_t* generations;
};

// A reference that reads as none once the thing it points to is destroyed. For everything that is kept: in a field, a
// static or a callback. T may be an interface, as long as the thing behind it is Tracked.
template<class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) { }
    Ref(T* target)
        : pointer(target)
    {
        if (!target)
            return;
        if constexpr (std::is_base_of_v<Tracked, T>)
            place = TrackedSlots::PlaceOf(*target);
        else
            place = TrackedSlots::PlaceOf(dynamic_cast<const Tracked&>(*target));
    }
    Ref(T& target)
        : Ref(&target)
    {
    }
    template<class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get()))
    {
    }

    T* Get() const { return TrackedSlots::IsAlive(place) ? pointer : nullptr; }
    // Both throw std::logic_error when it is none.
    T* operator->() const
    {
        if (!TrackedSlots::IsAlive(place))
            TrackedSlots::ThrowNone();
        return pointer;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return TrackedSlots::IsAlive(place); }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    T* pointer = nullptr;
    TrackedSlots::Place place;
};

} // namespace Engine
