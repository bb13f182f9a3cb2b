#pragma once

#include "Engine/Canvas/Graphic.h"
#include "Engine/Render/Texture.h"

namespace Engine {

enum class PictureKind {
    Whole,
    Sliced, // The borders keep their size, the middle stretches.
    FilledHorizontally,
    FilledVertically,
    FilledRadially, // Clockwise from the top.
};

struct PictureLook {
    Ref<Texture> texture; // None: plain color.
    PictureKind kind = PictureKind::Whole;
    Vector4 borders;             // Left, bottom, right and top, in pixels of the texture.
    float borderScale = 1;       // Units for each of these pixels.
    float fillAmount = 1;        // 0 to 1.
    bool fillsBackwards = false; // From the right, from the top, counter-clockwise.
    bool preservesAspect = false;

    bool operator==(const PictureLook&) const = default;
};

// A texture, or a plain color, over its rectangle.
class Picture : public Graphic, public PictureLook {
public:
    // That of the texture.
    Vector2 PreferredSize(float width) const override;

protected:
    bool HasNewLook() const override;
    void Draw(const Rect& area, float scale, Shape& shape) override;

private:
    void DrawSliced(const Rect& area, Shape& shape) const;
    void DrawRadial(const Rect& area, const Rect& uv, Shape& shape) const;

    PictureLook drawn;
    const Texture* drawnTexture = nullptr;
    Vector2 drawnSize; // Of the texture.
};

} // namespace Engine
