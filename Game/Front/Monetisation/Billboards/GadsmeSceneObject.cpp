/*
 * Brings a billboard's content, placement and cross-promotion object together. OnWake hides the
 * content until the binding has decided; the binding's decision and the placement's two events
 * then meet in ShowFallback. That keeps its result in isFallbackShown, by which Click chooses who
 * gets the click.
 */
#include "Game/Front/Monetisation/Billboards/GadsmeSceneObject.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/Billboards/GadsmeBinding.h"
#include "Game/Front/Monetisation/Billboards/GadsmeCrossPromoObject.h"
#include "Game/Front/Monetisation/Billboards/GadsmePlacement.h"

void GadsmeSceneObject::OnWake()
{
    content->SetActive(false);
    Listen(placement->ContentLoaded(), [this] { ShowFallback(false); });
    Listen(placement->ContentFailed(), [this] { ShowFallback(true); });
    Listen(GadsmeBinding::IsInitializedEvent(), [this] { GadsmeBindingInitialized(); });
    // The binding may already be initialized when this wakes, so its state is asked as well as its
    // event listened to.
    if (const auto* binding = GadsmeBinding::Instance(); binding && binding->IsInitialized())
        GadsmeBindingInitialized();
}

void GadsmeSceneObject::GadsmeBindingInitialized()
{
    GadsmeBinding& binding = *GadsmeBinding::Instance();
    content->SetActive(binding.IsGadsmeEnabled());
    if (!binding.IsGadsmeEnabled())
        return;
    if (binding.ForceClicable())
        placement->isClickable = true;
    if (const auto* title = crossPromoObject ? binding.GetCrossPromoInfo() : nullptr)
        crossPromoObject->Initialize(*title);
    if (binding.UseOnlyCP())
        placement->Object().SetActive(false);
    // Comes after Initialize, since ShowFallback asks the object for its title.
    ShowFallback(isFallbackShown || binding.UseOnlyCP());
}

// One that was dealt no title stays empty.
void GadsmeSceneObject::ShowFallback(bool isShown)
{
    isFallbackShown = isShown && crossPromoObject && crossPromoObject->DisplayApp() != DisplayAppEnumType::NONE;
    if (crossPromoObject)
        crossPromoObject->SetEnable(isFallbackShown);
}

void GadsmeSceneObject::Click() const
{
    // isFallbackShown is true only with a crossPromoObject that has a title, so the branch below
    // needs no test for null or NONE.
    if (!isFallbackShown)
        placement->Click();
    else if (placement->isClickable)
        GadsmeBinding::CrossPromoClicked(crossPromoObject->DisplayApp());
}

void DescribeGadsmeSceneObject(Engine::Types& types)
{
    types.Add<GadsmeSceneObject>("GadsmeSceneObject")
        .Base<Component>()
        .Field("content", &GadsmeSceneObject::content)
        .Field("placement", &GadsmeSceneObject::placement)
        .Field("crossPromoObject", &GadsmeSceneObject::crossPromoObject);
}
