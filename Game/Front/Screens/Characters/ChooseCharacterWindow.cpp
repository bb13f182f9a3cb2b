/*
 * Carries the player's first choice of a character through to the game. The button's handler
 * clears the stored mark, swaps this window for the gameplay one, gives the index to the
 * controller and raises an event with the same index. That event is kept in the current world's
 * room, not in the window, so listeners can subscribe without having a window.
 */
#include "Game/Front/Screens/Characters/ChooseCharacterWindow.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/World/GameManager.h"

namespace {

struct Statics {
    Event<int> onCharacterSelected;
};

} // namespace

Event<int>& ChooseCharacterWindow::OnCharacterSelected()
{
    return World::Current().Room<Statics>().onCharacterSelected;
}

bool ChooseCharacterWindow::IsFirstShow()
{
    return GameManager::IsCharacterChoiceDue();
}

// The game manager reads the same number the other way round.
void ChooseCharacterWindow::SetIsFirstShow(bool value)
{
    GameManager::SetIsFirstShow(!value);
}

void ChooseCharacterWindow::ChooseCharacterButton(int index)
{
    SetIsFirstShow(false);
    // Out of the history, or it would come back.
    Hide();
    ShowWindow<GameplayWindow>();
    CharactersController::Ins->SelectCharacter(index);
    // Raised last, so listeners run after the controller has been told.
    OnCharacterSelected().Raise(index);
}

void DescribeChooseCharacterWindow(Engine::Types& types)
{
    types.Add<ChooseCharacterWindow>("ChooseCharacterWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Operation("ChooseCharacterButton", &ChooseCharacterWindow::ChooseCharacterButton);
}
