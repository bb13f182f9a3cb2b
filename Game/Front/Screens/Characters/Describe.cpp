/*
 * Lists the character screens' classes for registration, one entry per class.
 */
#include "Engine/Types/Describe.h"

void DescribeCharacterScreens(Engine::Types& types)
{
    DESCRIBE(CharacterCard);
    DESCRIBE(CharactersWindow);
    DESCRIBE(ChooseCharacterWindow);
    DESCRIBE(UICharacterElement);
}
