#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// The paint of a vehicle. Skin N is the folder skinFolderName/Skins/N/Materials, whose materials take the place of
// those of the same name. Skin 0 is always owned.
class SkinsController final : public Component {
public:
    // Stored.
    int CurrentSkinIndex() const;
    void SetCurrentSkinIndex(int index) const;
    void UnlockSkin(int index) const;
    bool IsSkinUnlocked(int index) const;

    // By its number, written out. Anything else is logged and changes nothing.
    void ChangeSkin(const std::string& skinName);
    void LoadSkin();

    void OnStart() override;

    std::string skinFolderName; // Also the vehicle's name in all that is stored of its skins.
    // Seen with that skin only.
    std::vector<Ref<SceneObject>> skin0Objects;
    std::vector<Ref<SceneObject>> skin1Objects;
    std::vector<Ref<SceneObject>> skin2Objects;
};
