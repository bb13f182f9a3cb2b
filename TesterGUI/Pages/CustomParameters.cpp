/*
 * Goes through the components of the loaded scenes and gives each one that implements
 * ICustomParameter a label and a slider. The slider writes its value back to the component, and
 * the page is hidden if there is none.
 */
#include "Core/Services/Interfaces/TesterGUI/ICustomParameter.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"

namespace Halvern::TesterGUI {

// A slider for each number that a component of the loaded scenes offers.
class CustomParameters final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Custom Params"; }

    void FillContent(IElementFactory& factory) override
    {
        bool isEmpty = true;
        for (Engine::Component* component : Engine::Scenes::FindAll<Engine::Component>()) {
            // A cast across to an unrelated interface, which gives null for components that do not
            // implement it.
            auto* parameter = dynamic_cast<ICustomParameter*>(component);
            if (!parameter)
                continue;
            isEmpty = false;
            factory.AddLabel("[" + component->Object().Name() + "] " + parameter->ParameterName());
            const Engine::Vector2 range = parameter->Range();
            Slider& slider = factory.AddSlider("", range.x, range.y, range.x);
            // The parameter is a plain pointer to the same object as the owner, and cannot tell
            // whether that still exists. The reference is captured beside it for that test.
            slider.Listen(
                slider.Changed(), [owner = Engine::Ref<Engine::Component>(component), parameter](float value) {
                    if (owner)
                        parameter->SetValue(value);
                });
            // Moves the slider from the low end, where it was created, to the component's present
            // value.
            slider.SetValue(parameter->Value());
        }
        if (isEmpty) {
            factory.AddLabel("No custom parameter listeners found \n Add ParameterReceiver to the scene");
            factory.Content().isVisible = false;
        }
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeCustomParameters(Engine::Types& types)
{
    types.Add<TesterGUI::CustomParameters>("Halvern.TesterGUI.CustomParameters")
        .Base<TesterGUI::ITesterGUIFoldout>()
        .With(TesterGUI::DefaultVisibilityAttribute(false));
}

} // namespace Halvern
