/*
 * Builds a GL program from shader text and sets its uniforms. The constructor joins the common
 * text with the named one, compiles it once as vertex and once as fragment shader, links both and
 * ties the samplers to their texture units. The setters act on whichever program is in use, so Use
 * has to come before them.
 */
#include "Engine/Render/Graphics/Program.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Render/Frame/DrawList.h"

#include <epoxy/gl.h>

#include <iterator>

namespace Engine {
namespace {

// In the order of TextureUnit.
constexpr const char* textureNames[] = {"mainTexture", "normalTexture", "mirrorTexture", "shadowMap", "bonePoses"};

// A missing file is logged and gives empty text, so building goes on and the program fails later
// without an exception.
std::string Source(std::string_view name)
{
    const auto text = Resources::Read("Shaders/" + std::string(name), {".glsl"});
    if (!text)
        PlainLog::Error("The shader \"" + std::string(name) + "\" is missing.");
    return text.value_or("");
}

// Returns the shader even when it fails to compile; the log then holds the first part of the
// driver's message, up to 1999 characters.
GLuint Compile(GLenum kind, std::string_view name, const std::string& text)
{
    const GLuint shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        char problem[2000] = {};
        glGetShaderInfoLog(shader, sizeof(problem), nullptr, problem);
        PlainLog::Error("The shader \"" + std::string(name) + "\" does not compile: " + problem);
    }
    return shader;
}

} // namespace

Program::Program(std::string_view name, const std::vector<std::string>& keywords)
    : id(glCreateProgram())
{
    // The version has to be the first line, and the defines have to precede the text that tests
    // them.
    std::string head = "#version 330 core\n";
    for (const std::string& keyword : keywords)
        head += "#define " + keyword + "\n";
    // The line directive makes the numbers in compile errors count from the start of the named
    // file, not of the joined text.
    const std::string body = Source("Common") + "\n#line 1\n" + Source(name);
    for (const GLenum kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const GLuint shader = Compile(kind, name, head + (kind == GL_VERTEX_SHADER ? "#define VERTEX\n" : "") + body);
        glAttachShader(id, shader);
        // An attached shader is merely marked here; it goes away together with the program.
        glDeleteShader(shader);
    }
    glLinkProgram(id);

    // Needed before the samplers are set below. It also leaves the new program in use, in place of
    // the one before.
    glUseProgram(id);
    const GLuint frame = glGetUniformBlockIndex(id, "Frame");
    if (frame != GL_INVALID_INDEX)
        glUniformBlockBinding(id, frame, 0);
    for (int unit = 0; unit < static_cast<int>(std::size(textureNames)); unit++)
        Set(Find(textureNames[unit]), unit);
}

Program::~Program()
{
    glDeleteProgram(id);
}

void Program::Use() const
{
    glUseProgram(id);
}
int Program::Find(const char* uniform) const
{
    return glGetUniformLocation(id, uniform);
}
void Program::Set(int uniform, const Color& value)
{
    glUniform4f(uniform, value.r, value.g, value.b, value.a);
}
void Program::Set(int uniform, Vector4 value)
{
    glUniform4f(uniform, value.x, value.y, value.z, value.w);
}
void Program::Set(int uniform, Vector2 value)
{
    glUniform2f(uniform, value.x, value.y);
}
void Program::Set(int uniform, float value)
{
    glUniform1f(uniform, value);
}
void Program::Set(int uniform, int value)
{
    glUniform1i(uniform, value);
}
void Program::Set(int uniform, const DrawPlace& value)
{
    // The value is sent as four vectors of four floats read straight from memory, so it must hold
    // nothing else.
    static_assert(sizeof(DrawPlace) == 16 * sizeof(float));
    glUniform4fv(uniform, 4, &value.pose.rows[0].x);
}

} // namespace Engine
