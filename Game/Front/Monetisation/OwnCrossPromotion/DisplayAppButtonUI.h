#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppEnumType.h"

// Lets the button on its object open a title's page in the store.
class DisplayAppButtonUI final : public Component {
public:
    DisplayAppEnumType crossPromoType = DisplayAppEnumType::NONE;

    void OnStart() override;

private:
    void ButtonClicked() const;
};
