#pragma once

#include "Game/Base/Names.h"

class GadsmeCrossPromoObject;
class GadsmePlacement;

// A billboard in the world. It stays hidden until the GadsmeBinding of the game has decided, and for good where that
// wants no billboards.
class GadsmeSceneObject final : public Component {
public:
    // A click that was meant for it. It counts where the placement is clickable.
    void Click() const;

    void OnWake() override;

    Ref<SceneObject> content; // All that can be seen of it.
    Ref<GadsmePlacement> placement;
    Ref<GadsmeCrossPromoObject> crossPromoObject; // May be none.

private:
    void GadsmeBindingInitialized();
    void ShowFallback(bool isShown);

    bool isFallbackShown = false;
};
