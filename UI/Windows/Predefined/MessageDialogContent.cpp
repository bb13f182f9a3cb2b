/*
 * Turns the older form of a dialog's content, plain keys and parameters, into localized texts.
 * FillLabelContent does this for one text, and Normalize applies it to the title, the message and
 * the buttons. The older fields are emptied on the way, so a second run changes nothing.
 */
#include "UI/Windows/Predefined/MessageDialogContent.h"

#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::UI::PredefinedWindows {
namespace {

using Localization::LocalizedEntry;
using Localization::LocalizedText;

void FillLabelContent(LocalizedText& content, std::string& key, std::vector<std::string>& values)
{
    if (!key.empty())
        content.SetLocalizedStringKey(std::exchange(key, {}));
    // Without older parameters, those already in the content stay.
    if (values.empty())
        return;
    std::vector<LocalizedEntry> parameters;
    for (const std::string& value : std::exchange(values, {}))
        parameters.emplace_back(value, false);
    content = LocalizedText(content.Entry(), std::move(parameters));
}

} // namespace

void MessageDialogContent::Normalize()
{
    FillLabelContent(titleContent, title, titleParams);
    FillLabelContent(textContent, text, textParams);
    if (buttons.empty())
        return;
    // The older buttons replace the whole present list; only when there are none does that list
    // survive.
    buttonsContent.emplace(buttons.size());
    // There may be fewer parameter lists than buttons: with three buttons and one list, the last
    // two get empty ones.
    buttonParams.resize(buttons.size());
    for (std::size_t i = 0; i < buttons.size(); i++)
        FillLabelContent((*buttonsContent)[i], buttons[i], buttonParams[i]);
    buttons.clear();
    buttonParams.clear();
}

void DescribeMessageDialogContent(Engine::Types& types)
{
    types.Add<MessageDialogContent>("Halvern.UI.PredefinedWindows.MessageDialogContent")
        .FormerlyKnownAs("Halvern.UI.DefinedWindows.MessageDialogContent")
        .Field("titleContent", &MessageDialogContent::titleContent)
        .Field("textContent", &MessageDialogContent::textContent)
        .Field("buttonsContent", &MessageDialogContent::buttonsContent)
        .Field("buttonToPressWhenHiding", &MessageDialogContent::buttonToPressWhenHiding)
        .Field("title", &MessageDialogContent::title)
        .Field("text", &MessageDialogContent::text)
        .Field("titleParams", &MessageDialogContent::titleParams)
        .Field("textParams", &MessageDialogContent::textParams)
        .Field("buttons", &MessageDialogContent::buttons)
        .Field("buttonParams", &MessageDialogContent::buttonParams);
}

} // namespace Halvern::UI::PredefinedWindows
