#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

#include <map>
#include <string>

class PlaceableSO;
class UIButton;
namespace MasterServer {
struct InstanceInfo;
}

// A list of categories and of things that can be built, each a button.
class UICategory final : public Component {
public:
    static std::string EmptySpace(int length);
    // What the player reads for a category or a thing that can be built.
    static std::string ShownName(const std::string& name);

    // An item when it carries a placeable. A name that is listed already is left out.
    void AddOption(const std::string& categoryName, const PlaceableSO* placeableSO = nullptr);
    // Servers are not listed here.
    void AddOption(const MasterServer::InstanceInfo&) { }
    void ClearOptions();
    // What is no listed category counts as the name of an item. Without a name, only the highlight goes.
    void SelectOption(const std::string& categoryName);

    Event<const std::string&> onOptionSelect;
    Event<PlaceableSO*> onItemSelect; // None for a name that the catalogue lacks.

    // Each has a Picture and a UIButton, and a child "Text"; that of an item also a child "Icon".
    Ref<SceneObject> optionTemplate;
    Ref<SceneObject> itemTemplate;
    Ref<SceneObject> _content;
    Ref<SceneObject> _itemContent;
    Color _color;
    Color _selectedColor;
    Ref<Engine::Label> headerText;
    Ref<UIButton> returnButton;

private:
    struct Option {
        Ref<SceneObject> gO;
        bool item = false;
    };

    void Highlight(const std::string& selected);

    std::map<std::string, Option> _options;
};
