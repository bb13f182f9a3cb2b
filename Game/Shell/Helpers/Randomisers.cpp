/*
 * Makes random choices for scenes: which child is shown, which material is worn, when a clip
 * plays, and vectors drawn from ranges. The components choose when they are enabled or started,
 * and the clip player keeps scheduling itself; the vector structs hold only their ranges and draw
 * anew at each call.
 */
#include "Game/Shell/Helpers/Randomisers.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

using namespace Engine;

namespace {

// The list must not be empty, which both callers check first. Three values give an index of 0, 1
// or 2.
template<class T>
const T& Draw(const std::vector<T>& values)
{
    return values[static_cast<std::size_t>(Random::Range(0, static_cast<int>(values.size())))];
}

} // namespace

void RandomChildActivator::OnEnabled()
{
    // Each draw is independent, so the same child may come up twice in a row.
    const int chosen = Random::Range(0, Object().ChildCount());
    for (int i = 0; i < Object().ChildCount(); i++)
        Object().Child(i).SetActive(i == chosen);
}

void RandomMaterial::OnStart()
{
    if (materials.empty())
        return;
    // Drawn once for the whole object, so that all its parts match.
    const Ref<Material> chosen = Draw(materials);
    for (Renderer* renderer : Object().GetComponentsInChildren<Renderer>(true)) {
        // Taken by reference, so that the assignment replaces the renderer's own entry. A material
        // named "Body_COLOR_1" is replaced, one named "Body" is kept.
        for (Ref<Material>& material : renderer->materials) {
            if (material && material->Name().find("_COLOR") != std::string::npos)
                material = chosen;
        }
    }
}

void RandomStartAnimation::OnStart()
{
    if (!anim)
        anim = Object().GetComponent<ClipPlayer>();
    PlayLater();
}

void RandomStartAnimation::PlayLater()
{
    // A new delay is drawn for each round. It counts from the moment the last clip was started,
    // not from its end.
    CallLater(&RandomStartAnimation::Play, Random::Range(minDelay, maxDelay));
}

void RandomStartAnimation::Play()
{
    if (anim)
        anim->Play(animationName);
    // Schedules the next round even when there was no player to play the clip, so the chain does
    // not break.
    PlayLater();
}

Vector2 RandomVector2::Range() const
{
    return {Random::Range(minRange.x, maxRange.x), Random::Range(minRange.y, maxRange.y)};
}

Vector3 RandomVector3::Random() const
{
    // The components are drawn independently, so the results fill a box between the two corners.
    return {Random::Range(minRange.x, maxRange.x), Random::Range(minRange.y, maxRange.y),
        Random::Range(minRange.z, maxRange.z)};
}

Vector3 RandomListVector3::Random() const
{
    // The range is drawn first and the vector within it second, so a small range is chosen as
    // readily as a large one.
    return CanUse() ? Draw(randoms).Random() : Vector3();
}

void DescribeRandomisers(Types& types)
{
    types.Add<RandomChildActivator>("RandomChildActivator").Base<Component>();
    types.Add<RandomMaterial>("RandomMaterial").Base<Component>().Field("materials", &RandomMaterial::materials);
    types.Add<RandomStartAnimation>("RandomStartAnimation")
        .Base<Component>()
        .Field("anim", &RandomStartAnimation::anim)
        .Field("animationName", &RandomStartAnimation::animationName)
        .Field("minDelay", &RandomStartAnimation::minDelay)
        .Field("maxDelay", &RandomStartAnimation::maxDelay);
    types.Add<RandomVector2>("RandomVector2")
        .Field("minRange", &RandomVector2::minRange)
        .Field("maxRange", &RandomVector2::maxRange);
    types.Add<RandomVector3>("RandomVector3")
        .Field("minRange", &RandomVector3::minRange)
        .Field("maxRange", &RandomVector3::maxRange);
    types.Add<RandomListVector3>("RandomListVector3").Field("randoms", &RandomListVector3::randoms);
}
