/*
 * Shows an object's transform and, for each of its components, a page written for that exact
 * class. The walk through scenes and objects is inherited from BasicInspectorFoldout; the two
 * overrides here replace only how components are shown. Pages are types that inherit
 * IComponentFoldout and carry a ComponentFoldoutAttribute naming the class they show. They are
 * gathered into a map on first use, and a page is created anew each time a component is drawn. The
 * camera page is one such page and gives way to others for the same class.
 */
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Inspector/BasicInspectorFoldout.h"
#include "TesterGUI/Inspector/IComponentFoldout.h"

#include <map>

namespace Halvern::TesterGUI {

class CameraFoldout final : public IComponentFoldout {
public:
    void FillComponent(IElementFactory& factory, Engine::Component& component) override
    {
        factory.AddLabel("Camera");
        // Throws if the component is no camera. HandleComponents catches that and logs it.
        auto& camera = dynamic_cast<Engine::Camera&>(component);
        factory.AddSlider(
            "Fov", 0, 360, camera.fieldOfView, [known = Engine::Ref<Engine::Camera>(camera)](float value) {
                if (known)
                    known->fieldOfView = value;
            });
    }
};

namespace {

// Where an object stands in its parent, and how large it is. That is no component here, but looks like one.
void AddTransform(IElementFactory& factory, Engine::SceneObject& object)
{
    using Engine::Vector3;
    const Engine::Ref<Engine::SceneObject> known(object);
    // Makes a slider for one axis of a vector, given the member functions that read and write the
    // whole vector.
    const auto add = [&](const char* name, float low, float high, float Vector3::* part, auto get, auto set) {
        factory.AddSlider(name, low, high, (object.*get)().*part, [known, part, get, set](float value) {
            if (!known)
                return;
            // The vector is read again at each change, so moving X keeps what Y and Z have become
            // since the page was filled.
            Vector3 changed = ((*known).*get)();
            changed.*part = value;
            ((*known).*set)(changed);
        });
    };
    const auto setScale = &Engine::SceneObject::SetLocalScale;
    const auto setPosition = &Engine::SceneObject::SetLocalPosition;
    const Vector3 scale = object.LocalScale();
    const Vector3 position = object.LocalPosition();
    const std::pair<char, float Vector3::*> axes[] = {{'X', &Vector3::x}, {'Y', &Vector3::y}, {'Z', &Vector3::z}};
    for (const auto& [axis, part] : axes) {
        // The order has to be sorted because a negative scale swaps the ends: 2 gives 1 to 4, but
        // -2 gives -4 to -1. A scale of 0 gives a range of 0 to 0.
        const auto [low, high] = std::minmax({scale.*part / 2, scale.*part * 2});
        add((std::string("Scale ") + axis).c_str(), low, high, part, &Engine::SceneObject::LocalScale, setScale);
    }
    for (const auto& [axis, part] : axes) {
        // The range is fixed around the position at filling time: 5 gives 3 to 7, also after the
        // object has moved.
        add((std::string("Pos ") + axis).c_str(), position.*part - 2, position.*part + 2, part,
            &Engine::SceneObject::LocalPosition, setPosition);
    }
}

} // namespace

// Like the basic inspector, but shows a component only where a page was written for its class.
class InspectorFoldout final : public BasicInspectorFoldout {
public:
    std::string Name() const override { return "Inspector"; }

protected:
    void HandleComponents(IElementFactory& factory, Engine::SceneObject& object) override
    {
        AddTransform(factory.AddSubFactory("[Transform]"), object);
        for (const auto& component : object.Components()) {
            const Engine::Type& type = component->DynamicType();
            try {
                // The lookup compares the exact type, so a class derived from one that has a page
                // counts as not declared.
                if (FoldoutDict().contains(&type))
                    HandleComponent(factory.AddSubFactory("[" + type.ShortName() + "]"), *component);
                else
                    factory.AddLabel("[" + type.ShortName() + "] Component foldout not declared");
            } catch (const std::exception& exception) {
                Log::InfoFormat("[{0}] Exception trying to draw a component foldout for type {1}: {2} ",
                    "InspectorFoldout", type, exception.what());
            }
        }
    }

    void HandleComponent(IElementFactory& factory, Engine::Component& component) override
    {
        const auto found = FoldoutDict().find(&component.DynamicType());
        if (found == FoldoutDict().end())
            return;
        // The page is held only in this local, so callbacks it leaves behind should capture the
        // component and not the page, as CameraFoldout does.
        if (const auto page = Utility::ReflectionUtility::CreateInstance<IComponentFoldout>(found->second))
            page->FillComponent(factory, component);
    }

private:
    using Pages = std::map<const Engine::Type*, const Engine::Type*>; // By the class that they show.

    const Pages& FoldoutDict()
    {
        // As long as no page is found the map stays empty, and each call searches again.
        if (foldoutDict.empty())
            BuildFoldoutDict();
        return foldoutDict;
    }

    void BuildFoldoutDict()
    {
        for (const Engine::Type* page : Utility::ReflectionUtility::GetInheritingTypes<IComponentFoldout>()) {
            for (const auto* declaration : page->TypeMarks().All<ComponentFoldoutAttribute>()) {
                // The first page for a class gets the entry. A later one is logged and replaces it
                // unless that later one is overridable, so among several that are not overridable
                // the last wins.
                const auto [entry, isNew] = foldoutDict.emplace(declaration->type, page);
                if (isNew)
                    continue;
                Log::WarningFormat("{0} duplicate foldout for component {1} (defined in {2})", "InspectorFoldout",
                    declaration->type->ShortName(), page->ShortName());
                if (!declaration->overridable)
                    entry->second = page;
            }
        }
    }

    Pages foldoutDict;
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeInspectorFoldout(Engine::Types& types)
{
    using namespace TesterGUI;
    types.Add<IComponentFoldout>("Halvern.TesterGUI.IComponentFoldout").Interface();
    // Being overridable, this page loses to one for Camera that is not, whichever of the two is
    // found first: it does not replace an earlier page, and a later one replaces it.
    types.Add<CameraFoldout>("Halvern.TesterGUI.CameraFoldout")
        .Base<IComponentFoldout>()
        .With(ComponentFoldoutAttribute(Engine::TypeOf<Engine::Camera>(), true));
    types.Add<InspectorFoldout>("Halvern.TesterGUI.InspectorFoldout")
        .Base<BasicInspectorFoldout>()
        .With(DefaultVisibilityAttribute(false));
}

} // namespace Halvern
