/*
 * Composes the label's text once, on waking, so the title must be set by then: Town at version
 * 1.2.3 gives "Town (v1.2.3)".
 */
#include "Game/Front/Multiplayer/Hud/UIBuildInfoText.h"

#include "Engine/Application/Application.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Types/Types.h"

void UIBuildInfoText::OnWake()
{
    Ref(Object().GetComponent<Engine::Label>())->text = Format("{0} (v{1})", title, Engine::Application::Version());
}

void DescribeUIBuildInfoText(Engine::Types& types)
{
    types.Add<UIBuildInfoText>("UIBuildInfoText").Base<Component>().Field("title", &UIBuildInfoText::title);
}
