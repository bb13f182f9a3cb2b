#pragma once

#include "Game/Base/Names.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

class CargoLoadParticleEffect;

// The hold of a truck, on the object of its body. It takes one of CargoKinds at a time; amounts are cargo units.
class TransportingVehicleController final : public Component {
public:
    // How one kind of cargo looks on the bed.
    struct MaterialsLayout {
        // From 0 to 1.
        void Show(bool isShown, float fill) const;
        bool operator==(const MaterialsLayout&) const = default;

        std::string materialType;
        Ref<SkinnedMeshRenderer> skinnedMeshRenderer; // Grows by its first blend shape.
        Ref<SceneObject> materialParents;             // Otherwise its children appear one by one.
        Ref<SceneObject> cargoLoadParticleEffect;     // A template.
    };

    // On the collider's object or above it. None for a collider of another layer.
    static TransportingVehicleController* Of(const Collider& collider, LayerMask layers);

    // False, and nothing changes, unless it fits whole and is of the kind on board.
    bool LoadCargo(std::string_view cargoType, float newCargoSize);
    // Returns what was taken off.
    float UnloadCargo(float unloadingCargoSize);
    // Only cargo of this kind; an empty text means any.
    void ClearCargo(std::string_view cargoType);
    bool IsAnyCargo(std::string_view cargoType) const { return hasCargo() && currentCargoType == cargoType; }
    bool CargoCompatibility(std::string_view cargoType) const;

    // With the loadout upgrade.
    float MaxCargoSize() const;
    float LeftEmptyCargoSize() const { return MaxCargoSize() - cargoLoadedSize; }
    float CargoLoadingLimitPerSecond() const { return MaxCargoSize() / 5; }
    // What moves in a tenth of a second, and how much of that still fits.
    float StepSize() const { return CargoLoadingLimitPerSecond() / 10; }
    float NextLoadSize() const { return std::min(LeftEmptyCargoSize(), StepSize()); }
    bool IsFull() const { return cargoLoadedSize >= MaxCargoSize(); }
    bool IsEmpty() const { return !hasCargo(); }
    bool hasCargo() const { return cargoLoadedSize > 0; }
    float CurrentFillNormalized() const { return MaxCargoSize() > 0 ? cargoLoadedSize / MaxCargoSize() : 0; }
    // Being loaded or emptied.
    bool IsAtWork() const;
    float VehicleSpeed() const; // km/h.
    void AudioTest();

    void OnUpdate() override;

    Ref<SceneObject> trailerParent; // Of the loading effect.
    std::vector<MaterialsLayout> materialsLayouts;
    std::string currentCargoType;
    float baseCargoSize = 10;
    float cargoLoadedSize = 0;

    Ref<SceneObject> rubbleSource; // The building where it loaded last; stays when it is empty.

private:
    void ShowLoading(std::string_view cargoType);

    Ref<CargoLoadParticleEffect> cargoLoadParticleEffect;
    bool isLoading = false;
    float weight = 0; // The fill that is shown.
};
