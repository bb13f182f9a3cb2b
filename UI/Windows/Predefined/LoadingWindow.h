#pragma once

#include "Core/Services/Interfaces/IPredefinedWindows.h"
#include "UI/Windows/ModalWindow.h"

namespace Engine {
class Picture;
}

namespace Halvern::UI::PredefinedWindows {

class LoadingWindow : public ModalWindow, public ILoadingWindow {
public:
    Engine::Ref<Engine::Picture> bar; // Filled as far as the progress. May be none.

    float LoadingProgress() const override { return loadingProgress; }
    void SetLoadingProgress(float value) override;

private:
    float loadingProgress = 0;
};

} // namespace Halvern::UI::PredefinedWindows
