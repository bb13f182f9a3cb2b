#pragma once

#include "Core/Application/CornerStroke.h"
#include "Engine/Names.h"

#include <string>
#include <vector>

namespace Halvern::WebConfigurator::Testing {

// A menu that only those find who know the way to it: a finger, or the mouse with its left button held, that visits the
// corners of the screen in the right order, without being lifted. The same way closes it. There is one at most, and it
// stays through scene changes.
class SecretTestMenu final : public Component {
public:
    // Corners: "TL", "TR", "BL", "BR"; "U" for the upper and "D" for the lower ones are read too.
    std::string sequence = "TR;BL;TL;BR;TR";
    Ref<SceneObject> menu; // What is shown.

    bool IsHidden() const { return !menu || !menu->IsActive(); }
    void ShowSecretMenu();
    void HideSecretMenu();
    void UploadConfigDiff();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void ParseSequence();

    std::vector<Utility::ScreenCorner> sequenceArray;
    Utility::CornerStroke stroke;
};

} // namespace Halvern::WebConfigurator::Testing
