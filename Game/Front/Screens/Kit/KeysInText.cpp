/*
 * Keeps a label's key names and its choice of text up to date by checking them in every frame.
 */
#include "Game/Front/Screens/Kit/KeysInText.h"

#include "Engine/Types/Types.h"
#include "Game/Base/KeyNames.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <iterator>
#include <utility>

// The keyboard and the device may change while it shows.
void KeysInText::OnUpdate()
{
    auto* label = Object().GetComponent<Halvern::UI::Label>();
    // Both texts are accepted because this method itself switches between them. A label that has
    // been given a third text is left alone.
    if (!label || (label->LocalizedStringKey() != text && label->LocalizedStringKey() != textByTouch))
        return;
    std::vector<std::string> names;
    std::ranges::transform(keys, std::back_inserter(names), NameOf);
    // Compared first, so the label's parameters are replaced only when a name has changed.
    if (label->Parameters() != names)
        label->ReplaceParameters(std::move(names));
    label->SetLocalizedStringKey(PlaysByTouch() ? textByTouch : text);
}

void DescribeKeysInText(Engine::Types& types)
{
    types.Add<KeysInText>("KeysInText")
        .Base<Component>()
        .Field("keys", &KeysInText::keys)
        .Field("text", &KeysInText::text)
        .Field("textByTouch", &KeysInText::textByTouch);
}
