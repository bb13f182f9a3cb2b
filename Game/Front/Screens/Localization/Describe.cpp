/*
 * Lists the localization components for registration, at present a single one.
 */
#include "Engine/Types/Describe.h"

void DescribeScreenTexts(Engine::Types& types)
{
    DESCRIBE(IgnoreLabelParameters);
}
