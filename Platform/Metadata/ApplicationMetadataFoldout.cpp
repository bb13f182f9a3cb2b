/*
 * Shows the identifiers of the application in the tester's GUI, as values to copy. They come from
 * three places: the engine, the metadata service and the configuration. Where the service has
 * nothing to give, a label stands in for the value.
 */
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"
#include "Platform/Metadata/ApplicationMetadataConfigNode.h"

namespace Halvern {
namespace Metadata {
namespace {

class ApplicationMetadataFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Application Metadata"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        factory.AddCopiableValue("App identifier", Engine::Application::Identifier());
        const auto* service = Core::GetService<IApplicationMetadataService>();
        // A missing service and an empty identifier end in the same label, so the label alone does
        // not tell which it was.
        if (service && !service->StoreApplicationIdentifier().empty())
            factory.AddCopiableValue("StoreApplicationIdentifier", service->StoreApplicationIdentifier());
        else
            factory.AddLabel("StoreApplicationIdentifier: No metadata service or value not set");
        // Read from the configuration, so this line does not depend on the service.
        factory.AddCopiableValue(
            "AppStore Id (meta)", Core::Config().GetConfigNode<ApplicationMetadataConfigNode>()->appStoreId);
    }
};

} // namespace
} // namespace Metadata

void DescribeApplicationMetadataFoldout(Engine::Types& types)
{
    types.Add<Metadata::ApplicationMetadataFoldout>("Halvern.Metadata.ApplicationMetadataFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
