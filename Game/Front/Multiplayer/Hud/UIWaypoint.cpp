/*
 * Each late update measures how far the player is from his property and either hides the marker or
 * moves it to the property's place on the screen. A missing property, camera or player counts as
 * distance 0, so the one test for nearness covers these cases too.
 */
#include "Game/Front/Multiplayer/Hud/UIWaypoint.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Display/Display.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Building/PropertyArea.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

constexpr int NearMetres = 10;

// None for an index outside the list, whether negative or past the end.
const PropertyArea* OwnProperty()
{
    const auto& properties = PropertyArea::properties();
    const int index = PropertyArea::myIndex();
    return index >= 0 && index < std::ssize(properties) ? properties[index].Get() : nullptr;
}

} // namespace

void UIWaypoint::OnLateUpdate()
{
    const PropertyArea* own = OwnProperty();
    const Camera* camera = Camera::Main();
    // The cast cuts the fraction off: 10.9 metres count as 10, so the marker appears from 11 on.
    const int metres = own && camera && Player::Instance
        ? static_cast<int>(Distance(own->Object().Position(), Player::Instance->Object().Position()))
        : 0;
    _image->SetEnabled(metres > NearMetres);
    _text->SetEnabled(metres > NearMetres);
    // Past this return own and camera are not null, since only with both can the distance exceed
    // 0.
    if (metres <= NearMetres)
        return;
    const Vector2 place = PlaceOf(own->Object().Position(), *camera);
    _image->Object().SetPosition({place.x, place.y, 0});
    _text->text = Format("Your Property\n<color=#aaa>[{0}m]</color>", metres);
}

Vector2 UIWaypoint::PlaceOf(Vector3 property, const Camera& camera) const
{
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // Half the picture's scaled size is the margin, with the x scale used for both axes: 100 by 60
    // at scale 0.5 gives 25 and 15 pixels.
    const Vector2 least = _image->Object().GetComponent<LayoutRect>()->Size() * (_image->Object().Scale().x / 2);
    const Vector2 most = Vector2{static_cast<float>(screen.width), static_cast<float>(screen.height)} - least;
    Vector3 point = camera.WorldToScreen(property + _offset);
    // What lies behind the camera is projected to the wrong side.
    if (point.z < 0)
        point.x = point.x < static_cast<float>(screen.width) / 2 ? most.x : least.x;
    return {std::max(least.x, std::min(point.x, most.x)), std::max(least.y, std::min(point.y, most.y))};
}

void DescribeUIWaypoint(Engine::Types& types)
{
    types.Add<UIWaypoint>("UIWaypoint")
        .Base<Component>()
        .Field("_image", &UIWaypoint::_image)
        .Field("_text", &UIWaypoint::_text)
        .Field("_offset", &UIWaypoint::_offset);
}
