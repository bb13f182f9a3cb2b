#include "Engine/Video/Film.h"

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

} // namespace

std::shared_ptr<Film> Film::Open(const std::string& file)
{
    static const Opener open = LoadDecoder();
    return std::shared_ptr<Film>(open ? open(file, Texture::LargestSide) : nullptr);
}

} // namespace Engine
