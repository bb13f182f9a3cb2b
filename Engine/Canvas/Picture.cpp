/*
 * Fills a shape with the pieces of a picture, whole, cut into nine or partly filled. Draw fits the
 * place to the aspect, trims it together with its texture coordinates by the fill amount, and
 * leaves slicing and radial filling to methods of their own. It also notes what it has drawn,
 * which HasNewLook compares later. Places count y upwards while texture coordinates count v
 * downwards, so each vertical step turns one of them round.
 */
#include "Engine/Canvas/Picture.h"

#include "Engine/Base/Maths.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Engine {

void DescribePicture(Types& types)
{
    types.AddEnumeration<PictureKind>("PictureKind",
        {{"Whole", PictureKind::Whole}, {"Sliced", PictureKind::Sliced},
            {"FilledHorizontally", PictureKind::FilledHorizontally},
            {"FilledVertically", PictureKind::FilledVertically}, {"FilledRadially", PictureKind::FilledRadially}});
    types.Add<Picture>("Picture")
        .Base<Graphic>()
        .Field("texture", &Picture::texture)
        .Field("kind", &Picture::kind)
        .Field("borders", &Picture::borders)
        .Field("borderScale", &Picture::borderScale)
        .Field("fillAmount", &Picture::fillAmount)
        .Field("fillsBackwards", &Picture::fillsBackwards)
        .Field("preservesAspect", &Picture::preservesAspect);
}

Vector2 Picture::PreferredSize(float) const
{
    return texture ? Vector2{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())} : Vector2();
}

bool Picture::HasNewLook() const
{
    // The size is compared as well, so that a texture whose size changes behind the same pointer
    // is drawn anew.
    return texture.Get() != drawnTexture || PreferredSize(0) != drawnSize || drawn != *this;
}

void Picture::Draw(const Rect& area, float, Shape& shape)
{
    drawn = *this;
    drawnTexture = texture.Get();
    shape.texture = drawnTexture;
    const Vector2 size = drawnSize = PreferredSize(0);
    Rect place = area;
    if (preservesAspect && size.x > 0 && size.y > 0) {
        // A texture of 50 by 50 in an area of 200 by 100 is scaled by the smaller of 4 and 2 and
        // ends up 100 by 100 in the middle.
        const Vector2 fitting = size * std::min(area.width / size.x, area.height / size.y);
        place = {area.Center().x - fitting.x / 2, area.Center().y - fitting.y / 2, fitting.x, fitting.y};
    }
    // Plain color is one white point of the atlas.
    Rect uv = texture ? Rect{0, 0, 1, 1} : GlyphAtlas::Current().WhitePoint();
    const float amount = Clamp01(fillAmount);
    const float skipped = fillsBackwards ? 1 - amount : 0;
    switch (kind) {
    case PictureKind::Whole:
        break;
    case PictureKind::Sliced:
        // Without a texture there is nothing to slice, and the place is filled with plain color as
        // a whole.
        if (texture)
            return DrawSliced(place, shape);
        break;
    case PictureKind::FilledHorizontally:
        place = {place.x + place.width * skipped, place.y, place.width * amount, place.height};
        uv = {uv.x + uv.width * skipped, uv.y, uv.width * amount, uv.height};
        break;
    case PictureKind::FilledVertically:
        place = {place.x, place.y + place.height * skipped, place.width, place.height * amount};
        // A quarter filled from below has skipped 0 and starts at v 0.75; filled backwards,
        // skipped is 0.75 and v starts at 0, the top of the texture.
        uv = {uv.x, uv.y + uv.height * (1 - skipped - amount), uv.width, uv.height * amount};
        break;
    case PictureKind::FilledRadially:
        return DrawRadial(place, uv, shape);
    }
    // A fill amount of 0 ends here without a piece.
    if (place.width > 0 && place.height > 0)
        shape.AddPiece(place, uv, PackColor(color));
}

void Picture::DrawSliced(const Rect& area, Shape& shape) const
{
    const Vector2 size = PreferredSize(0);
    // Borders that do not fit become smaller together.
    const float shrink = std::min({borderScale, area.width / std::max(borders.x + borders.z, 1e-3f),
        area.height / std::max(borders.y + borders.w, 1e-3f)});
    const std::array xs{
        area.x, area.x + borders.x * shrink, area.x + area.width - borders.z * shrink, area.x + area.width};
    const std::array ys{
        area.y, area.y + borders.y * shrink, area.y + area.height - borders.w * shrink, area.y + area.height};
    // These stay unscaled: however small the borders are drawn, they show the same part of the
    // texture.
    const std::array us{0.0f, borders.x / size.x, 1 - borders.z / size.x, 1.0f};
    const std::array vs{1.0f, 1 - borders.y / size.y, borders.w / size.y, 0.0f};
    for (std::size_t row = 0; row < 3; row++) {
        for (std::size_t column = 0; column < 3; column++) {
            const Rect place{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            if (place.width > 0 && place.height > 0)
                shape.AddPiece(place, {us[column], vs[row + 1], us[column + 1] - us[column], vs[row] - vs[row + 1]},
                    PackColor(color));
        }
    }
}

void Picture::DrawRadial(const Rect& area, const Rect& uv, Shape& shape) const
{
    // Counted in eighths of a turn, because the corners then lie at 1, 3, 5 and 7.
    const float end = Clamp01(fillAmount) * 8;
    const std::uint32_t packed = PackColor(color);
    // On the edge, (-1, -1) to (1, 1), at so many eighths of a turn from the top.
    const auto vertex = [&](float eighths) {
        const float angle = (fillsBackwards ? -eighths : eighths) * 45 * DegreesToRadians;
        const Vector2 direction{std::sin(angle), std::cos(angle)};
        // Dividing by the larger part pushes the point out to the edge: at one eighth (0.71, 0.71)
        // becomes the corner (1, 1).
        const Vector2 point = direction / std::max(std::abs(direction.x), std::abs(direction.y));
        return OverlayVertex{{area.x + area.width * (point.x + 1) / 2, area.y + area.height * (point.y + 1) / 2},
            {uv.x + uv.width * (point.x + 1) / 2, uv.y + uv.height * (1 - point.y) / 2}, packed};
    };
    const OverlayVertex middle{area.Center(), uv.Center(), packed};
    // Each step adds four vertices for up to a quarter turn, with the corner as a vertex so that
    // the outline does not cut it off. At a fill of 0.3, end is 2.4: the second piece runs from 2
    // to 2.4, and its corner falls together with its end.
    for (float from = 0; from < end; from += 2) {
        const float to = std::min(from + 2, end);
        const float corner = std::min(from + 1, to);
        for (const OverlayVertex& point : {middle, vertex(from), vertex(corner), vertex(to)})
            shape.vertices.push_back(point);
    }
}

} // namespace Engine
