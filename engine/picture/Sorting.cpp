#include "engine/picture/Sorting.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/core/Reader.h"

namespace Engine {

namespace {

std::vector<std::string> layers{"Default"};
int defaultAt = 0;
std::unordered_map<const SceneObject*, SortingGroup*> groups;

int indexOf(std::string_view name) {
    const auto found = std::ranges::find(layers, name);
    return found == layers.end() ? -1 : static_cast<int>(found - layers.begin());
}

}

std::string SortingLayer::name() const {
    const int index = place + defaultAt;
    return index >= 0 && index < static_cast<int>(layers.size()) ? layers[index] : std::string();
}

bool SortingLayer::exists(std::string_view name) {
    return indexOf(name) >= 0;
}

SortingLayer SortingLayer::find(std::string_view name) {
    return {exists(name) ? indexOf(name) - defaultAt : 0};
}

void SortingLayer::setNames(std::vector<std::string> names) {
    layers = std::move(names);
    if (indexOf("Default") < 0) layers.insert(layers.begin(), "Default");
    defaultAt = indexOf("Default");
}

bool ValueText<SortingLayer>::read(SortingLayer& to, const Json& from, Reader& reader) {
    if (!from.is_string()) return false;
    const auto& name = from.get_ref<const std::string&>();
    if (!SortingLayer::exists(name)) reader.warn("there is no sorting layer \"" + name + "\"");
    to = SortingLayer::find(name);
    return true;
}

void SortingGroup::onEnabled() {
    groups[&object()] = this;
}
void SortingGroup::onDisabled() {
    groups.erase(&object());
}

SortingGroup* SortingGroup::around(const SceneObject* object) {
    if (groups.empty()) return nullptr;
    for (; object; object = object->parent())
        if (const auto found = groups.find(object); found != groups.end()) return found->second;
    return nullptr;
}

}
