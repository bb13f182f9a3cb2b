#pragma once

#include "Engine/Network/Sync/SyncVar.h"

#include <stdexcept>
#include <vector>

namespace Engine {

// A synchronised list, which travels whole when it has changed. Made without a behaviour, it is a local list. An index
// outside it throws std::out_of_range.
template<class T>
class SyncList : public SyncVar<std::vector<T>> {
public:
    SyncList() = default;
    explicit SyncList(NetworkBehaviour& owner)
        : SyncVar<std::vector<T>>(owner)
    {
    }
    using SyncVar<std::vector<T>>::operator=;

    int Count() const { return static_cast<int>(this->Get().size()); }
    decltype(auto) operator[](int index) const { return this->Get().at(static_cast<std::size_t>(index)); }
    auto begin() const { return this->Get().begin(); }
    auto end() const { return this->Get().end(); }

    void Add(T element) { this->Change().push_back(std::move(element)); }
    void Set(int index, T element) { this->Change().at(static_cast<std::size_t>(index)) = std::move(element); }
    void RemoveAt(int index)
    {
        if (index < 0 || index >= Count())
            throw std::out_of_range("A synchronised list has no such element.");
        this->Change().erase(begin() + index);
    }
    void Clear() { this->Change().clear(); }
};

} // namespace Engine
