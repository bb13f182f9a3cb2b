/*
 * Draws a frame in two passes over the cameras. The first collects what each camera sees and what
 * its shadows need, and both add to one shared set of poses; then the bones go to the graphics
 * card once for all cameras. The second fills the uniform buffer, updates the shadow map and
 * paints the view. Both passes keep the same order of cameras, because the shadow plans must be
 * carried out as they were made.
 */
#include "Engine/Render/Frame/ScenePainter.h"

#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Frame/FrameValues.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/ParticleEmitter.h"

#include <epoxy/gl.h>

#include <string_view>

namespace Engine {
namespace {

// As in Shaders/Sky.glsl.
constexpr int SkyColumns = 12;
constexpr int SkyRows = 24;

// A driver that draws by software begins only when it has the whole scene, unless it is asked to; until then the other
// cores rest. Smaller shares would cost more than they gain.
constexpr std::size_t VerticesPerShare = 25000;

bool DrawsBySoftware()
{
    const auto* driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return driver && std::string_view(driver).starts_with("llvmpipe");
}

template<class Value>
void Refill(GLenum kind, GLuint buffer, const std::vector<Value>& values)
{
    // glBufferData gives the buffer a new store, so draws still under way keep reading the old
    // one.
    glBindBuffer(kind, buffer);
    glBufferData(kind, static_cast<GLsizeiptr>(values.size() * sizeof(Value)), values.data(), GL_STREAM_DRAW);
}

} // namespace

ScenePainter::ScenePainter(GraphicsStore& store)
    : store(store)
    , surfaces(store)
    , flatPainter(store)
    , skyProgram("Sky")
    , smoothProgram("Smooth")
    , drawsInShares(DrawsBySoftware())
    , shadowPainter(store)
{
    glGenBuffers(1, &frameBuffer);
    glGenBuffers(1, &boneBuffer);
    glGenTextures(1, &boneTexture);
    glGenVertexArrays(1, &emptyArray);
}

ScenePainter::~ScenePainter()
{
    const GLuint buffers[] = {frameBuffer, boneBuffer};
    glDeleteBuffers(2, buffers);
    glDeleteTextures(1, &boneTexture);
    glDeleteVertexArrays(1, &emptyArray);
}

void ScenePainter::Paint(const Target& target)
{
    std::vector<Camera*> cameras = Camera::All();
    // What stands below a camera that clears the whole picture is never seen.
    const auto lowest = std::ranges::find_if(
        cameras.rbegin(), cameras.rend(), [](const Camera* camera) { return camera->clearsBackground; });
    // base() points one past the element that a reverse iterator stands for, hence std::prev. Of
    // the cameras A, B, C and D, where A and C clear, C is found, and A and B are erased.
    if (lowest != cameras.rend())
        cameras.erase(cameras.begin(), std::prev(lowest.base()));

    poses.Clear();
    views.resize(std::max(views.size(), cameras.size()));
    std::vector<FrameValues> values;
    for (std::size_t i = 0; i < cameras.size(); i++) {
        if (!views[i])
            views[i] = std::make_unique<View>();
        values.emplace_back(*cameras[i]);
        Collect(*cameras[i], values[i], *views[i], 1.5f / static_cast<float>(target.Height()));
    }
    UploadBones();

    glFrontFace(GL_CW);
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    for (std::size_t i = 0; i < cameras.size(); i++) {
        glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBuffer);
        glBufferData(GL_UNIFORM_BUFFER, sizeof(FrameValues), &values[i], GL_STREAM_DRAW);
        // The shadow painter makes its own maps the target, so the camera's target has to begin
        // after it.
        if (values[i].HasShadows())
            shadowPainter.Paint(views[i]->shadows, poses, World::Current().Room<RenderLists>().shadowMapSize);
        target.Begin();
        PaintView(*views[i], *cameras[i]);
    }
    if (cameras.empty()) {
        target.Begin();
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
}

void ScenePainter::CopySmoothly(const Target& scene, const Target& copy)
{
    scene.CopyTo(copy);
    copy.Begin();
    smoothProgram.Use();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, scene.TextureId());
    glBindVertexArray(emptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void ScenePainter::FreeUnused()
{
    store.FreeUnused();
    surfaces.FreeUnused();
    glReleaseShaderCompiler();
}

// pixelSize is 1.5 over the height of the target. With 1000 pixels and a field of view of 90
// degrees it is 0.0015, and the tangent is 1: the deviation is 0.0015 at a distance of 1, where a
// pixel covers 2 / 1000 = 0.002.
void ScenePainter::Collect(const Camera& camera, const FrameValues& values, View& view, float pixelSize)
{
    const auto& renderers = World::Current().Room<RenderLists>().renderers;
    const Vector3 position{values.cameraPosition.x, values.cameraPosition.y, values.cameraPosition.z};
    // Three quarters of a pixel.
    const float deviation = pixelSize * std::tan(camera.fieldOfView / 2 * DegreesToRadians);
    const DrawList::Viewer viewer{
        values.toClip, position, camera.layers, pixelSize, values.PointLights(), deviation, values.ToShadowReach()};
    view.seen.Collect(renderers, viewer, poses);
    const int mapSize = World::Current().Room<RenderLists>().shadowMapSize;
    // Without shadows the view keeps the plan of an earlier frame. Paint asks the same values
    // again and so doesn't carry it out.
    if (values.HasShadows())
        keptShadows.Plan(renderers, viewer, view.seen, values, mapSize, poses, view.shadows);
}

void ScenePainter::UploadBones()
{
    if (poses.bones.empty())
        return;
    Refill(GL_TEXTURE_BUFFER, boneBuffer, poses.bones);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(TextureUnit::Bones));
    glBindTexture(GL_TEXTURE_BUFFER, boneTexture);
    glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, boneBuffer);
}

