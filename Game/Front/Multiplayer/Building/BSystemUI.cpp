/*
 * Lets the player walk through a tree of categories and choose a thing to build. The place in the
 * tree is a path such as "Walls/Stone", and clicks on options and on the return button change it.
 * OnOptionSelect then renews the header and the list from that path. A chosen thing goes on to
 * BSystem, which keeps the choice.
 */
#include "Game/Front/Multiplayer/Building/BSystemUI.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Building/BSystem.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"
#include "Game/Front/Multiplayer/Building/UICategory.h"
#include "Game/Front/Screens/Kit/UIButton.h"

#include <stdexcept>

void BSystemUI::LoadDefault()
{
    _currentCategoryPath.clear();
    OnOptionSelect("");
}

// An empty name leaves the path alone and just redraws, which LoadDefault and PathReturn rely on.
// A category's name must hold no slash, since the slash separates the steps.
void BSystemUI::OnOptionSelect(const std::string& categoryName)
{
    if (!categoryName.empty())
        _currentCategoryPath += (_currentCategoryPath.empty() ? "" : "/") + categoryName;
    // The part after the last slash: "Stone" for "Walls/Stone". Without a slash rfind gives npos,
    // and adding 1 wraps it to 0, so the whole path is the title.
    const std::string title = _currentCategoryPath.substr(_currentCategoryPath.rfind('/') + 1);
    _uICategory->headerText->text =
        title.empty() ? "Choose Category" : UICategory::ShownName(title) + " <color=#27ae60>(Category)</color>";
    _uICategory->returnButton->isInteractable = !_currentCategoryPath.empty();
    ListOptions();
}

// Cuts off the last step: "Walls/Stone" becomes "Walls". A path without a slash leads back to the
// top.
void BSystemUI::PathReturn()
{
    const std::size_t slash = _currentCategoryPath.rfind('/');
    if (slash == std::string::npos)
        return LoadDefault();
    _currentCategoryPath.resize(slash);
    OnOptionSelect("");
}

// None clears both the shown name and the choice.
void BSystemUI::OnItemSelect(PlaceableSO* placeableSO)
{
    _currentPlaceableSOUniqueNameText->text = placeableSO ? UICategory::ShownName(placeableSO->uniqueName) : "";
    BSystem::SetCurrentPlaceableSO(placeableSO);
}

// Moves the category window back to its set place. The path and the choice stay.
void BSystemUI::ResetUI()
{
    _uICategory->Object().GetComponent<LayoutRect>()->SetAnchoredPosition(_catPos);
}

void BSystemUI::OnWake()
{
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
    Listen(_uICategory->onOptionSelect, [this](const std::string& name) { OnOptionSelect(name); });
    Listen(_uICategory->onItemSelect, [this](PlaceableSO* placeableSO) { OnItemSelect(placeableSO); });
    Listen(_uICategory->returnButton->clicked, [this] { PathReturn(); });
    Listen(_clearPlaceableButton->clicked, [this] { OnItemSelect(nullptr); });
    Listen(_resetUIButton->clicked, [this] { ResetUI(); });
    // Fills the list for the first time; before this the window has no header or options from
    // here.
    LoadDefault();
}

void BSystemUI::ListOptions()
{
    _uICategory->ClearOptions();
    // An empty path names no category, so the top level comes from the global list.
    if (_currentCategoryPath.empty()) {
        for (const PlaceableSO::Category& root : PlaceableSO::globalCategories())
            _uICategory->AddOption(root.name);
        return;
    }
    const PlaceableSO::Category& category = PlaceableSO::GetCategory(_currentCategoryPath);
    // Subcategories are listed before things. A thing is passed along with its name, while a
    // category has its name alone.
    for (const PlaceableSO::Category& subcategory : category.subcategories)
        _uICategory->AddOption(subcategory.name);
    for (const Ref<PlaceableSO>& placeableSO : category.placeableSOs)
        _uICategory->AddOption(placeableSO->uniqueName, placeableSO.Get());
}

// The fields are registered under their own names, _catPos among them, which ResetUI uses as the
// window's place.
void DescribeBSystemUI(Engine::Types& types)
{
    types.Add<BSystemUI>("BSystemUI")
        .Base<Component>()
        .Field("_content", &BSystemUI::_content)
        .Field("_uICategory", &BSystemUI::_uICategory)
        .Field("_clearPlaceableButton", &BSystemUI::_clearPlaceableButton)
        .Field("_resetUIButton", &BSystemUI::_resetUIButton)
        .Field("_currentPlaceableSOUniqueNameText", &BSystemUI::_currentPlaceableSOUniqueNameText)
        .Field("_accountInfoText", &BSystemUI::_accountInfoText)
        .Field("_catPos", &BSystemUI::_catPos);
}
