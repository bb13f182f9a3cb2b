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
    unsigned emitterCount = 0; // Since the world began.

    OverlayList overlay;
    int overlayFrame = -1; // In which the overlays were given.

    float scale = 1; // Of the scene's pixels to the screen's.
    float shadowDistance = 63;
    int shadowMapSize = 2048;
    bool hasHardShadows = false;
    float detailBias = 1;
    int bonesPerVertex = 4;

private:
    Subscription drawing;
};

} // namespace Engine
