/*
 * Follows a vehicle skin from a failed purchase through buying and wearing it to taking it off.
 * Store buttons are pressed directly, and the result is read from the materials on the parked
 * vehicle, the markers on the buttons, the wallet and the saved preferences. The buttons and the
 * vehicles share the chosen skin, so a press on one button must also change the other button and
 * the crawler.
 */
#include "../Machines/MachineYard.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Stores/UIVehicleSkins.h"
#include "Game/Town/Vehicles/Skins/SkinsController.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using Paths = std::set<std::string>;

// Collects the paths of all paint materials, inactive parts included. Equal paths merge in the
// set, so a result with one path proves that no part still wears another skin.
Paths PaintsOf(const SceneObject& vehicle)
{
    Paths paints;
    for (const MeshRenderer* renderer : vehicle.GetComponentsInChildren<MeshRenderer>(true)) {
        for (const Ref<Material>& material : renderer->materials) {
            // A material slot may be empty, so it is tested before its name is read.
            if (material && material->Name() == "Paint")
                paints.insert(material->Path());
        }
    }
    return paints;
}

UIVehicleSkins& MakeButton(const char* skin)
{
    auto& button = SceneObject::Create("Skin").AddComponent<UIVehicleSkins>();
    button.vehicleName = "Vehicles/Crawler";
    button.skinName = skin;
    button.used = SceneObject::Create("Used");
    button.locked = SceneObject::Create("Locked");
    // The view can only be right once the names and both markers are set, so this comes last.
    button.UpdateView();
    return button;
}

} // namespace

TEST(Skins, AreBoughtOnceWornKeptAndTakenOff)
{
    MachineYard yard;
    const SceneObject& crawler = yard.Park("Crawler").Object();
    SceneObject& flames = SceneObject::Create("Flames");
    crawler.GetComponent<SkinsController>()->skin2Objects = {flames};
    yard.RunFrames(1);
    const Paths usual{"Vehicles/Crawler/Skins/0/Materials/Paint"};
    const Paths red{"Vehicles/Crawler/Skins/2/Materials/Paint"};
    const UIVehicleSkins& first = MakeButton("0");
    UIVehicleSkins& third = MakeButton("2");

    // The skin costs 30, as the fall from 70 to 40 below shows, so 29 is one short and nothing may
    // change.
    Wallet::SetRedDiamondsAmount(29);
    third.ButtonTryUseSkin();
    EXPECT_EQ(PaintsOf(crawler), usual);
    EXPECT_TRUE(first.used->IsActive() && third.locked->IsActive());
    EXPECT_FALSE(flames.IsActive());

    Wallet::SetRedDiamondsAmount(70);
    third.ButtonTryUseSkin();
    EXPECT_EQ(PaintsOf(crawler), red);
    EXPECT_TRUE(third.used->IsActive() && flames.IsActive());
    EXPECT_FALSE(first.used->IsActive() || third.locked->IsActive());
    // The key joins the vehicle name, an underscore, the skin name and a fixed ending. A change to
    // any of these would lose the skins players have already bought.
    EXPECT_EQ(Preferences::GetInt("Vehicles/Crawler_2SkinUnlocked"), 5);
    // A newly parked crawler plays the part of a restart: it must find the chosen skin by itself,
    // without a press on a button.
    const SceneObject& afterRestart = yard.Park("Crawler", {10, 0, 0}).Object();
    yard.RunFrames(1);
    EXPECT_EQ(PaintsOf(afterRestart), red);

    // Pressing the button of the skin being worn takes it off. That neither costs nor returns
    // diamonds, so 40 remain.
    third.ButtonTryUseSkin();
    EXPECT_EQ(PaintsOf(crawler), usual);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 40);
}
