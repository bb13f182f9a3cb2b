/*
 * Lists the framework's modules with their versions, and on request marks each row with what a
 * server reports about it. FillContent builds the rows and remembers them by module id. Check then
 * runs as a coroutine: it sends the same modules, waits for the answer and passes each entry to
 * ShowStatus, which finds the row and has MarkRow change it. Since the page can go while Check
 * waits, the rows and the update button are held by references that are tested before use.
 */
#include "Core/Application/CoreModuleInfo.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Base/Random.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Pages/VersionChecker.h"
#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <map>
#include <optional>

namespace Halvern::TesterGUI {
namespace {

// None for what is no date, such as an empty text.
std::optional<double> DaysOf(const std::string& date)
{
    int year = 0;
    unsigned month = 0;
    unsigned day = 0;
    int hour = 0;
    int minute = 0;
    // Three fields are enough, so "2024-03-05" counts as midnight, and the time is used if it
    // follows after a "T". An empty text gives a negative result and so none.
    if (std::sscanf(date.c_str(), "%d-%u-%uT%d:%d", &year, &month, &day, &hour, &minute) < 3)
        return std::nullopt;
    const std::chrono::sys_days days = std::chrono::year(year) / static_cast<int>(month) / static_cast<int>(day);
    // Days since 1970 with the time as a fraction: "1970-01-02T12:00" gives 1.5.
    return days.time_since_epoch().count() + hour / 24.0 + minute / 1440.0;
}

// Finds descendants at any depth, a parent before its children, and not the element itself.
// MarkRow relies on this order when it picks labels and buttons by position.
template<class T>
void Collect(const Element& element, std::vector<T*>& found)
{
    for (const auto& child : element.Children()) {
        if (auto* fitting = dynamic_cast<T*>(child.get()))
            found.push_back(fitting);
        Collect(*child, found);
    }
}

} // namespace

// The framework's modules and their versions, and what a server says of them.
class ModuleInfoFoldout final : public ITesterGUIFoldout, public Engine::TaskOwner {
public:
    // Has to happen in this destructor, while the members that Check uses still exist; they would
    // be gone by the time a base's destructor ran.
    ~ModuleInfoFoldout() override { EndTasks(); }

    std::string Name() const override { return "Core Module Versions"; }

    void FillContent(IElementFactory& factory) override
    {
        modules = ModuleInfo::CoreModuleInfo::ModulesSorted();
        // The page may be filled again, and rows from the last time must not be found by id.
        moduleElementDict.clear();
        std::string text = "Core Module Versions:\n";
        Button& copy = factory.AddButton("Copy versions to clipboard", {});
        updateButton = factory.AddButton("Check online for updates", [this] { Check(); });
        for (const ModuleInfo::CoreModuleData& module : modules) {
            const std::string stream = module.IsPublicStream() ? "" : " / " + module.subscriptionStream;
            text += Format("{0} : {1}", module.displayName, module.Version()) + stream + "\n";
            moduleElementDict[module.id] =
                factory.AddCopiableValue(module.displayName, Format("{0} {1}", module.id, module.Version()) + stream);
        }
        // Attached only after the loop, because the text is captured by value and has to be
        // complete by then.
        copy.Listen(copy.Clicked(), [text] {
            Engine::Input::SetClipboard(text);
            Engine::PlainLog::Info("Module versions Copied to clipboard:\n");
        });
    }

private:
    void SetCaption(const char* text)
    {
        if (updateButton)
            updateButton->text = text;
    }

    Engine::Task<> Check()
    {
        SetCaption("Awaiting response....");
        try {
            // A local of the coroutine, so it stays alive while the request is awaited.
            const VersionChecker checker(Core::Config().GetConfigNode<TesterGUIConfigNode>()->versionReportServer);
            const auto entries = co_await checker.CheckModules(modules);
            if (!entries) {
                SetCaption("No response");
                Log::Error("No response from installer backend.");
                co_return;
            }
            for (const CoreModuleDataWithStatus& entry : *entries) {
                // The short random pause makes the rows change one after another. Modules without
                // a row cause no wait.
                if (ShowStatus(entry))
                    co_await Engine::Delay(Engine::Random::Range(5, 20) / 1000.0);
            }
            // Reached only after a full answer. In the failing cases the button stays, with a
            // caption that tells what happened, and can be pressed again.
            if (updateButton)
                updateButton->isVisible = false;
        } catch (const std::exception&) {
            SetCaption("Exception while getting response.");
        }
    }

    // False for a module that the page does not show.
    bool ShowStatus(const CoreModuleDataWithStatus& entry)
    {
        const auto found = moduleElementDict.find(entry.moduleId);
        if (found == moduleElementDict.end() || !found->second)
            return false;
        // A row that fails is logged and still counts as shown, so the remaining entries are
        // handled.
        try {
            MarkRow(*found->second, entry);
        } catch (const std::exception& exception) {
            Log::ErrorFormat(
                "[TesterGUI:ModuleInfoFoldout] Exception when processing module status {0}", exception.what());
        }
        return true;
    }

    static void MarkRow(Element& row, const CoreModuleDataWithStatus& entry)
    {
        std::vector<Label*> labels;
        std::vector<Button*> buttons;
        // Collected before anything is added, so the positions below refer to the labels the row
        // was built with.
        Collect(row, labels);
        Collect(row, buttons);
        const auto released = DaysOf(entry.currentVersionReleaseDate);
        const auto newest = DaysOf(entry.latestNewerPublicVersionReleaseDate);
        // Whole weeks between the two releases: 2024-01-01 to 2024-02-12 is 42 days and gives 6.
        // If either date is missing it is 0, which leads to the shorter text at the end.
        const int weeks = released && newest ? static_cast<int>(std::floor((*newest - *released) / 7)) : 0;
        if (labels.size() > 1)
            labels[1]->isVisible = false;
        const auto add = [&row](const std::string& text) -> Label& {
            auto& label = row.Make<Label>(text);
            row.Add(label);
            return label;
        };
        if (entry.status != 0) {
            // Status 3 is shown as an error, 1 and 2 as warnings, and other values except 0 in the
            // normal colour.
            add(entry.statusDetails).color = entry.status == 3 ? UIStyles::errorColor
                : entry.status == 1 || entry.status == 2       ? UIStyles::warningColor
                                                               : UIStyles::normalColor;
            row.opacity = 1;
        } else {
            if (!buttons.empty())
                buttons.front()->isVisible = false;
            if (!labels.empty())
                labels.front()->text += " [" + entry.currentVersion + "] (No known major issues)";
            // Rows without a reported issue are dimmed, so that the others stand out.
            row.opacity = 0.4f;
        }
        if (entry.newerPublicVersionsCount < 1)
            return;
        // The age is mentioned from 5 weeks on: 3 versions and 6 weeks give "Module is 3 versions
        // behind (6 weeks older than newest)", while 4 weeks give only the number of versions.
        add(weeks >= 5 ? Format("Module is {0} versions behind ({1} weeks older than newest) ",
                             entry.newerPublicVersionsCount, weeks)
                       : Format("Module is {0} versions behind", entry.newerPublicVersionsCount));
    }

    std::vector<ModuleInfo::CoreModuleData> modules;
    std::map<std::string, Engine::Ref<Element>> moduleElementDict; // By id.
    Engine::Ref<Button> updateButton;
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeModuleInfoFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::ModuleInfoFoldout>("Halvern.TesterGUI.ModuleInfoFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
