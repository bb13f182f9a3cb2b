/*
 * Fills the line between two points with copies of template houses. On waking it drops unusable
 * templates, clones houses until the line is about full, colours them, and then stretches their
 * widths and sets them down one after another. The draws come from one Dice in a fixed order:
 * houses, walls, roofs, accents, setbacks. An empty list of colours draws nothing, so filling it
 * also changes the draws that follow.
 */
#include "Game/Town/Grounds/Buildings/Terrace.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Building.h"
#include "Game/Town/Grounds/Dice.h"
#include "Game/Town/Grounds/Pieces.h"

namespace {

// Each round in ChooseHouses takes at least this much off the line, so the loop ends even if a
// template has no width.
constexpr float NarrowestHouse = 2;
constexpr float DeepestSetBack = 0.35f;

// Switched off, so that their plans can still be changed.
std::vector<Building*> ChooseHouses(const Terrace& terrace, Dice& dice)
{
    std::vector<Building*> chosen;
    Ref<SceneObject> last;
    for (float left = Distance(terrace.from, terrace.to);;) {
        last = dice.PickOther(terrace.houses, last);
        const float width = std::max(last->GetComponent<Building>()->size.x, NarrowestHouse);
        // On 20 metres, houses of 6 without gaps start at 20, 14 and 8 left; the last 2 are less
        // than half a house, so three are chosen.
        if (!chosen.empty() && left < width / 2)
            return chosen;
        left -= width + std::max(terrace.gap, 0.0f);
        SceneObject& house = Engine::Clone(*last, {.parent = &terrace.Object(), .isActive = false});
        house.SetName("House " + std::to_string(chosen.size() + 1));
        chosen.push_back(house.GetComponent<Building>());
    }
}

void Paint(
    const std::vector<Building*>& houses, Color BuildingPlan::* part, const std::vector<Color>& colors, Dice& dice)
{
    Color last;
    for (std::size_t i = 0; i < houses.size() && !colors.empty(); i++)
        houses[i]->*part = last = dice.PickOther(colors, last);
}

} // namespace

void Terrace::OnWake()
{
    std::erase_if(houses, [](const Ref<SceneObject>& house) { return !house || !house->GetComponent<Building>(); });
    // A first house below this object means that the row stands already.
    if (houses.empty() || Object().Find("House 1"))
        return;
    Dice dice(seed);
    const std::vector<Building*> row = ChooseHouses(*this, dice);
    Paint(row, &BuildingPlan::wallColor, wallColors, dice);
    Paint(row, &BuildingPlan::roofColor, roofColors, dice);
    Paint(row, &BuildingPlan::accentColor, accentColors, dice);

    float widths = 0;
    for (const Building* house : row)
        widths += house->size.x;
    // The gaps keep their size and the widths take up the rest: on 23 metres, three houses of 6
    // with gaps of 1 get 21 / 18 and become 7 wide.
    const float stretch = (Distance(from, to) - gap * static_cast<float>(row.size() - 1)) / widths;
    const Vector2 along = (to - from).Normalized();
    const Vector2 back = -Pieces::RightOf(along);
    Vector2 corner = from;
    auto sign = signs.begin();
    for (Building* house : row) {
        house->size.x *= stretch;
        house->hasLeftNeighbour = gap <= 0 && house != row.front();
        house->hasRightNeighbour = gap <= 0 && house != row.back();
        if (house->front == FrontKind::Shop && sign != signs.end())
            house->sign = *sign++;
        // A house is placed by its middle, so half its depth brings the front to the line.
        const float setBack = house->size.y / 2 + dice.Between(0, DeepestSetBack);
        house->Object().SetLocalPosition(Pieces::AtHeight(corner + along * (house->size.x / 2) + back * setBack, 0));
        // Its z points to the back, so its front at -z looks to the right of the line.
        house->Object().SetLocalRotation(Quaternion::LookRotation(Pieces::AtHeight(back, 0)));
        house->Object().SetActive(true);
        corner += along * (house->size.x + gap);
    }
}

void DescribeTerrace(Engine::Types& types)
{
    types.Add<Terrace>("Terrace")
        .Base<Component>()
        .Field("from", &Terrace::from)
        .Field("to", &Terrace::to)
        .Field("gap", &Terrace::gap)
        .Field("seed", &Terrace::seed)
        .Field("houses", &Terrace::houses)
        .Field("wallColors", &Terrace::wallColors)
        .Field("roofColors", &Terrace::roofColors)
        .Field("accentColors", &Terrace::accentColors)
        .Field("signs", &Terrace::signs);
}
