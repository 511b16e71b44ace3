#pragma once
#include <algorithm>
#include <unordered_map>
#include <vector>

namespace Vek {

/// The number for a new member of a list: the first from `id` on that none of the others has.
inline int newID(std::vector<int> taken, int id = 0) {
    std::ranges::sort(taken);
    for (const int other : taken) id += other == id;
    return id;
}

/// The first with that value, by its id for one, or none.
template <class List, class Value, class Member>
auto firstWith(List& list, const Value& value, Member member) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

/// Finds what has an id in constant time. The list may change at will: for what is not where it was, or nowhere, it
/// is gone through again.
template <class T>
class IdIndex {
public:
    /// The first with the id, or none.
    T* Find(std::vector<T>& list, int id) {
        if (T* found = LookUp(list, id)) return found;
        if (std::ranges::find(list, id, &T::id) == list.end()) return nullptr;
        places.clear();
        for (size_t i = 0; i < list.size(); ++i) places.try_emplace(list[i].id, i);
        return LookUp(list, id);
    }

private:
    T* LookUp(std::vector<T>& list, int id) const {
        const auto place = places.find(id);
        if (place == places.end() || place->second >= list.size()) return nullptr;
        T& found = list[place->second];
        return found.id == id ? &found : nullptr;
    }
    std::unordered_map<int, size_t> places;
};

}
