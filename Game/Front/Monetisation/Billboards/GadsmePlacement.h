#pragma once

#include "Engine/Render/Texture.h"
#include "Game/Base/Names.h"

// The surface of a billboard that an advertising company's library fills. This one stands in for it: it shows the
// picture that the scene gives it, and finds nothing where there is none.
class GadsmePlacement final : public Component {
public:
    Ref<Texture> advertisement;
    bool isClickable = false;

    // One of them answers when the billboard first shows.
    Event<>& ContentLoaded() { return contentLoaded; }
    Event<>& ContentFailed() { return contentFailed; }

    // Says what a phone would open.
    void Click() const;

    void OnStart() override;

private:
    Event<> contentLoaded;
    Event<> contentFailed;
};
