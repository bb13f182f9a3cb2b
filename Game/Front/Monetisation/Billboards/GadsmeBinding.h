#pragma once

#include "Engine/Input/Input.h"
#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppEnumType.h"
#include "Game/Town/Shell/World/StagehandSingleton.h"

#include <map>
#include <vector>

struct DisplayAppCrossPromoInfo;

// Decides for the billboards of the world: whether there are any, which of the publisher's titles each promotes, and
// which clicks are meant for them. One in the game scene.
class GadsmeBinding final : public StagehandSingleton<GadsmeBinding> {
public:
    static constexpr int CallOrder = -150; // Before the controls, which let go of a captured mouse.

    // It has decided: once, when the remote values are there or have failed to come.
    static Event<>& IsInitializedEvent();
    bool IsInitialized() const { return isInitialized; }
    bool IsGadsmeEnabled() const { return isGadsmeEnabled; }
    bool UseOnlyCP() const { return useOnlyCP; }                   // No advertisements of others.
    bool ForceClicable() const { return forceClicableOnGameplay; } // Every billboard takes clicks.

    // The next title to promote; each comes once before any comes again. None when there is none.
    DisplayAppCrossPromoInfo* GetCrossPromoInfo() const;
    // The one whose picture the player sees, and clicks into.
    void SetGadsmeCamera(Camera* camera);
    static void CrossPromoClicked(DisplayAppEnumType displayApp);

    void OnStart() override;
    void OnUpdate() override;

    // Authored; remote values go before them.
    bool useOnlyCP = false;
    bool useAllAvailableCP = false; // Adds all that have an icon to the order.
    bool forceClicableOnGameplay = false;
    std::vector<DisplayAppEnumType> crossPromoOrder;

private:
    void QuixPluginsBindingInitialized();
    void InitCrossPromoButtons();
    void FollowPointer(const Engine::Touch& pointer, bool begins, bool ends);
    void Click(Vector2 screenPoint) const;

    bool isInitialized = false;
    bool isGadsmeEnabled = false;
    Ref<Camera> gadsmeCamera;
    std::map<int, float> slipped; // By each touch and the mouse since it went down, in pixels. Endless when something
                                  // else took the press.
};
