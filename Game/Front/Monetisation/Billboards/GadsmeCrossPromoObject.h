#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppEnumType.h"

namespace Engine {
class WorldLabel;
}
struct DisplayAppCrossPromoInfo;

// What a billboard shows while there is no advertisement for it: another of the publisher's titles.
class GadsmeCrossPromoObject final : public Component {
public:
    DisplayAppEnumType DisplayApp() const { return displayApp; }
    void Initialize(const DisplayAppCrossPromoInfo& displayAppInfo);
    void SetEnable(bool state) { crossPromoContent->SetActive(state); }

    Ref<SceneObject> crossPromoContent;
    Ref<MeshRenderer> icon;
    Ref<Engine::WorldLabel> title;

private:
    DisplayAppEnumType displayApp = DisplayAppEnumType::NONE;
};
