#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"
#include "Engine/Objects/Component.h"
#include "Engine/Types/Type.h"

namespace Halvern::TesterGUI {

// Shows the components of one class in the inspector. Described with that class:
//
//     types.Add<CameraFoldout>("Halvern.TesterGUI.CameraFoldout")
//         .Base<IComponentFoldout>()
//         .With(ComponentFoldoutAttribute(Engine::TypeOf<Engine::Camera>()));
class IComponentFoldout {
public:
    virtual ~IComponentFoldout() = default;
    virtual void FillComponent(IElementFactory& factory, Engine::Component& component) = 0;
};

struct ComponentFoldoutAttribute : Engine::Mark {
    explicit ComponentFoldoutAttribute(const Engine::Type& type, bool overridable = false)
        : type(&type)
        , overridable(overridable)
    {
    }
    const Engine::Type* type;
    bool overridable; // Leaves a class to an earlier page that shows it too.
};

} // namespace Halvern::TesterGUI
