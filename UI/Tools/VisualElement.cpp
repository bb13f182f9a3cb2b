/*
 * Builds an element of a tool page from scene objects and carries its style over to them. Create
 * makes the object with its layout and clipping, a Box child for the background and four lines
 * below that for the border. SetStyle finds these again by name and component, so it depends on
 * Create having made them under the same names. Content is added beside Box, as further children
 * of the element.
 */
#include "UI/Tools/VisualElement.h"

#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

using Engine::LayoutRect;
using Engine::Picture;
using Engine::SceneObject;
using Engine::Vector2;

namespace Halvern::Utility {
namespace {

constexpr float CornerPixels = 32; // Of the rounded picture.

// The name serves twice: Create gives it to the line's object, and SetStyle finds the line by it.
struct Edge {
    const char* name;
    Vector2 from; // Corners of the box, 0 to 1.
    Vector2 to;
};
constexpr Edge Edges[] = {
    {"Left", {0, 0}, {0, 1}}, {"Bottom", {0, 0}, {1, 0}}, {"Right", {1, 0}, {1, 1}}, {"Top", {0, 1}, {1, 1}}};

SceneObject& AddPicture(const char* name, SceneObject& parent)
{
    SceneObject& object = SceneObject::Create(name, &parent);
    // Keeps the box and its lines out of the column, where they would otherwise take up room like
    // content.
    object.AddComponent<LayoutRect>().ignoresLayout = true;
    object.AddComponent<Picture>().blocksPointer = false;
    return object;
}

} // namespace

VisualElement& VisualElement::Create(SceneObject* parent)
{
    SceneObject& object = SceneObject::Create("Element", parent);
    object.AddComponent<LayoutRect>().fitsHeight = true;
    object.AddComponent<Engine::LayoutGroup>().sharesWidth = true;
    object.AddComponent<Engine::ClipMask>();
    SceneObject& box = AddPicture("Box", object);
    for (const Edge& edge : Edges)
        AddPicture(edge.name, box);
    auto& element = object.AddComponent<VisualElement>();
    // Has to come after the pictures, which SetStyle looks up. It brings even an unstyled element
    // into a defined state: the box fills it and the lines are off.
    element.SetStyle({});
    return element;
}

void VisualElement::SetStyle(const ElementStyle& value)
{
    style = value;
    const Engine::Vector4& margin = style.margin;
    const Engine::Vector4& padding = style.padding;
    const float border = style.borderWidth;
    // Content begins inside margin, border and padding together: a left margin of 5, a border of 1
    // and a padding of 4 move it in by 10.
    Object().GetComponent<Engine::LayoutGroup>()->padding = {margin.x + border + padding.x,
        margin.y + border + padding.y, margin.z + border + padding.z, margin.w + border + padding.w};
    Object().GetComponent<Engine::ClipMask>()->SetEnabled(style.hidesOverflow);

    SceneObject& box = *Object().Find("Box");
    box.GetComponent<LayoutRect>()->SetAnchors({0, 0}, {1, 1});
    // The second offset counts from the upper right corner, so it is negative to draw the box
    // inwards.
    box.GetComponent<LayoutRect>()->SetOffsets({margin.x, margin.y}, {-margin.z, -margin.w});
    Picture& background = *box.GetComponent<Picture>();
    const bool isRounded = style.borderRadius > 0;
    background.color = style.backgroundColor;
    background.texture = isRounded ? Engine::Resources::Load<Engine::Texture>("Canvas/Rounded") : nullptr;
    background.kind = isRounded ? Engine::PictureKind::Sliced : Engine::PictureKind::Whole;
    background.borders = {CornerPixels, CornerPixels, CornerPixels, CornerPixels};
    // Scales the picture's corners to the radius: for 5 it is 5 / 32, about 0.16.
    background.borderScale = style.borderRadius / CornerPixels;

    for (const auto& [name, from, to] : Edges) {
        SceneObject& line = *box.Find(name);
        line.GetComponent<LayoutRect>()->SetAnchors(from, to);
        // Keeps each line within the box. With a border of 2, Left gets the offsets (0, 0) and (2,
        // 0), and Right gets (-2, 0) and (0, 0).
        line.GetComponent<LayoutRect>()->SetOffsets(from * -border, (Vector2::One() - to) * border);
        line.GetComponent<Picture>()->color = style.borderColor;
        line.SetActive(border > 0);
    }
}

void DescribeVisualElement(Engine::Types& types)
{
    types.Add<VisualElement>("Halvern.Utility.VisualElement").Base<Engine::Component>();
}

} // namespace Halvern::Utility
