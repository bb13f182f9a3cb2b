#include "TesterGUI/Document/DocumentBinding.h"

#include "Core/Logging/Log.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Canvas/Pointer.h"
#include "TesterGUI/Console/ConsoleFoldout.h"
#include "TesterGUI/Document/Containers.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Service/PrefsParam.h"
#include "TesterGUI/Service/TesterGUIService.h"
#include "TesterGUI/Widgets/ElementFactory.h"

#include <chrono>
#include <stdexcept>

namespace Halvern::TesterGUI {
namespace {

Element& Require(Element& document, const char* name)
{
    if (Element* found = document.Find(name))
        return *found;
    throw std::runtime_error(Format("The layout has no \"{0}\".", name));
}

void FillPage(ITesterGUIFoldout& page, IElementFactory& factory)
{
    constexpr const char* prefix = "[TesterGUI:FillContent]";
    const auto begun = std::chrono::steady_clock::now();
    try {
        page.FillContent(factory);
    } catch (const std::exception& exception) {
        factory.AddLabel("Exception when filling content:");
        factory.AddLabel(exception.what()).color = UIStyles::exceptionColor;
        Log::InfoFormat(
            "{0} Exception while getting foldout content for {1}: {2}", prefix, page.Name(), exception.what());
        return;
    }
    const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - begun);
    if (took.count() > 750)
        Engine::PlainLog::Warning(
            Format("{0} Warning : Foldout '{1}' took {2}ms to populate", prefix, page.Name(), took.count()));
    else if (took.count() > 5)
        Log::InfoFormat("{0} Foldout '{1}' took {2}ms to populate", prefix, page.Name(), took.count());
}

// A slider of the header whose value is kept. The action also gets the stored value at once.
void BindSlider(Element& document, const char* name, Engine::Vector2 range, const char* key, float defaultValue,
    const std::function<void(float)>& apply)
{
    auto* slider = dynamic_cast<Slider*>(document.Find(name));
    if (!slider)
        return;
    const auto stored = std::make_shared<FloatParam>(key, defaultValue);
    slider->SetRange(range.x, range.y);
    slider->SetValueWithoutNotify(stored->Value());
    slider->Listen(slider->Changed(), [stored, apply](float value) {
        stored->SetValue(value);
        apply(value);
    });
    apply(slider->Value());
}

void BindHeader(Element& document, TesterGUIService& service)
{
    const auto& application = Engine::Application::Options();
    if (Element* header = document.Find(UIObjectNames::AppHeaderLabel))
        header->text = application.title + " " + application.version + " \n" + application.identifier + "  ";

    const float luma = UIStyles::baseBgLuma;
    Require(document, UIObjectNames::Background).background =
        Engine::Color{luma, luma, luma, service.ConfigNode().displayConfiguration.backgroundOpacity};
    auto& closeButton = dynamic_cast<Button&>(Require(document, UIObjectNames::CloseButtonName));
    closeButton.Listen(closeButton.Clicked(), [&service] { service.Hide(); });

    BindSlider(document, UIObjectNames::ConsolePosSliderName, DocumentBinding::LayoutScaleRange,
        DocumentBinding::LayoutScaleKey, DocumentBinding::DefaultLayout, [&document, &service](float share) {
            if (Element* log = document.Find(UIObjectNames::OutputPanelName))
                log->widthPercent = 100 - share;
            if (Element* pages = document.Find(UIObjectNames::ToolbarPanelName))
                pages->widthPercent = share;
            service.DisplayStatus(Format("Layout split {0}", share));
        });
    BindSlider(document, UIObjectNames::ScreenScaleSliderName, DocumentBinding::DPIScaleRange, DocumentBinding::DPIKey,
        DocumentBinding::DefaultDPI, [&service](float dpi) {
            TesterGUIDocumentHandler::Instance().DocumentPanel()->SetReferenceDpi(dpi);
            service.DisplayStatus(Format("Setting dpi: {0}", dpi));
        });

    // Something may switch the game's own interface on again while the console lies over it.
    if (auto* warning = dynamic_cast<Button*>(document.Find(UIObjectNames::EventSystemActiveWarning))) {
        warning->isVisible = false;
        warning->ExecuteEvery([warning] { warning->isVisible = Engine::Pointer::IsEnabled(); }, 500);
        warning->Listen(warning->Clicked(), [warning] {
            if (Engine::Pointer::IsEnabled())
                Log::Info("[TesterGUI] The event system was disabled.");
            Engine::Pointer::SetEnabled(false);
            warning->isVisible = false;
        });
    }
}

void AddPage(
    ITesterGUIFoldout& page, const std::shared_ptr<StringParam>& lastPage, Element& toolbar, TesterGUIService& service)
{
    ElementFactory& factory = ElementFactory::ForPage(page, toolbar);
    Foldout& foldout = *factory.Foldout();
    const bool fillsLater =
        service.ConfigNode().generalConfiguration.fillContentMoment == FillContentMoment::OnFoldoutFirstExpanded;
    foldout.Listen(foldout.Changed(), [&, lastPage, isFilled = !fillsLater](bool isOpen) mutable {
        if (!isOpen)
            return;
        if (auto* pages = dynamic_cast<ScrollArea*>(&toolbar))
            pages->ScrollTo(foldout);
        lastPage->SetValue(page.Name());
        if (!std::exchange(isFilled, true))
            FillPage(page, factory);
    });
    if (dynamic_cast<ConsoleFoldout*>(&page))
        service.Console().SetConsoleFoldout(foldout);
    toolbar.Add(foldout);
    if (!fillsLater)
        FillPage(page, factory);
    if (page.Name() == lastPage->Value())
        foldout.SetValue(true);
}

} // namespace

void DocumentBinding::Bind(Element& document, TesterGUIService& service)
{
    BindHeader(document, service);
    Element& toolbar = Require(document, UIObjectNames::ToolbarPanelName);
    if (Element* log = document.Find(UIObjectNames::OutputPanelName)) {
        service.Console().AddTo(*log);
        service.Console().SetVisible(service.ConfigNode().console.showConsole);
    } else {
        Log::InfoFormat("[{0}] No output element found.", "TesterGUIService");
    }
    toolbar.Clear();
    const auto lastPage = std::make_shared<StringParam>("FoldoutPref");
    for (const auto& page : service.ToolFoldouts())
        AddPage(*page, lastPage, toolbar, service);
}

} // namespace Halvern::TesterGUI
