#include "Engine/Canvas/Controls/Button.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {
namespace MockUI {
namespace {

// A screen with one button, which closes it. Outlives the scene that brought it.
class FullScreenHideMoreGamesMock final : public Engine::Component {
public:
    Engine::SceneEvent<> clicked;

    void OnWake() override
    {
        Object().Persist();
        if (auto* button = Object().GetComponentInChildren<Engine::Button>(true))
            Listen(button->clicked, [this] {
                clicked.Raise();
                Engine::Destroy(&Object());
            });
    }
};

} // namespace
} // namespace MockUI

void DescribeFullScreenHideMoreGamesMock(Engine::Types& types)
{
    using Mock = MockUI::FullScreenHideMoreGamesMock;
    types.Add<Mock>("Halvern.CrossPromo.MockUI.FullScreenHideMoreGamesMock")
        .Base<Engine::Component>()
        .Field("clicked", &Mock::clicked);
}

} // namespace Halvern::CrossPromo
