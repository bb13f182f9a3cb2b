/*
 * Fills the menu with buttons cloned from two templates and turns clicks into events. AddOption
 * enters each button in a map by its name, and ClearOptions empties it. A click leads to
 * SelectOption, which consults the map to tell categories from items and raises the matching
 * event.
 */
#include "Game/Front/Multiplayer/Building/UICategory.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"
#include "Game/Front/Screens/Kit/UIButton.h"

#include <algorithm>

std::string UICategory::EmptySpace(int length)
{
    // Without the lower bound, a negative length would become a huge size in the cast.
    std::string blanks(static_cast<std::size_t>(std::max(length, 0)), ' ');
    return blanks;
}

std::string UICategory::ShownName(const std::string& name)
{
    return Utils::Localizations::LocalizeString::GetLocalize("placeable." + name, name);
}

void UICategory::AddOption(const std::string& categoryName, const PlaceableSO* placeableSO)
{
    if (_options.contains(categoryName))
        return;
    // Items and categories have parents of their own, but share the map, and so one set of names.
    SceneObject& option = placeableSO ? Clone(*itemTemplate, {.parent = _itemContent.Get()})
                                      : Clone(*optionTemplate, {.parent = _content.Get()});
    option.SetName(categoryName);
    option.GetComponent<Picture>()->color = _color;
    option.Find("Text")->GetComponent<Engine::Label>()->text = ShownName(categoryName);
    if (placeableSO)
        option.Find("Icon")->GetComponent<Picture>()->texture = placeableSO->sprite;
    auto& button = *option.GetComponent<UIButton>();
    // The name is captured by copy, since the click comes long after the caller's string may be
    // gone.
    button.Listen(button.clicked, [list = Ref(this), categoryName] { list->SelectOption(categoryName); });
    _options[categoryName] = {option, placeableSO != nullptr};
}

void UICategory::ClearOptions()
{
    for (const auto& [name, option] : _options) {
        option.gO->SetActive(false); // Its successors are laid out in this frame.
        Destroy(option.gO.Get());
    }
    _options.clear();
}

void UICategory::SelectOption(const std::string& categoryName)
{
    if (categoryName.empty())
        return Highlight("");
    const auto option = _options.find(categoryName);
    // Returns before the highlight, so choosing an item leaves the colours of the categories as
    // they are.
    if (option == _options.end() || option->second.item)
        return onItemSelect.Raise(PlaceableSO::GetPlaceableSO(categoryName));
    // Comes before the event, whose listeners may clear the list and fill it anew.
    Highlight(categoryName);
    onOptionSelect.Raise(categoryName);
}

void UICategory::Highlight(const std::string& selected)
{
    // Colours every button in one pass, so the former selection need not be remembered.
    for (const auto& [name, option] : _options)
        option.gO->GetComponent<Picture>()->color = name == selected ? _selectedColor : _color;
}

void DescribeUICategory(Engine::Types& types)
{
    types.Add<UICategory>("UICategory")
        .Base<Component>()
        .Field("optionTemplate", &UICategory::optionTemplate)
        .Field("itemTemplate", &UICategory::itemTemplate)
        .Field("_content", &UICategory::_content)
        .Field("_itemContent", &UICategory::_itemContent)
        .Field("_color", &UICategory::_color)
        .Field("_selectedColor", &UICategory::_selectedColor)
        .Field("headerText", &UICategory::headerText)
        .Field("returnButton", &UICategory::returnButton);
}
