/*
 * Carries out a ShadowPlan on two depth maps of the same size. Tiles are first brought back from
 * the second map, outdated ones are cleared, and what stands still is drawn. Then tiles are saved
 * to the second map, and only after that is drawn what moves, so that it never gets into the saved
 * tiles. The scissor limits each step to its tiles, and the culling and depth function that
 * ScenePainter::Paint chose are set again after each change.
 */
#include "Engine/Render/Frame/ShadowPainter.h"

#include <epoxy/gl.h>

namespace Engine {

ShadowPainter::ShadowPainter(GraphicsStore& store)
    : store(store)
{
    map.emplace(Target::Kind::Shadows, 1, 1); // Shaders want one, whether or not anything casts a shadow.
    glGenVertexArrays(1, &emptyArray);
    glGenSamplers(1, &comparer);
    glSamplerParameteri(comparer, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glSamplerParameteri(comparer, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glSamplerParameteri(comparer, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    // The sampler belongs to the texture unit, not to the map, so CopyRows can read a map through
    // another unit without the comparison.
    glBindSampler(static_cast<GLuint>(TextureUnit::Shadow), comparer);
}

ShadowPainter::~ShadowPainter()
{
    glDeleteVertexArrays(1, &emptyArray);
    glDeleteSamplers(1, &comparer);
}

void ShadowPainter::Paint(const ShadowPlan& plan, const DrawPoses& poses, int mapSize)
{
    // Asking for the width alone would not do: with a mapSize of 1 the first map already fits, but
    // the second doesn't exist yet.
    if (!savedMap || map->Width() != mapSize) {
        map.emplace(Target::Kind::Shadows, mapSize, mapSize);
        savedMap.emplace(Target::Kind::Shadows, mapSize, mapSize);
    }
    glDepthMask(GL_TRUE);
    glEnable(GL_SCISSOR_TEST);
    CopyRows(*savedMap, *map, plan.restored);
    map->Begin();
    FillRows(clearProgram, plan.outdated);
    for (const ShadowPlan::Copy& copy : plan.copies)
        PaintCasters(copy.still, copy, poses);
    CopyRows(*map, *savedMap, plan.saved);
    map->Begin();
    for (const ShadowPlan::Copy& copy : plan.copies)
        PaintCasters(copy.moving, copy, poses);
    glDisable(GL_SCISSOR_TEST);
}

void ShadowPainter::CopyRows(const Target& from, const Target& to, const std::vector<ShadowPlan::Row>& rows)
{
    if (rows.empty())
        return;
    to.Begin();
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(TextureUnit::Main));
    glBindTexture(GL_TEXTURE_2D, from.TextureId());
    FillRows(copyProgram, rows);
}

void ShadowPainter::CutOut(int left, int bottom, int right, int top) const
{
    // Each edge is rounded by itself, so neighbours meet without a gap even if the size can't be
    // divided by 32. With 100 pixels, tile 1 goes from 3 to 6 and tile 2 from 6 to 9.
    const auto pixels = [&](int tiles) { return tiles * map->Width() / KeptShadows::TilesPerSide; };
    glScissor(pixels(left), pixels(bottom), pixels(right) - pixels(left), pixels(top) - pixels(bottom));
}

void ShadowPainter::FillRows(const Program& program, const std::vector<ShadowPlan::Row>& rows)
{
    if (rows.empty())
        return;
    program.Use();
    glBindVertexArray(emptyArray);
    // Replaces whatever depth is there. Switching the depth test off instead would also stop the
    // writing of depths.
    glDepthFunc(GL_ALWAYS);
    glDisable(GL_CULL_FACE);
    for (const ShadowPlan::Row& row : rows) {
        CutOut(row.x, row.y, row.x + row.length, row.y + 1);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    glEnable(GL_CULL_FACE);
    glDepthFunc(GL_LEQUAL);
}

void ShadowPainter::PaintCasters(
    const std::vector<DrawBatch>& batches, const ShadowPlan::Copy& copy, const DrawPoses& poses)
{
    if (batches.empty())
        return;
    CutOut(copy.left, copy.bottom, copy.right, copy.top);
    // Only what faces away from the sun: the ground, which throws no shadow on anything, then costs nothing.
    glCullFace(GL_FRONT);
    const int place = casterProgram.Find("place");
    const int firstBone = bendingProgram.Find("firstBone");
    for (const Program* program : {&bendingProgram, &casterProgram}) {
        program->Use();
        Program::Set(program->Find("mapStart"), copy.start);
    }
    for (const DrawBatch& batch : batches) {
        if (batch.firstBone < 0) {
            casterProgram.Use();
        } else {
            bendingProgram.Use();
            Program::Set(firstBone, batch.firstBone);
        }
        store.Draw(batch, poses, batch.firstBone < 0 ? place : -1);
    }
    glCullFace(GL_BACK);
}

} // namespace Engine
