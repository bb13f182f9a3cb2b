/*
 * Fills a page with labels and copiable values about the program and the system it runs on. The
 * values come from the application options, the locale provider, ICU and uname, and are read once,
 * when the page is filled.
 */
#include "Core/Application/Application.h"
#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"

#include <sys/utsname.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace Halvern::TesterGUI {

// What program this is, and what it runs on.
class BasicAppInfoFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Basic App Info"; }

    void FillContent(IElementFactory& factory) override
    {
        const Engine::ApplicationOptions& application = Engine::Application::Options();
        factory.AddLabel("Region : " + SystemLocaleProvider::RegionInfo().TwoLetterISORegionName);
        factory.AddLabel("System language : " + SystemLanguage());
        factory.AddLabel("Platform: " + Engine::Application::Platform());
        factory.AddLabel("Company name: " + application.company);
        factory.AddCopiableValue("Product Name", application.title);
        factory.AddCopiableValue("Vantor Version", application.version); // They come together.
        factory.AddCopiableValue("Operating system", OperatingSystem());
        // The same value as the framework version above, shown under the program's own heading.
        factory.AddCopiableValue("Version:", application.version);
        factory.AddCopiableValue("Persistent Data Path", Vantor::Application::PersistentDataPath().string());
        factory.AddCopiableValue("Console log path", std::nullopt); // It goes to the standard error output.
    }

private:
    static std::string SystemLanguage()
    {
        icu::UnicodeString name;
        const std::string& language = SystemLocaleProvider::CultureInfo().TwoLetterISOLanguageName;
        // ICU turns the two letter code into the language's English name, so "de" becomes "German"
        // whatever language the system itself uses.
        icu::Locale(language.c_str()).getDisplayLanguage(icu::Locale::getEnglish(), name);
        std::string text;
        // ICU appends to the given string and returns a reference to it; the function's return
        // type makes a copy before the local goes.
        return name.toUTF8String(text);
    }
    static std::string OperatingSystem()
    {
        // Starts zeroed, so that if uname fails the three parts are empty texts and not leftover
        // memory.
        utsname name{};
        uname(&name);
        return Format("{0} {1} {2}", name.sysname, name.release, name.machine);
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeBasicAppInfoFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::BasicAppInfoFoldout>("Halvern.TesterGUI.BasicAppInfoFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
