#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/BusinessRules/BusinessLogicAttributionAdditionalDataSource.h"
#include "RemoteConfig/BusinessRules/BusinessLogicService.h"
#include "RemoteConfig/BusinessRules/CustomAdImpressionInfo.h"

namespace Halvern {
namespace BusinessLogic {
namespace {

class BusinessLogicFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Business Logic"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        auto* service = Core::GetService<BusinessLogicService>();
        if (!service || !service->ImpressionTracking())
            return;
        AdImpressionTracking& impressions = *service->ImpressionTracking();
        BasicAnalyticsTracking& analytics = *service->AnalyticsTracking();
        impressions.History().AddTo(factory);
        analytics.History().AddTo(factory);
        factory.AddButton("Track Ad Impression", [&impressions] {
            constexpr float revenue = 0.1f;
            constexpr const char* name = "TesterGUI";
            impressions.TrackAdImpression(
                CustomAdImpressionInfo(Attribution::AdRevenueMediation::Custom, name, revenue, name, name, name));
        });
        factory.AddButton("Track Dummy Ad Fill", [&analytics] { analytics.TrackAdFill("dummy_ad"); });
        factory.AddButton(
            "Track Dummy Ad Display", [&analytics] { analytics.TrackAdDisplay("dummy_ad", "dummy_placement"); });
        factory.AddButton(
            "Track Dummy Ad Fail", [&analytics] { analytics.TrackAdFail("dummy_ad", "dummy_placement"); });
        auto& additional = factory.AddSubFactory("Additional Data");
        for (const auto& [key, value] : BusinessLogicAttributionAdditionalDataSource::GetAdditionalData())
            additional.AddCopiableValue(key, value);
    }
};

} // namespace
} // namespace BusinessLogic

void DescribeBusinessLogicPage(Engine::Types& types)
{
    types.Add<BusinessLogic::BusinessLogicFoldout>("Halvern.BusinessLogic.TesterGUIFoldouts.BusinessLogicFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
