#pragma once

#include "Engine/Base/Vectors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct DrawPlace;

// The places where shaders find their textures.
enum class TextureUnit { Main, Normal, Mirror, Shadow, Bones };

// A shader program out of Content/Shaders.
class Program {
public:
    // One that cannot be built is logged and draws nothing.
    explicit Program(std::string_view name, const std::vector<std::string>& keywords = {});
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    void Use() const;
    // -1 when the program has no such value; setting that one does nothing.
    int Find(const char* uniform) const;
    static void Set(int uniform, const Color& value);
    static void Set(int uniform, Vector4 value);
    static void Set(int uniform, Vector2 value);
    static void Set(int uniform, float value);
    static void Set(int uniform, int value);
    static void Set(int uniform, const DrawPlace& value);

private:
    std::uint32_t id = 0;
};

} // namespace Engine