void ScenePainter::PaintView(const View& view, const Camera& camera)
{
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(TextureUnit::Shadow));
    glBindTexture(GL_TEXTURE_2D, shadowPainter.TextureId());
    surfaces.Forget();

    const auto& batches = view.seen.Batches();
    // Runs on from the solid batches to the blended ones. A mesh of 2000 vertices in 10 poses
    // counts 20000; another 6000 make 26000, which is over the share, so the driver is set to work
    // and the count starts again.
    std::size_t vertices = 0;
    const auto draw = [&](std::size_t from, std::size_t to) {
        for (std::size_t i = from; i < to; i++) {
            store.Draw(batches[i], poses, surfaces.Use(batches[i]));
            vertices += batches[i].mesh->vertices.size() * batches[i].poseCount;
            if (drawsInShares && vertices > VerticesPerShare) {
                glFlush();
                vertices = 0;
            }
        }
    };
    draw(0, view.seen.FirstBlended());
    // The sky follows the solid things, so that the depth test can spare what they cover, and
    // precedes the blended ones, which need it behind them. Each of the 24 rows is one instance: a
    // strip of 2 * 13 = 26 vertices, thus 24 triangles for 12 columns.
    if (camera.clearsBackground) {
        skyProgram.Use();
        glBindVertexArray(emptyArray);
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 2 * (SkyColumns + 1), SkyRows);
    }
    surfaces.Forget();
    glEnable(GL_BLEND);
    draw(view.seen.FirstBlended(), batches.size());
    // Particles are still tested against the depths but leave none of their own, so they don't cut
    // each other off.
    glDepthMask(GL_FALSE);
    flats.Clear();
    for (const ParticleEmitter* emitter : World::Current().Room<RenderLists>().emitters) {
        if (camera.layers.Has(emitter->Object().Layer()))
            flats.Add(*emitter, camera.Object());
    }
    flatPainter.Paint(flats, camera.Object().Position());
    glDisable(GL_BLEND);
    glDepthMask(GL_TRUE);
}

} // namespace Engine
