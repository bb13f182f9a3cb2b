/*
 * Claims Instance when the menu wakes, and throws if another one already holds it.
 */
#include "Game/Multiplayer/Building/BSystemUI.h"

#include "Engine/Types/Types.h"

#include <stdexcept>

void BSystemUI::OnWake()
{
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
}

void DescribeBSystemUI(Engine::Types& types)
{
    types.Add<BSystemUI>("BSystemUI").Base<Component>().Field("_content", &BSystemUI::_content);
}
