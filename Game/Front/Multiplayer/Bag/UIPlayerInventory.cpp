/*
 * Draws the player's inventory and passes clicks and drags back to it. The inventory owns the
 * items; this window keeps just one view for a slot index and copies the slots into the views in
 * each update, so a move needs no redraw of its own. Equipment views come from the scene, while
 * bag views are cloned when UpdateView first meets their index.
 */
#include "Game/Front/Multiplayer/Bag/UIPlayerInventory.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Multiplayer/Bag/UISlot.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UIDragAndDrop.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UITooltip.h"
#include "Game/Town/Items/ConfigurationSO.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "UI/Controls/Label.h"

namespace {

// None while there is no player. The callers then do nothing, so a click or a drag at such a time
// is lost without harm.
Inventory* PlayersInventory()
{
    return Player::Instance ? Player::Instance->inventory.Get() : nullptr;
}

void Move(int from, int to)
{
    if (Inventory* inventory = PlayersInventory())
        inventory->Move(from, to);
}

void PutOnOrTakeOff(int index)
{
    if (Inventory* inventory = PlayersInventory())
        inventory->PutOnOrTakeOff(index);
}

// An item without a definition is drawn like an empty slot.
void Fill(UISlot& view, const ItemSlot& slot)
{
    const ItemSO* definition = slot.IsEmpty() ? nullptr : slot.item.itemSO();
    const bool isFilled = definition != nullptr;
    view.uIDragAndDrop->draggable = isFilled;
    view.uITooltip->SetEnabled(isFilled);
    view.image->Object().SetActive(isFilled);
    // The test for a filled slot must come first, since definition is null in an empty one.
    view.rarityImage->Object().SetActive(isFilled && definition->rarity != Rarity::None);
    // A single item shows no number; two or more do.
    view.amountContent->SetActive(isFilled && slot.amount > 1);
    if (view.emptyHint)
        view.emptyHint->SetActive(!isFilled);
    // The picture keeps its old texture, but it is switched off by now.
    if (!isFilled)
        return;
    view.uITooltip->text = slot.TooltipText();
    view.image->texture = definition->sprite;
    view.amountText->SetContent(slot.amount);
    if (const auto* configuration = ConfigurationSO::Instance())
        view.rarityImage->color = configuration->ColorOf(definition->rarity);
    if (definition->rarity != Rarity::None)
        view.rarityText->SetText("rarity." + NameOf(definition->rarity));
}

} // namespace

void UIPlayerInventory::OnWake()
{
    _instance = this;
    WeaponWheel = Object().Find("WeaponWheel");
    // The order of the equipment list decides the indices: its first view stands for the
    // ammunition slot, the next for the index after it, and so on. Reordering the list would tie
    // views to the wrong slots.
    int index = Inventory::AmmoSlot;
    for (const Ref<UISlot>& view : equipment)
        AddView(index++, *view);
    Listen(SaltmireStudio::UIUtils::UIDragAndDrop::OnDragAndDropAction(), Move);
}

void UIPlayerInventory::OnUpdate()
{
    UpdateView();
}

// What lies on top may use up the request; the bag closes when nothing there took it.
void UIPlayerInventory::ProcessBackRequest()
{
    if (!PassBackRequestToTopHud())
        Hide();
}

void UIPlayerInventory::OnWillShow()
{
    StandardWindow::OnWillShow();
    PlayerInventoryModule::inMenu() = true;
    // Fills the views now, so the bag does not open with what it held when it was last drawn.
    UpdateView();
}

void UIPlayerInventory::OnWillHide()
{
    PlayerInventoryModule::inMenu() = false;
    StandardWindow::OnWillHide();
}

// Ties a view to an index for good: the map, the object's name and the click handler all carry it.
// A second call for the same view would add a second handler, and one click would then act twice.
void UIPlayerInventory::AddView(int index, UISlot& view)
{
    views[index] = view;
    view.Object().SetName(std::to_string(index));
    Listen(view.button->clicked, [index] { PutOnOrTakeOff(index); });
}

void UIPlayerInventory::UpdateView()
{
    Inventory* inventory = PlayersInventory();
    if (!inventory)
        return;
    // Creates the views that are still missing, so a bag that grows gets more of them. Views are
    // not removed: an index for which the inventory gives no slot is drawn as empty.
    for (int i = Inventory::FirstBagSlot; i < std::ssize(inventory->slots); i++) {
        if (!views.contains(i))
            AddView(i, *Clone(*slotTemplate, {.parent = content.Get()}).GetComponent<UISlot>());
    }
    for (const auto& [index, view] : views) {
        const ItemSlot* slot = inventory->SlotAt(index);
        Fill(*view, slot ? *slot : ItemSlot());
    }
}

void DescribeUIPlayerInventory(Engine::Types& types)
{
    types.Add<UIPlayerInventory>("UIPlayerInventory")
        .Base<Halvern::UI::StandardWindow>()
        .Field("equipment", &UIPlayerInventory::equipment)
        .Field("slotTemplate", &UIPlayerInventory::slotTemplate)
        .Field("content", &UIPlayerInventory::content);
}
