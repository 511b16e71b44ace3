#include "engine/core/Graveyard.h"

#include <vector>

namespace Engine::Graveyard {

namespace {
std::vector<std::unique_ptr<Object>> dead;
}

void add(std::unique_ptr<Object> object) {
    dead.push_back(std::move(object));
}

void clear() {
    while (!dead.empty()) {  // one may hold the last of others
        std::vector<std::unique_ptr<Object>> present;
        present.swap(dead);
    }
}

}
