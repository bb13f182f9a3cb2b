/*
 * Draws one character's icon and status marks from a copy of its parameters. SetData stores the
 * copy and redraws at once. A change to isSelected alone shows only after another call of
 * UpdateView, which does nothing before the first SetData.
 */
#include "Game/Front/Screens/Characters/UICharacterElement.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"

void UICharacterElement::SetData(const CharactersController::CharactersParameters& character)
{
    characterParameters = character;
    UpdateView();
}

void UICharacterElement::UpdateView() const
{
    if (!characterParameters)
        return;
    // With no face object, or none that has a Picture, the icon keeps its former texture.
    const Ref<SceneObject>& face = characterParameters->faceImage;
    if (const Picture* picture = face ? face->GetComponent<Picture>() : nullptr)
        icon->texture = picture->texture;
    const bool isUnlocked = characterParameters->IsUnlocked();
    // Exactly one of owned, in use and locked is on, and locked wins over used. The selected mark
    // is independent of them.
    SetAllActive(ownedContent, isUnlocked && !characterParameters->IsUsed());
    SetAllActive(in_useContent, isUnlocked && characterParameters->IsUsed());
    SetAllActive(lockedContent, !isUnlocked);
    SetAllActive(selectedContent, isSelected);
}

void DescribeUICharacterElement(Engine::Types& types)
{
    types.Add<UICharacterElement>("UICharacterElement")
        .Base<Component>()
        .Field("icon", &UICharacterElement::icon)
        .Field("ownedContent", &UICharacterElement::ownedContent)
        .Field("in_useContent", &UICharacterElement::in_useContent)
        .Field("lockedContent", &UICharacterElement::lockedContent)
        .Field("selectedContent", &UICharacterElement::selectedContent);
}
