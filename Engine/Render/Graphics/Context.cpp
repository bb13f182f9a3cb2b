/*
 * Makes the OpenGL context for a window it doesn't own, and passes the driver's errors on to the
 * log.
 */
#include "Engine/Render/Graphics/Context.h"

#include "Engine/Base/PlainLog.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <stdexcept>
#include <string>

namespace Engine {
namespace {

void OnMessage(GLenum, GLenum type, GLuint, GLenum, GLsizei length, const GLchar* text, const void*)
{
    if (type == GL_DEBUG_TYPE_ERROR || type == GL_DEBUG_TYPE_UNDEFINED_BEHAVIOR)
        PlainLog::Error("OpenGL: " + std::string(text, static_cast<std::size_t>(length)));
}

} // namespace

GraphicsContext::GraphicsContext(void* window)
    : window(window)
{
#ifndef NDEBUG
    // Counts only for contexts created afterwards.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_DEBUG_FLAG);
#endif
    context = SDL_GL_CreateContext(static_cast<SDL_Window*>(window));
    if (!context)
        throw std::runtime_error(std::string("OpenGL 3.3 is not available: ") + SDL_GetError());
    SDL_GL_SetSwapInterval(1);
    if (epoxy_has_gl_extension("GL_KHR_debug")) {
        glEnable(GL_DEBUG_OUTPUT);
        // Messages then arrive within the call that caused them and on its thread, so a breakpoint
        // in OnMessage shows the culprit on the stack.
        glEnable(GL_DEBUG_OUTPUT_SYNCHRONOUS);
        glDebugMessageCallback(OnMessage, nullptr);
    }
}

GraphicsContext::~GraphicsContext()
{
    SDL_GL_DeleteContext(context);
}

void GraphicsContext::Present()
{
    SDL_GL_SwapWindow(static_cast<SDL_Window*>(window));
}

} // namespace Engine
