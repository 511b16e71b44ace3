#include "vekworks/core/LiveSet.h"

#include <algorithm>

namespace Vek {

bool LiveMembers::add(void* member, Engine::Object* object) {
    if (Contains(member)) return false;
    if (!walks && members.size() == members.capacity()) CloseGaps();
    places[member] = members.size();
    members.emplace_back(member, object);
    return true;
}

bool LiveMembers::remove(const void* member) {
    const auto place = places.find(member);
    if (place == places.end()) return false;
    const bool wasAlive = members[place->second];
    members[place->second] = nullptr;
    places.erase(place);
    return wasAlive;
}

bool LiveMembers::Contains(const void* member) const {
    const auto place = places.find(member);
    return place != places.end() && members[place->second];
}

size_t LiveMembers::size() const {
    return std::ranges::count_if(members, [](const auto& member) { return member.get() != nullptr; });
}

/// Also forgets those that were destroyed without being removed, such as containers.
void LiveMembers::CloseGaps() const {
    std::erase_if(members, [](const auto& member) { return !member; });
    places.clear();
    for (size_t i = 0; i < members.size(); ++i) places[members[i]] = i;
    members.reserve(2 * members.size() + 1);  // so that it is seldom necessary
}

LiveMembers::Walk::Walk(const LiveMembers& set) : set(set), count(set.members.size()) {
    ++set.walks;
    SkipGone();
}

/// Members may have been removed and added again on the way, even in every frame.
LiveMembers::Walk::~Walk() {
    if (--set.walks == 0 && set.members.size() > 2 * set.places.size()) set.CloseGaps();
}

void LiveMembers::Walk::operator++() {
    ++index;
    SkipGone();
}

void LiveMembers::Walk::SkipGone() {
    while (index < count && !set.members[index]) ++index;
}

}
