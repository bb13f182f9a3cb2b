/*
 * Keeps an ordered map inside a synchronised variable: look-ups go through Get, and edits go
 * through Change, which marks the map as a whole for sending. The wire form at the end turns it
 * into a count and its pairs in key order.
 */
#pragma once

#include "Engine/Network/Sync/SyncVar.h"

#include <map>

namespace Engine {

// A synchronised map, which travels whole when it has changed. Made without a behaviour, it is a local map.
template<class Key, class Value>
class SyncMap : public SyncVar<std::map<Key, Value>> {
public:
    SyncMap() = default;
    explicit SyncMap(NetworkBehaviour& owner)
        : SyncVar<std::map<Key, Value>>(owner)
    {
    }

    int Count() const { return static_cast<int>(this->Get().size()); }
    const Value* Find(const Key& key) const
    {
        const auto found = this->Get().find(key);
        return found == end() ? nullptr : &found->second;
    }
    auto begin() const { return this->Get().begin(); }
    auto end() const { return this->Get().end(); }

    void Set(Key key, Value value) { this->Change().insert_or_assign(std::move(key), std::move(value)); }
    // Marks the map as changed even when it has no such key.
    void Remove(const Key& key) { this->Change().erase(key); }
    void Clear() { this->Change().clear(); }
};

template<class Key, class Value>
struct WireForm<std::map<Key, Value>> {
    static void Write(ByteWriter& writer, const std::map<Key, Value>& map)
    {
        writer.WriteLength(map.size());
        for (const auto& [key, value] : map)
            writer.Write(key, value);
    }
    static std::map<Key, Value> Read(ByteReader& reader)
    {
        std::map<Key, Value> map;
        // Stops at the first failure, so a false count cannot keep it running.
        for (std::size_t left = reader.ReadLength(); left > 0 && !reader.HasFailed(); left--) {
            Key key = reader.Read<Key>();
            // The key has a statement of its own above, since function arguments have no fixed
            // order of evaluation. A repeated key keeps its last value.
            map.insert_or_assign(std::move(key), reader.Read<Value>());
        }
        return map;
    }
};

} // namespace Engine
