#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"
#include "Engine/Canvas/Text/TextBlock.h"
#include "Engine/Canvas/Text/TextEditor.h"
#include "TesterGUI/Document/Brush.h"
#include "TesterGUI/Document/PanelSettings.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace Halvern::TesterGUI {

class ListView;
class ScrollArea;

// Lays a document out, draws it, and brings it what the pointer and the keyboard do. Texts are set by the engine, so
// that every language reads as it does in the game.
class Panel {
public:
    explicit Panel(std::unique_ptr<PanelSettings> settings);
    ~Panel();

    // Smaller: everything is larger. Waits for the end of a drag, or the slider would run away from the pointer.
    void SetReferenceDpi(float dpi) { wantedDpi = dpi; }

    // In each frame: before anything else of the console runs, and when the picture is made.
    void ReadInput();
    void Draw(Element& document);

    // A text field is being typed into; the escape key ends that.
    bool IsTyping() const { return static_cast<bool>(typing); }
    // The middle of an element that can be seen, or of one of its open choices, in pixels of the screen from its lower
    // left corner. For tests.
    std::optional<Engine::Vector2> PointOn(const Element& element, int choice = -1) const;

private:
    enum class Kind { Container, Label, Button, Toggle, TextField, Slider, Dropdown, Foldout, Scroll, List };

    struct Place {
        Engine::Ref<const Element> element;
        Kind kind = Kind::Container;
        std::vector<std::string> styleClasses;
        Element::Box box;
        Look look;            // Of both.
        Engine::Rect area;    // Points from the upper left corner of the screen.
        float headHeight = 0; // Of what the element draws itself, above what it holds.
        Engine::Rect bar;     // Shows how far it is scrolled. None: without a height.
        Engine::TextBlock text;
        Engine::TextBlock secondText; // A value or a choice.
        int frame = 0;                // When it was last needed.
    };
    // What the pointer can meet, the topmost last.
    struct Target {
        Engine::Ref<Element> element;
        Engine::Rect area;
        int choice = -1; // Of the open list.
    };
    struct Inherited {
        Engine::Color color;
        float opacity = 1;
        Engine::Color Faded(const Engine::Color& other) const { return other.WithAlpha(other.a * opacity); }
    };
    // What a kind is drawn with, and where.
    struct Ink {
        Engine::Color color;
        Engine::Color accent;
        Engine::TextLook text;
        Engine::Rect area; // Without the padding.
    };

    static constexpr float ArrowWidth = 16; // Of a foldout.
    static constexpr float BoxSize = 18;    // Of a toggle.
    static constexpr float KnobSize = 18;   // Of a slider.
    static constexpr float ScrollBarWidth = 4;
    static constexpr float ScrollBarReach = 20; // To the left of it, where a finger still takes it.
    static constexpr float FieldMargin = 8;     // Between a box and the value in it.

    float PixelsPerPoint() const;
    Place& PlaceOf(const Element& element);
    static Kind KindOf(const Element& element);
    void ReadLook(const Element& element, Place& place) const;
    static Engine::TextLook TextLookOf(const Place& place);
    static float TextHeight(const Element& element, Place& place, float width);

    float NaturalWidth(const Element& element, float room);
    // Gives it its place and answers its height. With a room height it fills that, where its kind can.
    float Arrange(Element& element, Engine::Vector2 corner, float width, float roomHeight = 0);
    float ArrangeHead(Element& element, Place& place, float width);
    float ArrangeColumn(const Element& element, Engine::Rect room, float gap);
    float ArrangeRow(const Element& element, Engine::Rect room, float gap);
    void ArrangeScroll(ScrollArea& area, const Engine::Rect& room, float gap);
    void ArrangeList(ListView& list, const Engine::Rect& room);

    void Paint(Element& element, Inherited inherited);
    void PaintRows(ListView& list, const Place& place, const Inherited& inherited);
    void PaintScrollBar(const Element& element, Place& place, const Inherited& inherited);
    void PaintKind(Element& element, Place& place, const Inherited& inherited);
    void PaintToggle(Toggle& toggle, Place& place, const Ink& ink);
    void PaintSlider(const Slider& slider, Place& place, const Ink& ink);
    void PaintField(Element& element, Place& place, const Ink& ink);
    void PaintFoldout(Foldout& foldout, Place& place, const Ink& ink, const Inherited& inherited);
    void PaintText(Engine::TextBlock& block, const std::string& text, const Engine::TextLook& look,
        const Engine::Color& color, const Engine::Rect& area);
    void PaintChoices(DropdownField& field);
    void AddTarget(Element& element, const Engine::Rect& area, int choice = -1);
    // Where a text or dropdown field shows its value, below its caption, and how.
    static Engine::Rect BoxOf(const Element& field, Place& place);
    static Engine::TextLook ValueLookOf(const Place& place);

    const Target* TargetAt(Engine::Vector2 point) const;
    Element* ScrollableAt(Engine::Vector2 point) const;
    void Scroll(Element* scrollable, float points);
    void BeginPress(Engine::Vector2 point);
    void MovePress(Engine::Vector2 point);
    void EndPress(Engine::Vector2 point);
    void Activate(const Target& target);
    void Follow(Slider& slider, Engine::Vector2 point);
    void MoveScrollBar(float top);
    void ReadKeys();
    // Of the field that is typed into.
    Engine::TextEditor::Places TypedPlaces();
    void MoveCaretTo(Engine::Vector2 point, bool selects);
    void FollowCaret(float width);

    std::unique_ptr<PanelSettings> settings;
    float wantedDpi;
    std::unordered_map<const Element*, Place> places;
    int frame = 0;
    Brush brush;

    std::vector<Target> targets;
    std::vector<Target> scrollables;
    Engine::Vector2 pointer;
    bool isPressed = false;
    bool isScrolling = false;
    std::optional<float> barGrip; // How far below the upper end of a scroll bar it was taken.
    Engine::Vector2 pressedAt;
    Engine::Ref<Element> pressed;
    Engine::Ref<Element> scrolled;
    float throwSpeed = 0; // Of what was let go while it was dragged, points a second.

    Engine::Ref<DropdownField> openField;
    Engine::Ref<TextField> typing;
    Engine::TextEditor editor;
    float typedShift = 0; // Points that the text has gone to the left, to keep its caret in view.
};

} // namespace Halvern::TesterGUI
