/*
 * Shows the size of the traffic's pool, the chosen density and the number of cars driving, and
 * hands the slider's value to the traffic. Watch first sets the slider from the traffic and then
 * refreshes the count of active cars once a second. SetDensity goes the other way, from slider to
 * traffic, and updates its label.
 */
#include "Game/Town/Vehicles/Traffic/DensityController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "UI/Controls/Label.h"
#include "UI/Controls/Slider.h"

namespace {

void Show(const Ref<Halvern::UI::Label>& label, const char* key, int number)
{
    if (label)
        label->SetText(key, std::to_string(number));
}

} // namespace

Routine DensityController::Watch()
{
    const Ref<TrafficController> traffic = TrafficController::Instance;
    const int poolSize = traffic ? traffic->poolSize : 0;
    Show(poolSizeText, "traffic.pool", poolSize);
    if (densitySlider) {
        // The range comes before the value, so that the value is set against the pool of this
        // world and not an earlier one.
        densitySlider->maximum = static_cast<float>(poolSize);
        densitySlider->SetValue(static_cast<float>(traffic ? traffic->density : 0));
    }
    // Fills the density label at the start; what it passes on is the value the slider has just
    // been given.
    SetDensity();
    for (;;) {
        Show(activeText, "traffic.active", traffic ? traffic->ActiveCarCount() : 0);
        co_await RealSeconds(1); // The game may stand still behind its window.
    }
}

void DensityController::SetDensity()
{
    if (!densitySlider)
        return;
    const int density = Amounts::Whole(densitySlider->Value());
    // Without traffic the choice goes nowhere, but the label still follows the slider.
    if (TrafficController::Instance)
        TrafficController::Instance->ChooseDensity(density);
    Show(densityText, "traffic.density", density);
}

void DescribeDensityController(Engine::Types& types)
{
    types.Add<DensityController>("DensityController")
        .Base<Component>()
        .Field("poolSizeText", &DensityController::poolSizeText)
        .Field("densityText", &DensityController::densityText)
        .Field("activeText", &DensityController::activeText)
        .Field("densitySlider", &DensityController::densitySlider)
        .Operation("SetDensity", &DensityController::SetDensity);
}
