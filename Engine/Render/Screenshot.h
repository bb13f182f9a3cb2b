#pragma once

#include "Engine/Render/Texture.h"

#include <memory>
#include <string>

namespace Engine {

// The picture of the last frame, as large as the screen. None without a window.
std::unique_ptr<Texture> TakePicture();
// Writes it as PNG. False, after logging why, when there is none or the file cannot be written.
bool SavePicture(const std::string& file);

// How many pixels of its own the scene gets for each of the screen's, along both sides: 0.25 to 2. The canvas stays
// sharp. Less is faster.
float RenderScale();
void SetRenderScale(float scale);
// Metres ahead of a camera up to which the sun casts shadows; 0: none. Nearer is sharper.
float ShadowDistance();
void SetShadowDistance(float metres);
// Pixels along a side of the shadow map: 256 to 4096.
int ShadowMapSize();
void SetShadowMapSize(int pixels);
// Their edges are soft at first.
void SetHardShadows(bool areHard);
// Scales the distances at which far and simpler meshes take over: 0.1 to 4. Less is faster.
float DetailBias();
void SetDetailBias(float bias);
// How many bones bend a vertex, the heaviest first: 1 to 4.
void SetBonesPerVertex(int count);

} // namespace Engine
