/*
 * Turns a line of points into evenly parted spots, leg by leg; fewer than two points give none.
 */
#include "Game/Town/Grounds/Land/Row.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Dice.h"

std::vector<Placer::Spot> Row::Spots(Dice& dice) const
{
    const float step = std::max(spacing, 0.1f);
    std::vector<Spot> spots;
    for (std::size_t leg = 1; leg < points.size(); leg++) {
        const Vector2 way = points[leg] - points[leg - 1];
        // A leg of 9 metres with a spacing of 4 gets 2 parts of 4.5, with things at 2.25 and 6.75.
        // If they join, each is stretched by 4.5 / 4 = 1.125.
        const int count = std::max(RoundToInt(way.Length() / step), 1);
        const Vector2 part = way / static_cast<float>(count);
        // A positive turn about the upright takes x towards -z, hence the minus.
        const float degrees = -std::atan2(way.y, way.x) * RadiansToDegrees;
        for (int i = 0; i < count; i++)
            spots.push_back({points[leg - 1] + part * (static_cast<float>(i) + 0.5f),
                degrees + dice.Between(-disorder, disorder), joins ? part.Length() / step : 1});
    }
    return spots;
}

void DescribeRow(Engine::Types& types)
{
    types.Add<Row>("Row")
        .Base<Placer>()
        .Field("points", &Row::points)
        .Field("spacing", &Row::spacing)
        .Field("joins", &Row::joins)
        .Field("disorder", &Row::disorder);
}
