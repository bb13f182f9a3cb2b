#pragma once

#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"

#include <string>

// Something that was built. Only its name and owner travel: when it starts, every peer makes the model, and round a
// floor or a wall the triggers that its neighbours snap to.
class PlaceableObject final : public Engine::NetworkBehaviour {
public:
    // On the server, for the player behind that connection. None, with a warning, for a name that the catalogue lacks,
    // and without a server or a building mode.
    static PlaceableObject* Place(const Engine::NetworkConnection& owner, const std::string& placeableSOUniqueName,
        Vector3 position, const Quaternion& rotation);

    void OnStart() override;

    Engine::SyncVar<int> ownerId{*this};
    Engine::SyncVar<std::string> placeableSOUniqueName{*this};
    Ref<PlaceableSO> placeableSO; // From its start on.

private:
    void CreateFloorTriggers();
    void CreateWallTriggers();
    void CreateTrigger(PlaceableSO::Direction direction, PlaceableSO::Type type, Vector3 localPosition);
};
