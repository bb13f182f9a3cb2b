/*
 * Holds the chosen placeable, its change event and two mode flags for the current world, reachable
 * without a component. Choose stores the choice before it raises the event, so listeners read the
 * new one, and they are told even when the same thing is chosen again.
 */
#include "Game/Multiplayer/Building/BSystem.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Multiplayer/Building/PlaceableSO.h"

#include <stdexcept>

namespace {

struct Statics {
    Ref<PlaceableSO> currentPlaceableSO;
    Event<> onCurrentPlaceableSOChanged;
    bool inMenu = false;
    bool editMode = false;
};

Statics& Shared()
{
    return World::Current().Room<Statics>();
}

} // namespace

PlaceableSO* BSystem::currentPlaceableSO()
{
    return Shared().currentPlaceableSO.Get();
}

void BSystem::Choose(PlaceableSO* placeableSO)
{
    Shared().currentPlaceableSO = placeableSO;
    OnCurrentPlaceableSOChangedAction().Raise();
}

Event<>& BSystem::OnCurrentPlaceableSOChangedAction()
{
    return Shared().onCurrentPlaceableSOChanged;
}

bool& BSystem::inMenu()
{
    return Shared().inMenu;
}

bool& BSystem::editMode()
{
    return Shared().editMode;
}

void BSystem::OnWake()
{
    // A second component is refused before it can clear the choice made under the first.
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
    Choose(nullptr);
}

void DescribeBSystem(Engine::Types& types)
{
    types.Add<BSystem>("BSystem").Base<Component>();
}
