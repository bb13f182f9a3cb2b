#pragma once

#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Objects/Scene.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// On a field: the values that make sense, for the inspector's slider.
struct RangeAttribute : Engine::Mark {
    RangeAttribute(float minimum, float maximum)
        : minimum(minimum)
        , maximum(maximum)
    {
    }
    float minimum;
    float maximum;
};

// Walks through the objects of the loaded scenes, and shows what their components describe of themselves.
class BasicInspectorFoldout : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Basic Inspector"; }
    void FillContent(IElementFactory& factory) override;

protected:
    virtual bool ComponentsInSubFoldout() const { return true; }
    virtual bool ChildrenInSubFoldout() const { return true; }
    virtual void HandleScene(IElementFactory& factory, const Engine::Scene& scene);
    // Filled when it is first opened.
    virtual void HandleSceneObject(IElementFactory& factory, Engine::SceneObject& object);
    virtual void HandleComponent(IElementFactory& factory, Engine::Component& component);
    virtual void HandleComponents(IElementFactory& factory, Engine::SceneObject& object);

private:
    void AddObject(IElementFactory& factory, Engine::SceneObject& object);
    void FillObject(IElementFactory& factory, Engine::SceneObject& object);
};

} // namespace Halvern::TesterGUI
