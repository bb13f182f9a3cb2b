/*
 * Returns the type of a Harp that only this file knows.
 */
#include "Engine/Types/TypeOf.h"

namespace {
struct Harp { };
} // namespace

const Engine::Type& OtherHarp()
{
    return Engine::TypeOf<Harp>();
}
