#include "TesterGUI/Document/DocumentLayout.h"

#include "Core/Logging/Log.h"
#include "Engine/Base/Json.h"
#include "Engine/Objects/Resources.h"
#include "TesterGUI/Document/Containers.h"

#include <string>

namespace Halvern::TesterGUI {
namespace {

std::string TextOf(const Engine::JsonValue& value, std::string_view member)
{
    const Engine::JsonValue* found = value.Find(member);
    return found ? found->text : std::string();
}

Element& Make(Element& parent, const std::string& type, const std::string& text)
{
    if (type == "Label")
        return parent.Make<Label>(text);
    if (type == "Button")
        return parent.Make<Button>(text);
    if (type == "Slider")
        return parent.Make<Slider>(text, 0.0f, 1.0f, 0.0f);
    if (type == "ScrollArea")
        return parent.Make<ScrollArea>();
    if (!type.empty())
        Log::ErrorFormat("[TesterGUI] There is no element of type \"{0}\".", type);
    return parent.Make<Element>();
}

void Fill(Element& element, const Engine::JsonValue& value)
{
    element.name = TextOf(value, "name");
    if (const Engine::JsonValue* styles = value.Find("styles")) {
        for (const Engine::JsonValue& style : styles->elements)
            element.styleClasses.push_back(style.text);
    }
    const Engine::JsonValue* children = value.Find("children");
    if (!children)
        return;
    for (const Engine::JsonValue& child : children->elements) {
        Element& made = Make(element, TextOf(child, "type"), TextOf(child, "text"));
        Fill(made, child);
        element.Add(made);
    }
}

} // namespace

std::unique_ptr<Element> ReadDocument(std::string_view name)
{
    const auto text = Engine::Resources::Read("TesterGUI/" + std::string(name), {".json"});
    if (!text)
        return nullptr;
    Engine::JsonValue layout;
    Engine::JsonError error;
    if (!Engine::ReadJson(*text, layout, error)) {
        Log::ErrorFormat("[TesterGUI] {0}, line {1}: {2}", name, error.line, error.message);
        return nullptr;
    }
    auto document = std::make_unique<Element>();
    Fill(*document, layout);
    return document;
}

} // namespace Halvern::TesterGUI
