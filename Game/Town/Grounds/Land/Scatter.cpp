/*
 * Strews spots over rectangles, one to a cell at most, and thins them by noise so that they stand
 * in groves.
 */
#include "Game/Town/Grounds/Land/Scatter.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Dice.h"

std::vector<Placer::Spot> Scatter::Spots(Dice& dice) const
{
    // Each keeps to a cell of its own and off its edges, so that no two stand in each other.
    constexpr float Margin = 0.14f;
    // The noise changes over about this many cells, which sets the size of groves and clearings.
    constexpr float GroveCells = 5;
    const float step = std::max(spacing, 0.5f);
    std::vector<Spot> spots;
    for (const auto& [west, south, east, north] : areas) {
        // Even an area narrower than the spacing gets one column, and the cells are then fitted to
        // its width.
        const int columns = std::max(RoundToInt((east - west) / step), 1);
        const int rows = std::max(RoundToInt((north - south) / step), 1);
        const Vector2 cell{(east - west) / static_cast<float>(columns), (north - south) / static_cast<float>(rows)};
        for (int i = 0; i < columns * rows; i++) {
            const Vector2 corner{static_cast<float>(i % columns), static_cast<float>(i / columns)};
            // The braces fix the order of the two draws: first x, then z.
            const Vector2 inside{dice.Between(Margin, 1 - Margin), dice.Between(Margin, 1 - Margin)};
            const Vector2 place = Vector2{west, south} + (corner + inside) * cell;
            const Vector2 inNoise = place / (step * GroveCells);
            // Drawn before the test, so each cell uses up three draws whether it is kept or not. A
            // change of share then leaves the place and turn of the other spots alone.
            const float degrees = dice.Between(0, 360);
            // A share of 0.5 keeps the cells where the noise is at most 0.5.
            if (InverseLerp(0.25f, 0.75f, Engine::PerlinNoise(inNoise.x + static_cast<float>(seed), inNoise.y))
                <= share)
                spots.push_back({place, degrees});
        }
    }
    return spots;
}

void DescribeScatter(Engine::Types& types)
{
    types.Add<Scatter>("Scatter")
        .Base<Placer>()
        .Field("areas", &Scatter::areas)
        .Field("spacing", &Scatter::spacing)
        .Field("share", &Scatter::share);
}
