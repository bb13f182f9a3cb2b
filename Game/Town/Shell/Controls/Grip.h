#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

#include <optional>
#include <utility>

// What holds a control: the first finger, or button of the mouse, that came down on it. It keeps the control until it
// lets go, whatever others do there meanwhile.
class Grip {
public:
    // False while another one holds it.
    bool Take(const PointerEvent& event)
    {
        if (holder)
            return false;
        holder = {event.id, event.button};
        return true;
    }
    bool IsOf(const PointerEvent& event) const { return holder == std::pair(event.id, event.button); }
    bool IsHeld() const { return holder.has_value(); }
    // False when nobody held it.
    bool LetGo() { return std::exchange(holder, std::nullopt).has_value(); }

private:
    std::optional<std::pair<int, MouseButton>> holder;
};
