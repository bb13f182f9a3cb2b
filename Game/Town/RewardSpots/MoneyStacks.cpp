/*
 * Turns the fullness of a pile into a number of cloned bundles. OnStart lays all that are due at
 * once; after that a timer calls Step, which drops in at most one each time, or clears the stack
 * when none is due. The child count serves as tally and as index of the next place, so the object
 * must have no other children.
 */
#include "Game/Town/RewardSpots/MoneyStacks.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Town/RewardSpots/MoneyPile.h"

namespace {

constexpr int Columns = 3;
constexpr int Rows = 4;
// Six layers of twelve, which makes 72.
constexpr int MostBundles = Columns * Rows * 6;
constexpr float StepInterval = 0.1f;
constexpr float DropHeight = 1.5f;
constexpr float DropSeconds = 0.25f;

} // namespace

void MoneyStacks::OnStart()
{
    // No timer starts without both, so the later methods use them unchecked.
    if (!pile || !bundle)
        return;
    for (int left = BundlesDue(); left > 0; left--)
        AddBundle();
    CallLater(&MoneyStacks::Step, StepInterval, StepInterval);
}

// By the root, so that a first small load already looks like something.
int MoneyStacks::BundlesDue() const
{
    // A pile a quarter full gives 0.5 * 72 = 36 bundles. Rounding up gives at least one as soon as
    // there is anything.
    return static_cast<int>(std::ceil(std::sqrt(pile->Fullness()) * MostBundles));
}

SceneObject& MoneyStacks::AddBundle()
{
    const int index = Object().ChildCount();
    // Index 17 lies in column 2, row 1 and layer 1. Columns and rows are then centred on the
    // object's origin.
    const int column = index % Columns;
    const int row = index / Columns % Rows;
    const int layer = index / (Columns * Rows);
    SceneObject& added = Clone(*bundle, {.parent = &Object()});
    added.SetLocalPosition({spacing.x * (static_cast<float>(column) - (Columns - 1) / 2.0f),
        spacing.y * static_cast<float>(layer), spacing.z * ((Rows - 1) / 2.0f - static_cast<float>(row))});
    constexpr float disorder = 7; // Degrees.
    // The turn looks random, but the same place gets the same one each time.
    added.SetLocalEulerAngles({0, disorder * std::sin(static_cast<float>(index * index)), 0});
    return added;
}

void MoneyStacks::Step()
{
    const int due = BundlesDue();
    // When fewer are due, but not none, the stack stays as it is.
    if (due > Object().ChildCount()) {
        SceneObject& added = AddBundle();
        // AddBundle has already put it in its final place, which must be kept as the goal before
        // it is lifted.
        const Vector3 place = added.LocalPosition();
        added.SetLocalPosition(place + Vector3::Up() * DropHeight);
        Tween::Move(added, place, DropSeconds);
        if (clink)
            clink->Play();
    } else if (due == 0 && Object().ChildCount() > 0) {
        // This ends only because each child is gone at once; a delayed destruction would leave the
        // count unchanged.
        while (Object().ChildCount() > 0)
            DestroyNow(&Object().Child(0));
        if (notes)
            notes->Play();
    }
}

void DescribeMoneyStacks(Engine::Types& types)
{
    types.Add<MoneyStacks>("MoneyStacks")
        .Base<Component>()
        .Field("pile", &MoneyStacks::pile)
        .Field("bundle", &MoneyStacks::bundle)
        .Field("spacing", &MoneyStacks::spacing)
        .Field("notes", &MoneyStacks::notes)
        .Field("clink", &MoneyStacks::clink);
}
