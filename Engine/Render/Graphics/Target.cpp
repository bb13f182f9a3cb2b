/*
 * Wraps an OpenGL framebuffer with one texture that can be sampled once it has been drawn. The
 * kind decides whether that texture holds colour or depth, and whether a renderbuffer adds depth
 * to the colours. Begin directs the drawing that follows here. Both public copies end in the
 * private CopyTo, which leaves its destination bound for drawing, so going on with this target
 * takes another Begin.
 */
#include "Engine/Render/Graphics/Target.h"

#include <epoxy/gl.h>

namespace Engine {

Target::Target(Kind kind, int width, int height)
    : width(width)
    , height(height)
{
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // The default minifying filter expects mipmaps; with level 0 alone the texture would be
    // incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (kind == Kind::Shadows) {
        glTexImage2D(
            GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
        // Without a colour attachment, drawing and reading colours must be off, or the framebuffer
        // may count as incomplete.
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    if (kind == Kind::Scene) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
}

Target::~Target()
{
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
    // Stays 0 except for a scene, and OpenGL ignores deleting 0.
    glDeleteRenderbuffers(1, &depth);
}

void Target::Begin() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, width, height);
}

void Target::CopyTo(const Target& other) const
{
    CopyTo(other.framebuffer, other.width, other.height);
}

void Target::CopyToWindow(int windowWidth, int windowHeight) const
{
    // Framebuffer 0 is the window's own.
    CopyTo(0, windowWidth, windowHeight);
}

void Target::CopyTo(std::uint32_t other, int otherWidth, int otherHeight) const
{
    const bool isSameSize = width == otherWidth && height == otherHeight;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other);
    glBlitFramebuffer(
        0, 0, width, height, 0, 0, otherWidth, otherHeight, GL_COLOR_BUFFER_BIT, isSameSize ? GL_NEAREST : GL_LINEAR);
}

} // namespace Engine
