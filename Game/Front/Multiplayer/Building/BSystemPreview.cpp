/*
 * Shows a ghost of the chosen thing. BSystem's event of a new choice rebuilds the model, and each
 * late update copies the pose and the verdict of the last aim onto it.
 */
#include "Game/Front/Multiplayer/Building/BSystemPreview.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Building/BSystem.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"

#include <stdexcept>

void BSystemPreview::OnWake()
{
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
    Listen(BSystem::OnCurrentPlaceableSOChangedAction(), [this] { UpdateModel(); });
}

// Runs late so that BSystem has already aimed in this frame; otherwise the ghost would trail
// behind the view.
void BSystemPreview::OnLateUpdate()
{
    if (!_model)
        return;
    _model->SetActive(BSystem::canPlace());
    _model->SetPose(BSystem::position(), BSystem::rotation());
}

void BSystemPreview::UpdateModel()
{
    // The old ghost goes even when nothing is chosen now.
    DestroyNow(_model.Get());
    const PlaceableSO* chosen = BSystem::currentPlaceableSO();
    if (!chosen)
        return;
    // Starts hidden, until the next late update finds that it fits.
    _model = Clone(*chosen->modelTemplate, {.parent = &Object(), .isActive = false});
    _model->SetLocalScale(_model->LocalScale() * 1.01f); // It would flicker where it touches what stands there.
    // With its colliders on, the ghost could stop the aiming ray or count as an obstacle to
    // itself.
    for (Collider* collider : _model->GetComponentsInChildren<Collider>(true))
        collider->SetEnabled(false);
    for (MeshRenderer* renderer : _model->GetComponentsInChildren<MeshRenderer>(true)) {
        // The material is picked when the model is built, so a change of the edit mode shows with
        // the next choice.
        renderer->materials = {BSystem::editMode() ? _materialEdit : _material};
        renderer->castsShadows = false;
    }
}

void DescribeBSystemPreview(Engine::Types& types)
{
    types.Add<BSystemPreview>("BSystemPreview")
        .Base<Component>()
        .Field("_material", &BSystemPreview::_material)
        .Field("_materialEdit", &BSystemPreview::_materialEdit);
}
