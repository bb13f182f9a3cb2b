/*
 * Stores the number of the skin a vehicle wears and puts that skin on. ChangeSkin turns text into
 * a number, stores it and calls LoadSkin, which reads the stored number back, swaps materials by
 * name and shows the objects of that skin. Since LoadSkin takes no argument, the index must be
 * stored before it is called. Ownership goes through VehicleSkinsManager and is not checked when a
 * skin is put on.
 */
#include "Game/Town/Vehicles/Skins/SkinsController.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"

#include <charconv>

namespace {

// Follows the folder name in the key: "Truck" gives "TruckCurrentSkinIndex". Vehicles with the
// same folder therefore share one choice, and another suffix would lose the stored ones.
constexpr const char* CurrentSkinSuffix = "CurrentSkinIndex";

void Repaint(Renderer& renderer, Material& paint)
{
    // The new material bears the name of the old one, so the slot is found again at the next
    // change. A slot whose name the skin lacks keeps what it has.
    for (Ref<Material>& slot : renderer.materials) {
        if (slot && slot->Name() == paint.Name())
            slot = paint;
    }
}

} // namespace

int SkinsController::CurrentSkinIndex() const
{
    return Preferences::GetInt(skinFolderName + CurrentSkinSuffix);
}

void SkinsController::SetCurrentSkinIndex(int index) const
{
    Preferences::SetInt(skinFolderName + CurrentSkinSuffix, index);
}

void SkinsController::UnlockSkin(int index) const
{
    VehicleSkinsManager::UnlockSkin(skinFolderName, std::to_string(index));
}

bool SkinsController::IsSkinUnlocked(int index) const
{
    return VehicleSkinsManager::IsSkinUnlocked(skinFolderName, std::to_string(index));
}

void SkinsController::OnStart()
{
    UnlockSkin(0);
    LoadSkin();
}

void SkinsController::ChangeSkin(const std::string& skinName)
{
    int index = 0;
    const char* end = skinName.data() + skinName.size();
    // The whole text must be a number: "2" passes, while "2a" stops before the end and an empty
    // text has no digits.
    if (const auto read = std::from_chars(skinName.data(), end, index); read.ec != std::errc() || read.ptr != end) {
        Log::Error(Format("\"{0}\" is no skin of {1}.", skinName, skinFolderName));
        return;
    }
    SetCurrentSkinIndex(index);
    LoadSkin();
}

void SkinsController::LoadSkin()
{
    const int index = CurrentSkinIndex();
    const std::vector<MeshRenderer*> renderers = Object().GetComponentsInChildren<MeshRenderer>(true);
    for (const std::string& path : Resources::List(Format("{0}/Skins/{1}/Materials", skinFolderName, index), ".json")) {
        auto* paint = Resources::Load<Material>(path);
        for (MeshRenderer* renderer : renderers) {
            if (paint)
                Repaint(*renderer, *paint);
        }
    }
    // From skin 3 on, all three lists are hidden and only the materials differ.
    SetAllActive(skin0Objects, index == 0);
    SetAllActive(skin1Objects, index == 1);
    SetAllActive(skin2Objects, index == 2);
}

void DescribeSkinsController(Engine::Types& types)
{
    types.Add<SkinsController>("SkinsController")
        .Base<Component>()
        .Field("skinFolderName", &SkinsController::skinFolderName)
        .Field("skin0Objects", &SkinsController::skin0Objects)
        .Field("skin1Objects", &SkinsController::skin1Objects)
        .Field("skin2Objects", &SkinsController::skin2Objects)
        .Operation("ChangeSkin", &SkinsController::ChangeSkin)
        .Operation("LoadSkin", &SkinsController::LoadSkin);
}
