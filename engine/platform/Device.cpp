#include "engine/platform/Device.h"

#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_platform.h>
#include <SDL2/SDL_stdinc.h>
#include <unistd.h>

#include <cinttypes>
#include <cstdio>
#include <memory>

#include "engine/core/Hash.h"
#include "engine/files/Files.h"

namespace Engine {

Event<> Device::onLowMemory;

std::string Device::id() {
    std::string machine = Files::readPath("/etc/machine-id").value_or("");
    if (machine.empty()) {
        char name[256] = "";
        ::gethostname(name, sizeof name - 1);
        machine = name;
    }
    // The system's own id is confidential, so return only a hash of it.
    char text[17];
    std::snprintf(text, sizeof text, "%016" PRIx64, hash64("game " + machine));
    return text;
}

std::string Device::language() {
    const std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
    if (!preferred || !preferred->language) return {};
    return preferred->language + (preferred->country ? std::string("-") + preferred->country : "");
}

bool Device::isPhone() {
    return std::string_view(SDL_GetPlatform()) == "Android";
}

}
