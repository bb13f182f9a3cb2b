/*
 * Copies health, money, red diamonds and the aiming state to the widgets at every update and keeps
 * no state of its own. A widget that is not set is skipped.
 */
#include "Game/Screens/PlainHud.h"

#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Economy/Wallet.h"
#include "Game/Shell/Character/Health.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Controls/GameInput.h"

#include <string>

void PlainHud::OnUpdate()
{
    const Health* health = Player::Instance ? Player::Instance->healthModule.Get() : nullptr;
    // Without a player or his health module the bar keeps its last fill. A share of 1.2 would be
    // drawn as 1.
    if (healthFill && health)
        healthFill->fillAmount = Engine::Clamp01(health->normalizedCurrentHealth());
    Show(moneyLabel, Wallet::MoneyAmount());
    Show(redDiamondsLabel, Wallet::RedDiamondsAmount());
    // Without a GameInput the crosshair is hidden.
    if (crosshair)
        crosshair->SetActive(GameInput::Ins && GameInput::Ins->aim);
}

void PlainHud::Show(const Ref<Engine::Label>& label, int amount)
{
    if (label)
        label->text = std::to_string(amount);
}

void DescribePlainHud(Engine::Types& types)
{
    types.Add<PlainHud>("PlainHud")
        .Base<Component>()
        .Field("healthFill", &PlainHud::healthFill)
        .Field("moneyLabel", &PlainHud::moneyLabel)
        .Field("redDiamondsLabel", &PlainHud::redDiamondsLabel)
        .Field("crosshair", &PlainHud::crosshair);
}
