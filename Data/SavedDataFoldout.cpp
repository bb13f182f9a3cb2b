#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Data/Configuration/DataConfigNode.h"
#include "Engine/Types/Types.h"

namespace Halvern::Data {
namespace {

// Begins a container anew, and leaves the others and the game's own values alone. Nothing else helps damaged data.
class SavedDataFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Saved Data"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        const auto configuration = Core::Config().GetConfigNode<DataConfigNode>();
        for (const DataContainerConfiguration& container : configuration->GetAllDataContainers()) {
            const std::string key = container.key;
            factory.AddBoolStatus(key + " is readable", Core::Data()->IsDataFormatCorrect(key));
            factory.AddConfirmation("Clear " + key, [key] { Core::Data()->ClearAndReinitialize(key, {}); });
        }
    }
};

} // namespace

void DescribeSavedDataFoldout(Engine::Types& types)
{
    types.Add<SavedDataFoldout>("Halvern.Data.SavedDataFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern::Data
