/*
 * Keeps a list, in the current world's room, of the components that are switched on, and answers
 * from it who may read the keyboard. Enabling adds a component and disabling takes it out again.
 */
#include "Game/Base/TakesKeys.h"

#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <vector>

namespace {

struct Statics {
    std::vector<Ref<TakesKeys>> switchedOn;
};

std::vector<Ref<TakesKeys>>& SwitchedOn()
{
    return World::Current().Room<Statics>().switchedOn;
}

bool IsTyping()
{
    const SceneObject* selected = Engine::Pointer::Selected();
    const auto* field = selected ? selected->GetComponent<Engine::TextField>() : nullptr;
    return field && field->IsEditing();
}

} // namespace

bool TakesKeys::Reach(KeyTaker asking)
{
    // A text field being edited is not in the list, so it is looked up apart.
    if (asking > KeyTaker::TextField && IsTyping())
        return false;
    // Strictly less, so two takers of the same rank do not shut each other out. With Console
    // listed, Window is refused and TextField passes.
    return std::ranges::none_of(SwitchedOn(), [asking](const Ref<TakesKeys>& other) { return other->taker < asking; });
}

void TakesKeys::OnEnabled()
{
    SwitchedOn().emplace_back(this);
}

void TakesKeys::OnDisabled()
{
    std::erase(SwitchedOn(), Ref(this));
}

void DescribeTakesKeys(Engine::Types& types)
{
    using enum KeyTaker;
    types.AddEnumeration<KeyTaker>("KeyTaker",
        {{"TextField", TextField}, {"Console", Console}, {"KitMenu", KitMenu}, {"Window", Window}, {"Play", Play}});
    types.Add<TakesKeys>("TakesKeys").Base<Component>().Field("taker", &TakesKeys::taker);
}
