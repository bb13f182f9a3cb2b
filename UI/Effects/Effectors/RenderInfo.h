#pragma once

#include "Engine/Objects/SceneObject.h"

#include <memory>

namespace Halvern::Effects {

// Colour and opacity of whatever shows an object. Harmless once that is gone.
class RenderInfo {
public:
    // Of the object's canvas group, else its picture or text, else its renderer, which gets blended materials of its
    // own for as long as this lives. None when it has none of them.
    static std::unique_ptr<RenderInfo> Of(const Engine::SceneObject& object);
    virtual ~RenderInfo() = default;

    virtual Engine::Color Color() const = 0;
    virtual void SetColor(const Engine::Color& color) = 0;
    virtual float Alpha() const { return Color().a; }
    virtual void SetAlpha(float alpha) { SetColor(Color().WithAlpha(alpha)); }
    virtual void SetEnabled(bool isEnabled) = 0;
};

} // namespace Halvern::Effects
