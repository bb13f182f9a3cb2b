/*
 * Reads named looks from a JSON file and lays one look over another. Load turns the text into a
 * JSON document, and ReadLook then makes one Look for each member of "styles". Reading and
 * Look::Apply both walk the same list in ForEachField, which pairs the name of a field in JSON
 * with its pointer to member.
 */
#include "TesterGUI/Document/PanelSettings.h"

#include "Core/Logging/Log.h"
#include "Engine/Base/Json.h"
#include "Engine/Objects/Palette.h"
#include "Engine/Objects/Resources.h"

#include <utility>

namespace Halvern::TesterGUI {
namespace {

// The visitor gets pointers to optionals of different types, so it has to be generic. A field of
// Look that is missing here is neither read from the file nor carried over by Apply. A new type of
// field also needs its own Read.
template<class Visitor>
void ForEachField(Visitor visit)
{
    visit("color", &Look::color);
    visit("background", &Look::background);
    visit("border", &Look::border);
    visit("accent", &Look::accent);
    visit("borderWidth", &Look::borderWidth);
    visit("radius", &Look::radius);
    visit("paddingX", &Look::paddingX);
    visit("paddingY", &Look::paddingY);
    visit("gap", &Look::gap);
    visit("fontSize", &Look::fontSize);
    visit("opacity", &Look::opacity);
    visit("width", &Look::width);
    visit("height", &Look::height);
    visit("isBold", &Look::isBold);
    visit("isItalic", &Look::isItalic);
    visit("isRow", &Look::isRow);
    visit("grows", &Look::grows);
    visit("isCentered", &Look::isCentered);
}

bool Read(const Engine::JsonValue& from, Engine::Color& value)
{
    return from.IsText() && Engine::Palette::Read(from.text, value);
}
bool Read(const Engine::JsonValue& from, float& value)
{
    value = static_cast<float>(from.Number());
    return from.IsNumber();
}
bool Read(const Engine::JsonValue& from, bool& value)
{
    value = from.IsTrue();
    return from.kind == Engine::JsonValue::Kind::Boolean;
}

// For "radius": 6, the name picks &Look::radius, emplace() makes a float in it, and the type of
// that float picks the Read that fills it.
Look ReadLook(const Engine::JsonMember& style)
{
    Look look;
    for (const Engine::JsonMember& member : style.value.members) {
        bool isKnown = false;
        ForEachField([&](const char* name, auto field) {
            if (member.name == name)
                isKnown = Read(member.value, (look.*field).emplace());
        });
        // Still false for an unknown name and also for a value of the wrong kind, so both give
        // this message.
        if (!isKnown)
            Log::ErrorFormat("[TesterGUI] The style \"{0}\" has no such \"{1}\".", style.name, member.name);
    }
    return look;
}

} // namespace

// Only fields that the other has set are copied. {radius 4, gap 2} with {radius 8} applied becomes
// {radius 8, gap 2}, so the look applied last wins.
void Look::Apply(const Look& other)
{
    ForEachField([&](const char*, auto field) {
        if (other.*field)
            this->*field = other.*field;
    });
}

std::unique_ptr<PanelSettings> PanelSettings::Load(std::string_view name)
{
    const auto text = Engine::Resources::Read("TesterGUI/" + std::string(name), {".json"});
    if (!text)
        return nullptr;
    Engine::JsonValue document;
    Engine::JsonError error;
    if (!Engine::ReadJson(*text, document, error)) {
        Log::ErrorFormat("[TesterGUI] {0}, line {1}: {2}", name, error.line, error.message);
        return nullptr;
    }
    auto settings = std::make_unique<PanelSettings>();
    // Zero, a negative number or no entry leaves the default of 160.
    if (const Engine::JsonValue* dpi = document.Find("referenceDpi"); dpi && dpi->Number() > 0)
        settings->referenceDpi = static_cast<float>(dpi->Number());
    if (const Engine::JsonValue* styles = document.Find("styles")) {
        // emplace keeps the look that is already there, should a name come twice.
        for (const Engine::JsonMember& style : styles->members)
            settings->styles.emplace(style.name, ReadLook(style));
    }
    return settings;
}

} // namespace Halvern::TesterGUI
