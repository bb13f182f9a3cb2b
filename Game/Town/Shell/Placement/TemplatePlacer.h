#pragma once

#include "Game/Base/Names.h"

#include <string>

// Puts a copy of a template where it stands, and remembers by its id that it did: the next run places it again.
class TemplatePlacer final : public Component {
public:
    const std::string& Id() const { return uniqueId; }
    bool TemplatePlaced() const;
    void SetTemplatePlaced(bool value) const;
    // Does nothing when the copy is there already.
    void PlaceTemplate();
    void RemoveTemplate();

    void OnWake() override;

    std::string uniqueId; // The key of the stored value too: never empty, never shared.
    Ref<SceneObject> original;
    bool placeAtStart = false;

private:
    Ref<SceneObject> instance;
};
