/*
 * Loads the film module on first use and keeps it for the rest of the run. get() counts the loaded
 * libraries beforehand, and rest() uses that count to drop memory pages only of those that came
 * later.
 */
#include "engine/video/FilmLibrary.h"

#include <dlfcn.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <filesystem>
#include <span>
#include <stdexcept>

namespace Engine {

namespace {

size_t librariesBefore = 0;  // later entries of the list were loaded with the films

size_t countLibraries() {
    size_t count = 0;
    dl_iterate_phdr([](dl_phdr_info*, size_t, void* count) { return ++*static_cast<size_t*>(count), 0; }, &count);
    return count;
}

}

const FilmLibrary& FilmLibrary::get() {
    static const FilmLibrary& library = []() -> const FilmLibrary& {
        // Must run before dlopen, or the film libraries would be counted as earlier ones.
        librariesBefore = countLibraries();
        const auto file = std::filesystem::read_symlink("/proc/self/exe").replace_filename("films.so");
        void* module = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
        void* entry = module ? dlsym(module, "filmLibrary") : nullptr;
        // A throw leaves the static uninitialised, so the next call tries again.
        if (!entry) throw std::runtime_error(std::string("films cannot be read: ") + dlerror());
        return *reinterpret_cast<const FilmLibrary* (*)()>(entry)();
    }();
    return library;
}

void FilmLibrary::rest() {
    size_t number = 0;
    const auto forget = [](dl_phdr_info* library, size_t, void* number) {
        if ((*static_cast<size_t*>(number))++ < librariesBefore) return 0;
        const auto page = uintptr_t(getpagesize());
        for (const ElfW(Phdr) & part : std::span(library->dlpi_phdr, library->dlpi_phnum)) {
            // Writable segments are skipped because dropping their pages would lose changed data;
            // the others can be read from their files again.
            if (part.p_type != PT_LOAD || part.p_flags & PF_W) continue;
            // madvise needs a start on a page boundary. With pages of 4096 bytes, 0x5234 is moved
            // back to 0x5000 and the length grows by 0x234.
            const uintptr_t from = library->dlpi_addr + part.p_vaddr, within = from % page;
            madvise(reinterpret_cast<void*>(from - within), part.p_filesz + within, MADV_DONTNEED);
        }
        return 0;
    };
    dl_iterate_phdr(forget, &number);
}

}
