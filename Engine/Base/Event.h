#pragma once

#include "Engine/Base/PlainLog.h"

#include <algorithm>
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Engine {

// Keeps a handler subscribed for as long as it lives. May outlive the event.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<bool> active)
        : active(std::move(active))
    {
    }
    Subscription(Subscription&& other) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept
    {
        End();
        active = std::move(other.active);
        return *this;
    }
    ~Subscription() { End(); }

    void End()
    {
        if (active)
            *active = false;
        active.reset();
    }
    explicit operator bool() const { return active && *active; }

private:
    std::shared_ptr<bool> active;
};

// All subscriptions of one owner: they end with it.
class Subscriptions {
public:
    void Add(Subscription subscription) { subscriptions.push_back(std::move(subscription)); }
    void Clear() { subscriptions.clear(); }

private:
    std::vector<Subscription> subscriptions;
};

// A list of handlers, called in the order in which they subscribed. A raise works on the list as it stood: a handler
// that subscribes meanwhile waits for the next one. One whose subscription has ended is never called again. An
// exception that leaves a handler is logged, and the next handler runs.
template<class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    [[nodiscard]] Subscription Subscribe(Handler handler)
    {
        auto active = std::make_shared<bool>(true);
        // An event that is seldom raised must not gather ended subscriptions.
        if (entries.size() == entries.capacity())
            DropEnded();
        entries.push_back(std::make_shared<Entry>(active, std::move(handler)));
        return Subscription(std::move(active));
    }
    void Subscribe(Subscriptions& owner, Handler handler) { owner.Add(Subscribe(std::move(handler))); }

    void Raise(Args... args)
    {
        if (entries.empty())
            return;
        DropEnded();
        // The copy keeps handlers alive that end their own subscription, and serves when the event dies meanwhile.
        const auto standing = entries;
        for (const auto& entry : standing) {
            if (!*entry->active)
                continue;
            try {
                entry->handler(args...);
            } catch (...) {
                PlainLog::CurrentException("event handler");
            }
        }
    }

    bool HasHandlers() const
    {
        return std::any_of(entries.begin(), entries.end(), [](const auto& entry) { return *entry->active; });
    }
    // For tests and for owners that start anew. Ends all subscriptions.
    void Clear()
    {
        for (const auto& entry : std::exchange(entries, {}))
            *entry->active = false;
    }

private:
    struct Entry {
        Entry(std::shared_ptr<bool> active, Handler handler)
            : active(std::move(active))
            , handler(std::move(handler))
        {
        }
        std::shared_ptr<bool> active;
        Handler handler;
    };
    void DropEnded()
    {
        std::erase_if(entries, [](const auto& entry) { return !*entry->active; });
    }
    std::vector<std::shared_ptr<Entry>> entries;
};

} // namespace Engine
