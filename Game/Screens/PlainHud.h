#pragma once

#include "Game/Names.h"

namespace Engine {
class Label;
class Picture;
} // namespace Engine

// What a player must see on foot: his health, his money, and where he aims.
class PlainHud final : public Component {
public:
    static constexpr int CallOrder = 100;

    void OnUpdate() override;

    Ref<Engine::Picture> healthFill;
    Ref<Engine::Label> moneyLabel;
    Ref<Engine::Label> redDiamondsLabel;
    Ref<SceneObject> crosshair;

private:
    static void Show(const Ref<Engine::Label>& label, int amount);
};
