#pragma once

namespace Engine {

// An OpenGL 3.3 core context on the program's window. Everything that lies in the Graphics folder needs one.
class GraphicsContext {
public:
    // An SDL_Window that was made for OpenGL. Throws std::runtime_error.
    explicit GraphicsContext(void* window);
    GraphicsContext(const GraphicsContext&) = delete;
    GraphicsContext& operator=(const GraphicsContext&) = delete;
    ~GraphicsContext();

    // Shows what was drawn into the window's own framebuffer.
    void Present();

private:
    void* window = nullptr;
    void* context = nullptr;
};

} // namespace Engine
