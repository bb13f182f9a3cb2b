/*
 * Paints the frames of the current world and reads them back as pictures. Creating the render
 * lists subscribes PaintFrame to the world's drawing; it gets the world's painter, which draws the
 * scene at its own scale, smooths it into a picture of the screen's size, lays the overlay on top
 * and shows the result. DrawOverlay gathers triangles for this beforehand. TakePicture paints the
 * same way but reads the pixels instead of showing them. The settings at the end are kept in the
 * same lists.
 */
#include "Engine/Render/Screenshot.h"

#include "Engine/Display/Display.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/Frame/ScenePainter.h"
#include "Engine/Render/Graphics/Context.h"
#include "Engine/Render/Graphics/OverlayPainter.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <array>
#include <bit>
#include <optional>
#include <span>
#include <utility>

namespace Engine {
namespace {

SDL_Window* Window()
{
    return static_cast<SDL_Window*>(Display::NativeWindow());
}

// Those of earlier frames are dropped.
RenderLists& OverlaysOfThisFrame()
{
    auto& lists = World::Current().Room<RenderLists>();
    // The first call in a frame empties the lists and later ones add to them. The painter asks
    // through here too, so a frame without any overlay does not repeat the old one.
    if (lists.overlayFrame != Clock::FrameCount())
        lists.overlay.Clear();
    lists.overlayFrame = Clock::FrameCount();
    return lists;
}

// Puts the picture of a frame together. Made when a window is there.
class Painter {
public:
    explicit Painter(SDL_Window* window)
        : window(window)
        , context(window)
    {
    }

    void Paint()
    {
        const ScreenInfo& screen = Display::Screen();
        // At least one pixel, so that a screen without size still gives valid targets.
        const int width = std::max(screen.width, 1);
        const int height = std::max(screen.height, 1);
        const float scale = RenderScale();
        const auto scaled = [scale](int pixels) {
            return std::max(static_cast<int>(std::lround(static_cast<float>(pixels) * scale)), 1);
        };
        Fit(scene, Target::Kind::Scene, scaled(width), scaled(height));
        Fit(picture, Target::Kind::Colors, width, height);
        // Those of a window that has just opened, while the scene behind it is drawn.
        for (const OverlayBatch& batch : OverlaysOfThisFrame().overlay.batches) {
            if (batch.texture)
                batch.texture->DecodeAhead();
        }
        scenePainter.Paint(*scene);
        if (scale == 1) {
            scenePainter.CopySmoothly(*scene, *picture);
        } else {
            // At another scale the smoothing happens at the size of the scene, and the result is
            // then stretched or shrunk to the screen.
            Fit(smoothScene, Target::Kind::Colors, scene->Width(), scene->Height());
            scenePainter.CopySmoothly(*scene, *smoothScene);
            smoothScene->CopyTo(*picture);
            picture->Begin();
        }
        // Comes after the scaling and at the size of the screen, so the render scale does not blur
        // it.
        overlayPainter.Paint(OverlaysOfThisFrame().overlay, width, height);
        if (Clock::FrameCount() % 256 == 0)
            scenePainter.FreeUnused();
    }

    void Show()
    {
        int width = 0;
        int height = 0;
        // The drawable size is in pixels and can differ from the size of the window on dense
        // displays.
        SDL_GL_GetDrawableSize(window, &width, &height);
        picture->CopyToWindow(width, height);
        context.Present();
    }

    std::unique_ptr<Texture> Read() const
    {
        constexpr std::array<std::uint8_t, 4> solid{0, 0, 0, 255};
        // Built from bytes in memory order, so the mask hits the fourth byte, the opacity, on
        // machines of either byte order.
        const auto alpha = std::bit_cast<std::uint32_t>(solid);
        const auto width = static_cast<std::size_t>(picture->Width());
        const auto height = static_cast<std::size_t>(picture->Height());
        std::vector<std::uint8_t> pixels(width * height * 4);
        picture->Begin();
        // Rows of four-byte pixels need no padding under OpenGL's default alignment, so the buffer
        // is filled without gaps.
        glReadPixels(0, 0, picture->Width(), picture->Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        // They come from the bottom up.
        const std::span all(reinterpret_cast<std::uint32_t*>(pixels.data()), width * height);
        // Swaps rows from both ends and makes them opaque. Rounding up includes the middle row: at
        // a height of 5 row 2 is swapped with itself and still gets its opacity.
        for (std::size_t row = 0; row < (height + 1) / 2; row++) {
            std::uint32_t* upper = &all[row * width];
            std::uint32_t* lower = &all[(height - 1 - row) * width];
            for (std::size_t i = 0; i < width; i++)
                upper[i] = std::exchange(lower[i], upper[i] | alpha) | alpha;
        }
        return std::make_unique<Texture>(picture->Width(), picture->Height(), std::move(pixels));
    }

private:
    static void Fit(std::optional<Target>& target, Target::Kind kind, int width, int height)
    {
        // Kept from frame to frame and made anew when the size changes.
        if (!target || target->Width() != width || target->Height() != height)
            target.emplace(kind, width, height);
    }

    SDL_Window* window;
    // Declared before the store, the painters and the targets, so it is made before them and
    // destroyed after them; they need a living context.
    GraphicsContext context;
    GraphicsStore store;
    ScenePainter scenePainter{store};
    OverlayPainter overlayPainter{store};
    std::optional<Target> scene;
    std::optional<Target> smoothScene;
    std::optional<Target> picture;
};

// Keeps the painter of a world, or knows that none can be made.
struct PainterRoom {
    std::unique_ptr<Painter> painter;
    bool hasFailed = false;

