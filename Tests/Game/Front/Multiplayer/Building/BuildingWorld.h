/*
 * A fixture for tests that place building pieces: it launches a level with three frames to settle,
 * then offers placing, choosing and aiming. Placing and aiming end by running a frame so that the
 * caller sees the result; choosing runs none.
 */
#pragma once

#include "Engine/Network/NetworkConnection.h"
#include "Game/Front/Multiplayer/Building/BSystem.h"
#include "Game/Front/Multiplayer/Building/BSystemDebug.h"
#include "Game/Front/Multiplayer/Building/PlaceableObject.h"
#include "ScreenWorld.h"

// Level ground with a host, the building mode, and a camera that only the test moves.
class BuildingWorld : public ScreenWorld {
public:
    static constexpr int BuilderId = 7;

    BuildingWorld()
    {
        Launch("BuildingPlot");
        RunFrames(3);
    }

    // The result is dereferenced, so the name must be one that can be placed and a server must be
    // running. Tests of refusals call PlaceableObject::Place themselves.
    PlaceableObject& Place(const std::string& name, Vector3 position, float heading = 0)
    {
        const Ref<PlaceableObject> placed =
            PlaceableObject::Place(builder, name, position, Quaternion::Euler(0, heading, 0));
        RunFrames(1);
        return *placed;
    }
    static void Choose(std::string_view name) { BSystemDebug::Choose(PlaceableSO::GetPlaceableSO(name)); }
    // The camera ends at point + fromThere: aiming at {0, 0, 4} with the default offset puts it at
    // {0, 5, 1}, looking forward and down.
    void AimAt(Vector3 point, Vector3 fromThere = {0, 5, -3})
    {
        SceneObject& camera = *Scenes::FindObject("MainCamera");
        camera.SetPosition(point + fromThere);
        camera.LookAt(point);
        RunFrames(1);
    }

    Engine::NetworkConnection builder{BuilderId, {}};
};
