#pragma once

#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

class Player;

// The playable characters: makes a body for each, shows the chosen one, and replaces a dead one. One in the game scene.
class CharactersController final : public Component {
public:
    struct CharactersParameters {
        // A character without a price always is. Stored.
        bool IsUnlocked() const;
        void SetIsUnlocked(bool value) const;
        bool IsUsed() const { return ChoosedCharacter() == id; }

        int id = 0; // Its place in the list.
        std::string name;
        float powerBonus = 1;
        float healthBonus = 1;
        float earningsBonus = 1;
        PriceItem priceItem;
        Ref<SceneObject> body;      // The template of its body.
        Ref<SceneObject> faceImage; // Carries a Picture. None: its one of the facesImages.
        Ref<Texture> portrait;      // From head to foot.
    };

    static inline Ref<CharactersController> Ins;
    static Event<int>& OnCharacterSelected();
    static int ChoosedCharacter(); // Stored.

    // The new body stands where the old one stood, with full health; who is down changes once he stands again. Does
    // nothing for an index outside the list.
    void SelectCharacter(int index);
    void SelectCharacter(std::string_view name);
    void UnlockCharacter(int index);
    const CharactersParameters* GetCharacterParameters(int index) const;
    const CharactersParameters* GetCharacterParameters(std::string_view name) const;
    void SetPlayerPosAndRot(Vector3 position);
    // Each dead body gives way to a fresh one at the same place.
    void ReplaceDeadBodies();

    void OnWake() override;
    void OnStart() override;

    std::vector<CharactersParameters> charactersParameters;
    std::vector<Ref<SceneObject>> facesImages; // In the same order; only that of the chosen one is seen.
    std::vector<Ref<Player>> players;          // One for each character. Made from the templates.

private:
    Player* MakeBody(int index, bool isActive);
    void ShowChosen();
    void SelectStored();
};