    Painter* Get()
    {
        SDL_Window* window = Window();
        if (!window || hasFailed)
            return nullptr;
        if (!painter) {
            // Set before the attempt: if the constructor throws, it stays set, and later frames
            // get no painter instead of trying again.
            hasFailed = true;
            painter = std::make_unique<Painter>(window);
            hasFailed = false;
        }
        return painter.get();
    }
};

// A hidden window gets its picture only when somebody takes it.
void PaintFrame()
{
    SDL_Window* window = Window();
    if (!window || (SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN))
        return;
    if (Painter* painter = World::Current().Room<PainterRoom>().Get()) {
        painter->Paint();
        painter->Show();
    }
}

} // namespace

// The subscription is a member, so it lasts as long as these lists.
RenderLists::RenderLists()
    : drawing(World::Current().Drawing.Subscribe(PaintFrame))
{
}

void DrawOverlay(const OverlayList& list)
{
    RenderLists& lists = OverlaysOfThisFrame();
    // Indices count from the start of their own list, so they are moved behind what is there:
    // after 4 vertices, index 0 becomes 4. Both sizes must be read before anything is added.
    const auto firstVertex = static_cast<std::uint32_t>(lists.overlay.vertices.size());
    const auto firstIndex = static_cast<std::uint32_t>(lists.overlay.indices.size());
    lists.overlay.vertices.insert(lists.overlay.vertices.end(), list.vertices.begin(), list.vertices.end());
    for (const std::uint32_t index : list.indices)
        lists.overlay.indices.push_back(firstVertex + index);
    // A copy, so that the caller's list keeps its own offsets.
    for (OverlayBatch batch : list.batches) {
        batch.firstIndex += firstIndex;
        lists.overlay.batches.push_back(batch);
    }
}

std::unique_ptr<Texture> TakePicture()
{
    Painter* painter = World::Exists() ? World::Current().Room<PainterRoom>().Get() : nullptr;
    if (!painter)
        return nullptr;
    // Paints anew rather than reusing the last frame, so a hidden window yields a picture too.
    // Overlays given in this frame are still there.
    painter->Paint();
    return painter->Read();
}

bool SavePicture(const std::string& file)
{
    const auto picture = TakePicture();
    if (!picture)
        PlainLog::Error("There is no picture to save: nothing is drawn without a window.");
    else if (!picture->Save(file))
        PlainLog::Error("The picture \"" + file + "\" cannot be written.");
    else
        return true;
    return false;
}

float RenderScale()
{
    return World::Current().Room<RenderLists>().scale;
}

void SetRenderScale(float scale)
{
    // Values outside are held at the limits: 3 becomes 2. The targets follow at the next painting,
    // when their size no longer fits.
    World::Current().Room<RenderLists>().scale = std::clamp(scale, 0.25f, 2.0f);
}

void SetHardShadows(bool areHard)
{
    World::Current().Room<RenderLists>().hasHardShadows = areHard;
}

float DetailBias()
{
    return World::Current().Room<RenderLists>().detailBias;
}

void SetDetailBias(float bias)
{
    World::Current().Room<RenderLists>().detailBias = std::clamp(bias, 0.1f, 4.0f);
}

void SetBonesPerVertex(int count)
{
    World::Current().Room<RenderLists>().bonesPerVertex = std::clamp(count, 1, 4);
}

float ShadowDistance()
{
    return World::Current().Room<RenderLists>().shadowDistance;
}

void SetShadowDistance(float metres)
{
    // A negative distance becomes 0, which means no shadows.
    World::Current().Room<RenderLists>().shadowDistance = std::max(metres, 0.0f);
}

int ShadowMapSize()
{
    return World::Current().Room<RenderLists>().shadowMapSize;
}

void SetShadowMapSize(int pixels)
{
    // Limits the size without rounding it: 1000 stays 1000.
    World::Current().Room<RenderLists>().shadowMapSize = std::clamp(pixels, 256, 4096);
}

} // namespace Engine
