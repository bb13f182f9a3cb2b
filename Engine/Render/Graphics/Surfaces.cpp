/*
 * Turns the material of a batch into GL state: a shader program, uniforms, textures, blending and
 * depth writing. Use looks up the surface cached for the material, reads it again when its version
 * has changed, and finds the program for its keywords and the needs of the batch. State is set
 * again just when surface or program differ from the last call. The returned uniform is meant for
 * GraphicsStore::Draw.
 */
#include "Engine/Render/Graphics/Surfaces.h"

#include "Engine/Render/Frame/DrawList.h"

#include <epoxy/gl.h>

#include <utility>

namespace Engine {
namespace {

// Those that change the shader's text.
constexpr const char* shaderKeywords[] = {"LIGHTING_UNLIT", "LIGHTING_VERTEXLIT", "LIGHTING_BLINNPHONG",
    "LIGHTING_ORENNAYAR", "USE_TEXTURE", "USE_BUMPMAP", "USE_REFLECTIONS", "USE_SKYBOX", "_ALPHATEST_ON",
    "_ALPHAPREMULTIPLY_ON"};

// The number is a position in this table; fractions are cut off and values outside are clamped. So
// 5 gives GL_SRC_ALPHA, and both 10 and 12 give GL_ONE_MINUS_SRC_ALPHA.
std::uint32_t BlendFactor(float number)
{
    constexpr GLenum factors[] = {GL_ZERO, GL_ONE, GL_DST_COLOR, GL_SRC_COLOR, GL_ONE_MINUS_DST_COLOR, GL_SRC_ALPHA,
        GL_ONE_MINUS_SRC_COLOR, GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA, GL_SRC_ALPHA_SATURATE, GL_ONE_MINUS_SRC_ALPHA};
    return factors[static_cast<std::size_t>(std::clamp(number, 0.0f, 10.0f))];
}

} // namespace

// Looks up the uniforms once. The program is declared first in the struct, so it is built before
// they are asked for.
Surfaces::SurfaceProgram::SurfaceProgram(const std::vector<std::string>& keywords)
    : program("Surface", keywords)
    , baseColor(program.Find("baseColor"))
    , emission(program.Find("emission"))
    , settings(program.Find("settings"))
    , textureOffset(program.Find("textureOffset"))
    , shares(program.Find("shares"))
    , firstBone(program.Find("firstBone"))
    , place(program.Find("place"))
{
}

Surfaces::Surfaces(GraphicsStore& store)
    : store(store)
    , usual(Material::Make("Usual", {0.8f, 0.8f, 0.78f}))
{
}

// Keywords are gathered in a fixed order, so equal sets make equal keys and materials share a
// program. The map owns the programs by pointer and nothing here removes them, so surfaces may
// keep plain pointers.
const Surfaces::SurfaceProgram& Surfaces::GetProgram(const Material& material, const DrawBatch& batch)
{
    std::vector<std::string> keywords;
    for (const char* keyword : shaderKeywords) {
        if (material.IsKeywordEnabled(keyword))
            keywords.emplace_back(keyword);
    }
    if (batch.firstBone >= 0)
        keywords.emplace_back("SKINNED");
    if (batch.isNearLight)
        keywords.emplace_back("POINT_LIGHTS");
    if (batch.receivesShadows)
        keywords.emplace_back("SHADOWS");
    auto& program = programs[keywords];
    if (!program)
        program = std::make_unique<SurfaceProgram>(keywords);
    return *program;
}

void Surfaces::Read(const Material& material, Surface& surface)
{
    surface.material = material;
    surface.version = material.Version();
    // The keywords may have changed, so the programs have to be chosen again.
    surface.programs = {};
    const bool hasColor = material.IsKeywordEnabled("USE_COLOR") || material.IsKeywordEnabled("USE_COLOR_AND_VC");
    surface.color = hasColor ? material.GetColor("_Color") : Color();
    const Color emission = material.Has("_Emission") ? material.GetColor("_Emission") : Color{0, 0, 0, 0};
    // The gloss travels in the fourth number, where alpha would be.
    surface.emission = {emission.r, emission.g, emission.b, material.GetFloat("_Gloss")};
    surface.settings = {
        material.GetFloat("_Cutoff"), material.GetFloat("_TextureSize"), material.GetFloat("_Mirroring"), 0};
    surface.textureOffset = material.TextureOffset("_MainTex");
    const bool hasVertexColors = material.IsKeywordEnabled("USE_VC") || material.IsKeywordEnabled("USE_COLOR_AND_VC");
    surface.shares = {hasVertexColors ? 1.0f : 0.0f, material.IsKeywordEnabled("DISABLE_FOG") ? 0.0f : 1.0f};
    // Without this property the source color is taken in full.
    surface.sourceFactor = material.Has("_SrcBlend") ? BlendFactor(material.GetFloat("_SrcBlend")) : GL_ONE;
    surface.destinationFactor = BlendFactor(material.GetFloat("_DstBlend"));
    surface.writesDepth = !material.Has("_ZWrite") || material.GetFloat("_ZWrite") > 0;
}

int Surfaces::Use(const DrawBatch& batch)
{
    const Material* material = batch.material ? batch.material : usual.get();
    const bool bends = batch.firstBone >= 0;
    Surface& surface = surfaces[material->Number()];
    if (surface.version != material->Version())
        Read(*material, surface);
    // Three yes-or-no answers make an index from 0 to 7: a mesh that bends and receives shadows
    // gets 1 + 4 = 5. GetProgram must not depend on anything else in the batch, or one slot would
    // have to serve different programs.
    const SurfaceProgram*& program = surface.programs[bends + 2 * batch.isNearLight + 4 * batch.receivesShadows];
    if (!program)
        program = &GetProgram(*material, batch);

    // Batches that follow each other with the same surface and program skip all this. Changes made
    // to GL elsewhere go unnoticed, hence the need for Forget.
    if (used != &surface || usedProgram != program) {
        program->program.Use();
        Program::Set(program->baseColor, surface.color);
        Program::Set(program->emission, surface.emission);
        Program::Set(program->settings, surface.settings);
        Program::Set(program->textureOffset, surface.textureOffset);
        Program::Set(program->shares, surface.shares);
        store.Bind(TextureUnit::Main, material->GetTexture("_MainTex"));
        store.Bind(TextureUnit::Normal, material->GetTexture("_BumpMap"));
        store.Bind(TextureUnit::Mirror, material->GetTexture("_Cube"));
        glBlendFunc(surface.sourceFactor, surface.destinationFactor);
        glDepthMask(surface.writesDepth);
        used = &surface;
        usedProgram = program;
    }
    // Differs between batches of the same material, so it is set outside the test above.
    if (bends)
        Program::Set(program->firstBone, batch.firstBone);
    return program->place;
}

void Surfaces::FreeUnused()
{
    std::erase_if(surfaces, [](const auto& entry) { return !entry.second.material; });
    // The last used surface may just have been erased, and a new one could later get the same
    // address and pass for it.
    Forget();
}

} // namespace Engine
