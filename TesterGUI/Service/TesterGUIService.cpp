/*
 * Runs the life of the console: opens it, fills it once it has a document, and closes it again.
 * Show and a positive answer of the configuration only ask the document handler to open; the
 * console counts as visible once AttachToDocument has started Bind and Bind has got that far. The
 * pages are made at the first binding and reused by later ones, while the status line is replaced
 * with each document. Opening and closing both raise onVisibilityChanged, and a close raises
 * hidden after it. The calls for the frame counter are passed on to its own service.
 */
#include "TesterGUI/Service/TesterGUIService.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/DocumentBinding.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/FrameTime/FpsCounterService.h"

#include <unicode/coll.h>

#include <algorithm>
#include <chrono>
#include <utility>

namespace Halvern::TesterGUI {
namespace {

// Flushed at once, so that the choice does not wait for a later write. The bool is stored as 1 or
// 0.
void SaveVisibility(bool isOpen)
{
    Engine::Preferences::SetInt(TesterGUIConfigNode::VisibilityPrefsKey, isOpen);
    Engine::Preferences::Flush();
}

} // namespace

// Start and Bind go on with this object after a wait, so their tasks end here, while the members
// still exist.
TesterGUIService::~TesterGUIService()
{
    EndTasks();
}

TesterGUIConfigNode& TesterGUIService::ConfigNode()
{
    // Fetched at the first use after Initialize, which drops the old node, and then kept.
    if (!configNode)
        configNode = Core::Config().GetConfigNode<TesterGUIConfigNode>();
    return *configNode;
}

void TesterGUIService::Initialize()
{
    configNode.reset();
    if (Core::IsInitialized())
        Start();
    else
        started = Core::InitializationSucceeded().Subscribe([this] { Start(); });
    TesterGUIDocumentHandler::Instance(); // Hears of the devices before whatever lies below the console.
    console = std::make_unique<OutputPanel>(*this);
    console->Setup();
}

void TesterGUIService::Deinitialize()
{
    // A start still waiting for the core must not run after this.
    started = {};
    Hide(false);                            // It was open, and will be again at the next start.
    TesterGUIDocumentHandler::HideStatic(); // One that was about to open.
    if (toolFoldouts) {
        for (const auto& foldout : *toolFoldouts) {
            if (auto* page = dynamic_cast<IStartOnTesterGUIServiceInitialize*>(foldout.get()))
                Engine::World::Guard(nullptr, "a page of the console", [page] { page->OnDeinitialize(); });
        }
    }
    if (console)
        console->Teardown();
}

Engine::Task<> TesterGUIService::Start()
{
    started = {};
    // Nothing awaits this task, so a failed fetch is caught and logged here, and the console then
    // stays as it is.
    try {
        co_await ConfigNode().UpdateRemoteConfigAsync();
        // Tested after the wait, as the console may have been opened by hand meanwhile.
        if (ConfigNode().ShouldShowOnStart() && !isVisible)
            TesterGUIDocumentHandler::ShowStatic();
    } catch (const std::exception& exception) {
        Log::Error(Format("[TesterGUI] Exception when getting remote configuration {0}", exception.what()));
    }
}

void TesterGUIService::Show()
{
    if (!isVisible)
        TesterGUIDocumentHandler::ShowStatic();
}

void TesterGUIService::Hide(bool savePreference)
{
    if (!isVisible)
        return;
    if (savePreference)
        SaveVisibility(false);
    // Cleared before the handler and the listeners run, so that a Hide called from one of them
    // returns at once.
    isVisible = false;
    TesterGUIDocumentHandler::HideStatic();
    onVisibilityChanged.Raise(false);
    hidden.Raise();
}

void TesterGUIService::AttachToDocument(Element& uiDocument)
{
    Bind(uiDocument);
}

Engine::Task<> TesterGUIService::Bind(Engine::Ref<Element> document)
{
    // The document may end during this wait, so it is held by a Ref and tested afterwards.
    co_await Engine::Delay(0);
    if (!document)
        co_return;
    try {
        statusDisplayHandler = StatusDisplayer::AddTo(*document);
        if (!toolFoldouts)
            CreateFoldouts();
        DocumentBinding::Bind(*document, *this);
        // Set before DisplayStatus below, which drops messages while the console is not visible.
        isVisible = true;
        SaveVisibility(true);
        onVisibilityChanged.Raise(true);
        DisplayStatus(Format("TesterGUI started with {0} foldouts.", toolFoldouts->size()));
    } catch (const std::exception& exception) {
        Log::Error(Format("[TesterGUI] Exception {0}", exception.what()));
        TesterGUIDocumentHandler::HideStatic(); // It may have no button that closes it.
    }
}

void TesterGUIService::CreateFoldouts()
{
    const auto begun = std::chrono::steady_clock::now();
    const auto types = Utility::ReflectionUtility::GetInheritingTypes<ITesterGUIFoldout>();
    std::vector<std::pair<std::string, std::unique_ptr<ITesterGUIFoldout>>> made;
    std::vector<std::string> leftOut;
    for (const Engine::Type* type : types) {
        if (!ConfigNode().enabledStatusConfiguration.ShouldDisplayFoldout(*type)) {
            leftOut.push_back(type->ShortName());
            continue;
        }
        try {
            auto foldout = Utility::ReflectionUtility::CreateInstance<ITesterGUIFoldout>(type);
            if (!foldout)
                continue;
            if (auto* page = dynamic_cast<IStartOnTesterGUIServiceInitialize*>(foldout.get()))
                page->OnInitialize();
            // Read once, so that sorting need not ask the pages, and inside the try, so that a
            // Name that throws costs only that page.
            std::string name = foldout->Name();
            made.emplace_back(std::move(name), std::move(foldout));
        } catch (...) {
            Log::ErrorFormat("[{0}] Error while  creating foldout of type {1}: {2}.", "TesterGUIService", *type,
                Exceptions::Current());
        }
    }

    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(icu::Locale::getRoot(), error));
    // With the collator apple comes before Banana; the plain comparison used without one puts
    // Banana first, as B is 0x42 and a is 0x61. Equal names keep the order of the types.
    std::ranges::stable_sort(made, [&](const auto& a, const auto& b) {
        UErrorCode ignored = U_ZERO_ERROR;
        return collator ? collator->compareUTF8(a.first, b.first, ignored) == UCOL_LESS : a.first < b.first;
    });
    // Filled only now, so that an exception further up leaves it empty and the next opening tries
    // again.
    toolFoldouts.emplace();
    for (auto& [name, foldout] : made)
        toolFoldouts->push_back(std::move(foldout));

