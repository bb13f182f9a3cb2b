/*
 * Opens video files through a decoder module that is loaded with dlopen at run time, and hands
 * each one out as a shared Film.
 */
#include "Engine/Video/Film.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Render/Texture.h"

#include <dlfcn.h>

namespace Engine {
namespace {

using Opener = Film* (*)(const std::string& file, int largestSide);

Opener LoadDecoder()
{
    void* module = dlopen(FILM_DECODER, RTLD_NOW | RTLD_LOCAL);
    if (!module)
        PlainLog::Error(std::string("Films cannot be decoded: ") + dlerror());
    return module ? reinterpret_cast<Opener>(dlsym(module, "OpenFilm")) : nullptr;
}

// Loaded at the first call, on whichever thread.
Opener Decoder()
{
    // Initialised once, even when several threads arrive together. A failed load is kept as null
    // too, so every later Open gives none.
    static const Opener open = LoadDecoder();
    return open;
}

} // namespace

std::shared_ptr<Film> Film::Open(const std::string& file)
{
    const Opener open = Decoder();
    return std::shared_ptr<Film>(open ? open(file, Texture::LargestSide) : nullptr);
}

Task<> Film::LoadLibraries()
{
    return Background::Compute([] { Decoder(); });
}

} // namespace Engine
