#pragma once

#include "Engine/Render/Renderer.h"
#include "Engine/Render/Texture.h"

// Puts a picture on a surface that has a material of its own kind, and leaves the others with that material alone.
inline void ShowPoster(Engine::MeshRenderer& surface, Engine::Texture& picture)
{
    if (Engine::Material* material = surface.OwnMaterial(0)) {
        material->SetTexture("_MainTex", &picture);
        material->ApplyProperties();
    }
}
