#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Canvas/Layout/Alignment.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Halvern::TesterGUI {

// How something looks, as far as it says so. Sizes in points.
struct Look {
    std::optional<Engine::Color> color; // Of the text, also of what it holds.
    std::optional<Engine::Color> background;
    std::optional<Engine::Color> border;
    std::optional<Engine::Color> accent; // Of marks, fills and handles.
    std::optional<float> borderWidth;
    std::optional<float> radius;
    std::optional<float> paddingX;
    std::optional<float> paddingY;
    std::optional<float> gap; // Between the things that it holds.
    std::optional<float> fontSize;
    std::optional<float> opacity;
    std::optional<float> width; // Without it: as its container has room.
    std::optional<float> height;
    std::optional<bool> isBold;
    std::optional<bool> isItalic;
    std::optional<bool> isRow;
    std::optional<bool> grows; // Takes the room that the others of its container leave.
    std::optional<bool> isCentered;

    // What the other says comes first.
    void Apply(const Look& other);
};

// The looks of all kinds ("Button") and style classes, from a file in Content/TesterGUI.
struct PanelSettings {
    float referenceDpi = 160; // A screen with so many pixels to the inch shows a point as a pixel.
    std::map<std::string, Look, std::less<>> styles;

    // None for a missing file; a broken one is logged.
    static std::unique_ptr<PanelSettings> Load(std::string_view name);
};

} // namespace Halvern::TesterGUI