    const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - begun);
    if (leftOut.empty())
        Log::InfoFormat("[TesterGUI] Generation for {0} foldouts took {1} ms.", types.size(), took.count());
    else
        Log::InfoFormat(
            "[TesterGUI] not displaying {0} foldouts set to hidden in ConfigNode: {1}). Generation took {2} "
            "ms.",
            leftOut.size(), fmt::format("{}", fmt::join(leftOut, ",  ")), took.count());
}

void TesterGUIService::DisplayStatus(const std::string& message)
{
    if (isVisible && statusDisplayHandler)
        statusDisplayHandler->DisplayStatus(message);
}

void TesterGUIService::ShowFPSCounter()
{
    if (auto* counter = FpsCounterService::Running())
        counter->Show();
}

void TesterGUIService::HideFPSCounter()
{
    if (auto* counter = FpsCounterService::Running())
        counter->Hide();
}

void TesterGUIService::PlaceFPSMarker(const std::string& description)
{
    if (auto* counter = FpsCounterService::Running())
        counter->PlaceFPSMarker(description);
}

void TesterGUIService::SetFPSPosition(Engine::Rect normalizedRect)
{
    if (auto* counter = FpsCounterService::Running())
        counter->Displayer().SetRect(normalizedRect, true);
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeTesterGUIService(Engine::Types& types)
{
    types.Add<TesterGUI::TesterGUIService>("Halvern.TesterGUI.TesterGUIService")
        .Base<TesterGUI::ITesterGUIService>()
        .With(RequiredServices<Vantor::IStagehandHostService>());
}

} // namespace Halvern
