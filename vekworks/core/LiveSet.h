#pragma once
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"

namespace Vek {

/// A set of registered objects, in the order they were added. Iterating visits those that were present at the start
/// and still are. It is safe to add or remove objects while iterating.
template <class T>
class LiveSet {
public:
    /// False if it was already in the set.
    bool add(T* member) {
        if (Contains(member)) return false;
        if (!walks && members.size() > 2 * places.size()) Tidy();
        places[member] = members.size();
        members.emplace_back(member);
        return true;
    }
    /// False if it wasn't in the set.
    bool remove(T* member) {
        if (!Contains(member)) return false;
        members[places.at(member)] = nullptr;
        places.erase(member);
        return true;
    }
    bool Contains(T* member) const {
        const auto place = places.find(member);
        return place != places.end() && members[place->second];
    }
    size_t size() const {
        size_t count = 0;
        for (const auto& member : members) count += member.get() != nullptr;
        return count;
    }

    struct End {};
    class Walk {
    public:
        explicit Walk(const LiveSet& set) : set(set), count(set.members.size()) {
            ++set.walks;
            SkipGone();
        }
        ~Walk() { --set.walks; }
        Walk(const Walk&) = delete;
        T* operator*() const { return set.members[index]; }
        void operator++() {
            ++index;
            SkipGone();
        }
        bool operator!=(End) const { return index < count; }

    private:
        void SkipGone() {
            while (index < count && !set.members[index]) ++index;
        }
        const LiveSet& set;
        size_t index = 0;
        size_t count;
    };
    Walk begin() const { return Walk(*this); }
    End end() const { return {}; }

private:
    void Tidy() {
        std::erase_if(members, [](const Engine::Ref<T>& member) { return !member; });
        places.clear();
        for (size_t i = 0; i < members.size(); ++i) places[members[i]] = i;
    }

    std::vector<Engine::Ref<T>> members;  // removed ones are null until no iteration is running
    std::unordered_map<const T*, size_t> places;
    mutable int walks = 0;
};

}
