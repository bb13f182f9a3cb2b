#pragma once

#include <cstdint>

namespace Engine {

// A picture of our own to draw into, with or without colour.
class Target {
public:
    enum class Kind {
        Scene,   // Colour and depth.
        Colors,  // Colour only.
        Shadows, // Depth only.
    };
    Target(Kind kind, int width, int height);
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;
    ~Target();

    int Width() const { return width; }
    int Height() const { return height; }
    std::uint32_t TextureId() const { return texture; }

    // What is drawn from now on goes here.
    void Begin() const;
    // Copies the colours, stretched where the sizes differ.
    void CopyTo(const Target& other) const;
    void CopyToWindow(int windowWidth, int windowHeight) const;

private:
    void CopyTo(std::uint32_t other, int otherWidth, int otherHeight) const;

    int width = 0;
    int height = 0;
    std::uint32_t framebuffer = 0;
    std::uint32_t texture = 0;
    std::uint32_t depth = 0; // Of a scene.
};

} // namespace Engine
