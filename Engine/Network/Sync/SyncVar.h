#pragma once

#include "Engine/Network/NetworkBehaviour.h"

#include <cstdint>
#include <utility>

namespace Engine {

// A member of a NetworkBehaviour that the server copies to every client, at the end of a frame in which it has changed.
// What a client writes stays with it. T needs a WireForm and ==. At most 64 in one behaviour.
template<class T>
class SyncVar {
public:
    explicit SyncVar(NetworkBehaviour& owner, T initial = {})
        : value(std::move(initial))
        , dirtyMask(&owner.dirtyMask)
        , bit(owner.Add({&value, &Write, &Read}))
    {
    }
    SyncVar(const SyncVar&) = delete;
    SyncVar& operator=(const SyncVar&) = delete;

    const T& Get() const { return value; }
    operator const T&() const { return value; }
    const T* operator->() const { return &value; }
    bool operator==(const T& other) const { return value == other; }

    SyncVar& operator=(T other)
    {
        if (!(value == other))
            MarkChanged();
        value = std::move(other);
        return *this;
    }

protected:
    SyncVar() = default;

    T& Change()
    {
        MarkChanged();
        return value;
    }

private:
    template<class Owner, class Synchronised>
    friend auto Authored(Synchronised Owner::* member);

    void MarkChanged()
    {
        if (dirtyMask)
            *dirtyMask |= bit;
    }
    static void Write(const void* value, ByteWriter& writer) { writer.Write(*static_cast<const T*>(value)); }
    static void Read(void* value, ByteReader& reader)
    {
        T received = reader.Read<T>();
        if (!reader.HasFailed())
            *static_cast<T*>(value) = std::move(received);
    }

    T value{};
    std::uint64_t* dirtyMask = nullptr;
    std::uint64_t bit = 0;
};

// Describes a synchronised member as the plain value that it holds: `.Field("isLit", Authored(&Lamp::isLit))`.
template<class Owner, class Synchronised>
auto Authored(Synchronised Owner::* member)
{
    using Value = std::remove_cvref_t<decltype(std::declval<Synchronised>().Get())>;
    return InnerField<Owner, Synchronised, Value>{member, &Synchronised::value};
}

} // namespace Engine
