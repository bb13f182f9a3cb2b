#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <array>
#include <functional>
#include <utility>

namespace Halvern::TesterGUI {

// Shows a part of what it holds, which can be dragged and moved with the wheel. As high as there is room.
class ScrollArea : public Element {
public:
    // Once the panel has laid it out.
    void ScrollTo(Element& element) { sought = element; }

    float offset = 0; // Of the content's upper edge above its own, in points.
    Engine::Ref<Element> sought;
};

// A long list of which only the visible rows exist. Any row may have its own height.
class ListView : public Element {
public:
    struct Items {
        std::function<std::size_t()> count;
        std::function<void(Label& row, std::size_t index)> bind;
    };
    void SetItems(Items newItems)
    {
        items = std::move(newItems);
        RefreshItems();
    }
    std::size_t Count() const { return items.count ? items.count() : 0; }

    // The rows are filled anew when they are next drawn.
    void RefreshItems() { revision++; }
    void ScrollToItem(std::size_t index)
    {
        first = index;
        offset = 0;
    }

    // For the panel.
    Label& Row(std::size_t index)
    {
        RowPlace& place = rows[index % rows.size()];
        if (!place.label)
            place.label = &Make<Label>("");
        if (place.index != index || place.revision != revision)
            items.bind(*place.label, index);
        place.index = index;
        place.revision = revision;
        return *place.label;
    }

    std::size_t first = 0; // The first row in view,
    float offset = 0;      // and how many points of it are above.

private:
    struct RowPlace {
        Label* label = nullptr;
        std::size_t index = 0;
        int revision = -1;
    };
    Items items;
    int revision = 0;
    std::array<RowPlace, 256> rows; // More than any screen shows; each serves for many items.
};

} // namespace Halvern::TesterGUI
