#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace Halvern::TesterGUI {

// A piece of the tester console: a container of others, or one of the kinds below. What it holds is drawn anew in every
// frame, so change it whenever you like, on the main thread.
//
// It ends with the element that holds it, and all of a page's elements end when the console closes. Whoever keeps one
// longer than that keeps a Ref.
class Element : public Engine::Tracked {
public:
    std::string name; // Parts of the console's own layout are found by it.
    std::string text; // Of a container: not shown. Knows <b>, <i>, <color=green> and <color=#rrggbb>.
    std::vector<std::string> styleClasses;

    // Where it differs from what its style classes say.
    bool isVisible = true;  // Otherwise it takes no room either.
    bool isEnabled = true;  // Otherwise it is grey, and cannot be used.
    bool isRow = false;     // Its children stand beside each other, and go on below where the room ends.
    float opacity = 1;      // Also of what it holds.
    float widthPercent = 0; // Of the room that it stands in; 0 is as wide as needed.
    float height = 0;       // In points, like the sizes below; 0 is as high as needed.
    float fontSize = 0;
    std::optional<Engine::Color> color; // Of the text, also of what it holds.
    std::optional<Engine::Color> background;
    struct Box {
        std::optional<float> paddingX;
        std::optional<float> paddingY;
        float margin = 0;
        std::optional<float> radius;
        std::optional<float> borderWidth;
        std::optional<Engine::Color> border; // None: no line.

        bool operator==(const Box&) const = default;
    } box;

    bool HasStyle(const std::string& styleClass) const
    {
        return std::find(styleClasses.begin(), styleClasses.end(), styleClass) != styleClasses.end();
    }
    void SetStyle(const std::string& styleClass, bool isOn = true);

    // None until it is added to another.
    Element* Parent() const { return isPlaced ? holder : nullptr; }
    const std::vector<std::unique_ptr<Element>>& Children() const { return children; }
    // Itself or the first below it.
    Element* Find(const std::string& wantedName);

    // Makes an element that ends with this one, and is shown once it is added somewhere.
    template<class T, class... Args>
    T& Make(Args&&... args)
    {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T& result = *made;
        Hold(std::move(made));
        return result;
    }
    // Takes it away from where it stood. Without an index: behind the others.
    void Add(Element& element, std::size_t index = -1);
    void Remove(Element& child);
    void Clear();
    // Ends with this element, after what it holds.
    void Keep(std::unique_ptr<Engine::Tracked> companion) { companions.push_back(std::move(companion)); }

    // The handler serves for as long as this element exists.
    template<class... Args>
    void Listen(Engine::Event<Args...>& event, std::type_identity_t<std::function<void(Args...)>> handler)
    {
        event.Subscribe(subscriptions, std::move(handler));
    }

    // Calls back in the next frame and from then on in this interval, while it is a part of the open console.
    void ExecuteEvery(std::function<void()> callback, int intervalMs);
    // The console calls this once a frame, with the real time in seconds.
    void RunSchedules(double now);

private:
    struct Schedule {
        std::function<void()> callback;
        double interval;
        double next = 0;
    };

    void Hold(std::unique_ptr<Element> element);
    std::unique_ptr<Element> Release(Element& element);

    Engine::Subscriptions subscriptions;
    Element* holder = nullptr;
    bool isPlaced = false;
    std::vector<std::unique_ptr<Engine::Tracked>> companions;
    std::vector<std::shared_ptr<Schedule>> schedules;
    std::vector<std::unique_ptr<Element>> spares; // Made, and not added anywhere yet.
    std::vector<std::unique_ptr<Element>> children;
};

class Label : public Element {
public:
    explicit Label(std::string text) { this->text = std::move(text); }
};

class Button : public Element {
public:
    explicit Button(std::string text) { this->text = std::move(text); }

    Engine::Event<>& Clicked() { return clicked; }
    void Click() { clicked.Raise(); }

private:
    Engine::Event<> clicked;
};

// An element whose value the tester changes, or code does.
template<class T>
class ValueElement : public Element {
public:
    ValueElement(std::string text, T value)
        : value(std::move(value))
    {
        this->text = std::move(text);
    }

    const T& Value() const { return value; }
    void SetValue(T newValue)
    {
        newValue = Fit(std::move(newValue));
        if (value == newValue)
            return;
        value = std::move(newValue);
        changed.Raise(value);
    }
    void SetValueWithoutNotify(T newValue) { value = Fit(std::move(newValue)); }
    Engine::Event<T>& Changed() { return changed; }

protected:
    virtual T Fit(T wanted) const { return wanted; }

private:
    T value;
    Engine::Event<T> changed;
};

struct Toggle : ValueElement<bool> {
    using ValueElement::ValueElement;
};

struct TextField : ValueElement<std::string> {
    using ValueElement::ValueElement;
};

// A section below a title, which is its text. The value is true while it is open.
class Foldout : public ValueElement<bool> {
public:
    explicit Foldout(std::string title, bool isOpen = false);

    Element& Header() { return header; } // What else stands beside the title.

private:
    Element& header;
};

class Slider : public ValueElement<float> {
public:
    Slider(std::string text, float lowValue, float highValue, float value)
        : ValueElement(std::move(text), std::clamp(value, lowValue, std::max(lowValue, highValue)))
        , lowValue(lowValue)
        , highValue(highValue)
    {
    }

    float LowValue() const { return lowValue; }
    float HighValue() const { return highValue; }
    // Moves the value into the range.
    void SetRange(float low, float high);

protected:
    float Fit(float wanted) const override { return std::clamp(wanted, lowValue, std::max(lowValue, highValue)); }

private:
    float lowValue;
    float highValue;
};

// The value is the index of the selected choice; -1 for none.
class DropdownField : public ValueElement<int> {
public:
    DropdownField(std::string text, std::vector<std::string> choices, int selected = 0)
        : ValueElement(std::move(text), selected)
        , choices(std::move(choices))
    {
    }

    std::string SelectedText() const
    {
        return Value() >= 0 && Value() < static_cast<int>(choices.size()) ? choices[Value()] : std::string();
    }

    std::vector<std::string> choices;
};

} // namespace Halvern::TesterGUI
