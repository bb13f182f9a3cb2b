#pragma once

#include "Game/Base/Names.h"

// A trigger in which the gameplay window shows the wallet, from the third mission on.
class GVTriggerGame final : public Component {
public:
    // On foot, or any part of a job vehicle with its driver inside.
    static bool IsPlayer(const Collider& other);

    void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override { ShowWallet(other, false); }

    LayerMask triggerLayer;
    bool showResourcesHud = true;

private:
    void ShowWallet(const Collider& other, bool isShown) const;
};
