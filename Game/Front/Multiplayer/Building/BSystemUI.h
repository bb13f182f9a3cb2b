#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

#include <string>

class PlaceableSO;
class UIButton;
class UICategory;

// The menu of the building mode: it walks the tree of categories. One for each scene, and most scenes have none.
class BSystemUI final : public Component {
public:
    static inline Ref<BSystemUI> Instance;

    bool Active() const { return _content->IsActive(); }
    void SetActive(bool active) { _content->SetActive(active); }

    // Lists the roots.
    void LoadDefault();
    // Goes down into that category; without a name, lists the present one.
    void OnOptionSelect(const std::string& categoryName);
    // Goes up by one.
    void PathReturn();
    // None puts the chosen thing away.
    void OnItemSelect(PlaceableSO* placeableSO);
    // Brings the list back from where it was dragged.
    void ResetUI();

    void OnWake() override;

    Ref<SceneObject> _content;
    Ref<UICategory> _uICategory;
    Ref<UIButton> _clearPlaceableButton;
    Ref<UIButton> _resetUIButton;
    Ref<Engine::Label> _currentPlaceableSOUniqueNameText;
    Ref<Engine::Label> _accountInfoText; // Never written; may be none.
    Vector2 _catPos;                     // The anchored position of the list at home.

private:
    void ListOptions();

    std::string _currentCategoryPath;
};
