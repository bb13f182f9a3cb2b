#pragma once

#include "Engine/Base/Vectors.h"

#include <string_view>

namespace Engine {

// The colours that Content/Palette.json names. Scenes and templates may write them wherever a colour stands.
class Palette {
public:
    // "Navy", with an opacity "Navy 80%", or "#1E2A3A". False for anything else.
    static bool Read(std::string_view text, Color& color);
    // An unknown one is logged, and is white.
    static Color Get(std::string_view name);
};

} // namespace Engine
