#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

#include <map>
#include <vector>

class UISlot;

// The open bag of the player. An item is dragged from slot to slot; a click puts it on, or takes it off.
class UIPlayerInventory final : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
public:
    static inline Ref<UIPlayerInventory> _instance;
    static inline Ref<SceneObject> WeaponWheel; // The child of that name.

    std::vector<Ref<UISlot>> equipment; // From the ammunition slot on.
    Ref<SceneObject> slotTemplate;      // With a UISlot.
    Ref<SceneObject> content;           // The parent of the bag's slots.

    void ProcessBackRequest() override;

    void OnWake() override;
    void OnUpdate() override;

protected:
    void OnWillShow() override;
    void OnWillHide() override;

private:
    void AddView(int index, UISlot& view);
    void UpdateView();

    std::map<int, Ref<UISlot>> views; // By the index of their slot.
};
