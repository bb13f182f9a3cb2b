/*
 * Builds a tree of foldouts from the loaded scenes: scenes, root objects, then the components and
 * children of each object. An object's foldout starts empty and is filled when it is opened, so
 * the tree grows one level at a time. Components are read through their type descriptions:
 * AddField makes a control or a text for a field, and CollectOperations finds the methods that get
 * a button. The controls outlive the call that made them, so their callbacks hold an Engine::Ref
 * and test it before they touch the object. Subclasses change single steps by overriding the
 * Handle methods.
 */
#include "TesterGUI/Inspector/BasicInspectorFoldout.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <exception>
#include <typeinfo>

namespace Halvern::TesterGUI {
namespace {

using Engine::TypeKind;

// Sequences and maps give only their size, while records and held values call this again for what
// is inside them.
std::string TextOf(const Engine::Type& type, const void* value)
{
    switch (type.Kind()) {
    case TypeKind::Text:
        return *static_cast<const std::string*>(value);
    case TypeKind::Enumeration: {
        const std::int64_t number = type.ReadInteger(value);
        // A number that matches no member of the enumeration is shown as the number itself.
        const Engine::EnumerationMember* member = type.MemberOf(number);
        return member ? member->name : std::to_string(number);
    }
    case TypeKind::Reference: {
        // A null target fails all three casts and ends as "none"; a target of another class ends
        // as "something". A component is shown by the path of the object it sits on.
        Engine::Tracked* target = type.Reference().get(value);
        if (const auto* object = dynamic_cast<const Engine::SceneObject*>(target))
            return object->Path();
        if (const auto* component = dynamic_cast<const Engine::Component*>(target))
            return component->Object().Path();
        if (const auto* asset = dynamic_cast<const Engine::Asset*>(target))
            return asset->Path();
        return target ? "something" : "none";
    }
    case TypeKind::Opaque:
        return "?";
    case TypeKind::Sequence:
        return std::to_string(type.Sequence().size(value)) + " items";
    case TypeKind::Map:
        return std::to_string(type.Map().size(value)) + " entries";
    case TypeKind::Record: {
        std::string text;
        // Fields of 1 and true give "(1, True)", and a record without fields gives "()".
        for (const Engine::Type::InheritedField& field : type.AllFields())
            text += (text.empty() ? "" : ", ") + TextOf(field.field->ValueType(), field.In(value));
        return "(" + text + ")";
    }
    case TypeKind::Float:
        return Format("{0}", type.ReadFloat(value));
    case TypeKind::Bool:
        return type.ReadInteger(value) ? "True" : "False";
    case TypeKind::Integer:
    case TypeKind::Character:
        return std::to_string(type.ReadInteger(value));
    // The remaining kinds are treated as holders of another value. The cast is needed because the
    // getter takes a pointer that is not const; the value is only read here.
    default: {
        void* held = type.Holder().get(const_cast<void*>(value));
        return held ? TextOf(type.Holder().heldType(), held) : "none";
    }
    }
}

// Bool, Float and Integer fields become controls that write straight into the component. Other
// kinds become a label with the text they had when the page was filled, which does not follow
// later changes.
void AddField(IElementFactory& factory, Engine::Component& component, const Engine::Type::InheritedField& field)
{
    const Engine::Type& type = field.field->ValueType();
    // Fields are located from the address of the object as its own class, which FromTracked gets
    // from the base pointer.
    void* object = component.DynamicType().FromTracked(&component);
    void* place = field.In(object);
    const Engine::Ref<Engine::Component> owner(component);
    const std::string& name = field.field->Name();
    if (type.Kind() == TypeKind::Bool) {
        // The place points into the component itself, so it may be written only while the owner
        // still exists.
        factory.AddToggle(name, type.ReadInteger(place) != 0, [owner, &type, place](bool value) {
            if (owner)
                type.WriteInteger(place, value);
        });
    } else if (type.Kind() == TypeKind::Float || type.Kind() == TypeKind::Integer) {
        const bool isWhole = type.Kind() == TypeKind::Integer;
        const float value =
            isWhole ? static_cast<float>(type.ReadInteger(place)) : static_cast<float>(type.ReadFloat(place));
        const auto* range = field.field->FieldMarks().Find<RangeAttribute>();
        // Without a RangeAttribute the limits come from the current value and take in both 0 and
        // 1: 3 gives 0 to 6, -4 gives -8 to 1, and 0.2 gives 0 to 1.
        const float low = range ? range->minimum : std::min(value * 2, 0.0f);
        const float high = range ? range->maximum : std::max(value * 2, 1.0f);
        factory.AddSlider(name, low, high, value, [owner, &type, place, isWhole](float newValue) {
            if (!owner)
                return;
            // The cast drops the fraction, so 2.9 is written as 2 and -2.9 as -2.
            if (isWhole)
                type.WriteInteger(place, static_cast<std::int64_t>(newValue));
            else
                type.WriteFloat(place, newValue);
        });
    } else {
        factory.AddLabel(Format("{0}: {1}", name, TextOf(type, place)));
    }
}

// Takes the type's own operations first and then those of its bases, each name once, so a method
// described in both a class and its base gets a single button. Static operations and those with an
// argument are left out, since a button has nothing to pass.
void CollectOperations(const Engine::Type& type, std::vector<std::string>& names)
{
    for (const Engine::Operation& operation : type.Operations()) {
        if (!operation.TakesArgument() && !operation.IsStatic()
            && std::ranges::find(names, operation.Name()) == names.end())
            names.push_back(operation.Name());
    }
    for (const Engine::Type::Base& base : type.Bases())
        CollectOperations(*base.type, names);
}

} // namespace

void BasicInspectorFoldout::FillContent(IElementFactory& factory)
{
    // An exact comparison of types: a subclass that inherits this method does not show the hint.
    if (typeid(*this) == typeid(BasicInspectorFoldout))
        factory.AddLabel("This foldout allows you to enable/disable game objects, but can be extended for other uses");
    const std::vector<Engine::Scene*> scenes = Engine::Scenes::All();
    // A single scene needs no foldout of its own, so its roots go directly onto the page.
    if (scenes.size() == 1)
        return HandleScene(factory, *scenes.front());
    for (const Engine::Scene* scene : scenes)
        HandleScene(factory.AddSubFactory(scene->Name()), *scene);
}

void BasicInspectorFoldout::HandleScene(IElementFactory& factory, const Engine::Scene& scene)
{
    for (Engine::SceneObject* root : scene.Roots())
        AddObject(factory, *root);
}

void BasicInspectorFoldout::AddObject(IElementFactory& factory, Engine::SceneObject& object)
{
    const std::string children = object.ChildCount() > 0 ? Format("({0})", object.ChildCount()) : "";
    HandleSceneObject(factory.AddSubFactory(object.Name() + " " + children), object);
}

// Only attaches the listener. The factory is captured by reference and has to live as long as the
// foldout can still be opened.
void BasicInspectorFoldout::HandleSceneObject(IElementFactory& factory, Engine::SceneObject& object)
{
    Foldout& foldout = *factory.Foldout();
    foldout.Listen(foldout.Changed(), [this, &factory, known = Engine::Ref<Engine::SceneObject>(object)](bool isOpen) {
        // The test for empty content keeps a second opening from adding everything again. It also
        // means that a filled foldout is not refreshed.
        if (isOpen && known && factory.Content().Children().empty())
            FillObject(factory, *known);
    });
}

void BasicInspectorFoldout::FillObject(IElementFactory& factory, Engine::SceneObject& object)
{
    factory.AddToggle("Active", object.IsActive(), [known = Engine::Ref<Engine::SceneObject>(object)](bool value) {
        if (known)
            known->SetActive(value);
    });
    HandleComponents(ComponentsInSubFoldout()
            ? factory.AddSubFactory(Format("[Components ({0})]", object.Components().size()))
            : factory,
        object);
    if (object.ChildCount() == 0)
        return;
    // The label is needed only where the children follow the components in the same foldout.
    if (!ChildrenInSubFoldout())
        factory.AddLabel("Children:");
    IElementFactory& children =
        ChildrenInSubFoldout() ? factory.AddSubFactory(Format("[Children ({0})]", object.ChildCount())) : factory;
    for (int i = 0; i < object.ChildCount(); i++)
        AddObject(children, object.Child(i));
}

void BasicInspectorFoldout::HandleComponents(IElementFactory& factory, Engine::SceneObject& object)
{
    for (const auto& component : object.Components()) {
        // Caught for each component, so that one which throws does not keep the rest of the object
        // from being shown.
        try {
            HandleComponent(factory.AddSubFactory("[" + component->DynamicType().ShortName() + "]"), *component);
        } catch (const std::exception& exception) {
            Log::InfoFormat("[{0}] Exception trying to draw a component foldout {1} ", Name(), exception.what());
        }
    }
}

void BasicInspectorFoldout::HandleComponent(IElementFactory& factory, Engine::Component& component)
{
    const Engine::Type& type = component.DynamicType();
    for (const Engine::Type::InheritedField& field : type.AllFields())
        AddField(factory, component, field);
    factory.AddLabel("Public methods:");
    std::vector<std::string> operations;
    CollectOperations(type, operations);
    for (const std::string& operation : operations) {
        // The operation is called by name when the button is pressed. The type is captured by
        // reference and must outlive the button.
        factory.AddButton(operation, [known = Engine::Ref<Engine::Component>(component), &type, operation] {
            if (!known)
                return;
            // What the called method throws is logged here and does not reach the code that
            // handles the click.
            try {
                type.Call(type.FromTracked(known.Get()), operation);
            } catch (const std::exception& exception) {
                Log::InfoFormat("[{0}] exception when invoking method from button : {1}", "BasicInspectorFoldout",
                    exception.what());
            }
        });
    }
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeBasicInspectorFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::BasicInspectorFoldout>("Halvern.TesterGUI.BasicInspectorFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>()
        .With(TesterGUI::DefaultVisibilityAttribute(false));
}

} // namespace Halvern
