#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

// Points to the player's own property while he is more than ten metres from it.
class UIWaypoint final : public Component {
public:
    static constexpr int CallOrder = 20000; // After the camera has moved.

    Ref<Picture> _image;
    Ref<Engine::Label> _text;
    Vector3 _offset; // Of the marker from the property, in metres.

    void OnLateUpdate() override;

private:
    // In pixels, held inside the screen.
    Vector2 PlaceOf(Vector3 property, const Camera& camera) const;
};
