#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Render/Overlay.h"

#include <algorithm>
#include <vector>

namespace Engine {

class Camera;
class Light;
class ParticleEmitter;
class Renderer;
class Sky;

// The components that make up the picture, as long as they are switched on.
struct RenderLists {
    // Lets the picture join the frames of the current world.
    RenderLists();

    std::vector<Renderer*> renderers;
    std::vector<Camera*> cameras;
    std::vector<Light*> lights;
    std::vector<Sky*> skies;
    std::vector<ParticleEmitter*> emitters;

    OverlayList overlay;
    int overlayFrame = -1; // In which the overlay was given.

private:
    Subscription drawing;
};

} // namespace Engine
