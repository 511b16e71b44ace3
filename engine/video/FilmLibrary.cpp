#include "engine/video/FilmLibrary.h"

#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>

namespace Engine {

const FilmLibrary& FilmLibrary::get() {
    static const FilmLibrary& library = []() -> const FilmLibrary& {
        const auto file = std::filesystem::read_symlink("/proc/self/exe").replace_filename("films.so");
        void* module = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
        void* entry = module ? dlsym(module, "filmLibrary") : nullptr;
        if (!entry) throw std::runtime_error(std::string("films cannot be read: ") + dlerror());
        return *reinterpret_cast<const FilmLibrary* (*)()>(entry)();
    }();
    return library;
}

}
