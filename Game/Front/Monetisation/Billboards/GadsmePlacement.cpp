/*
 * At the start it puts the scene's picture on the surface, or finds there is none, and raises the
 * one event that fits; GadsmeSceneObject chooses by it between advertisement and fallback. A click
 * is only logged.
 */
#include "Game/Front/Monetisation/Billboards/GadsmePlacement.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/Billboards/Poster.h"

void GadsmePlacement::OnStart()
{
    if (!advertisement)
        return contentFailed.Raise();
    ShowPoster(*Object().GetComponent<MeshRenderer>(), *advertisement);
    contentLoaded.Raise();
}

void GadsmePlacement::Click() const
{
    if (isClickable && advertisement)
        Log::InfoFormat("[Billboards] A phone would open the page of {0} now.", advertisement->Path());
}

void DescribeGadsmePlacement(Engine::Types& types)
{
    types.Add<GadsmePlacement>("GadsmePlacement")
        .Base<Component>()
        .Field("advertisement", &GadsmePlacement::advertisement)
        .Field("isClickable", &GadsmePlacement::isClickable);
}
