/*
 * Registers no types; the description of the kit's widgets is empty.
 */
#include "Engine/Types/Describe.h"

void DescribeKitWidgets(Engine::Types&) { }
