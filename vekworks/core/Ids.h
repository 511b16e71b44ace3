#pragma once
#include <algorithm>
#include <unordered_map>
#include <vector>

namespace Vek {

/// The lowest unused id, starting from `id`.
int newID(std::vector<int> taken, int id = 0);

/// The first element whose member has this value (usually its id), or null.
template <class List, class Value, class Member>
auto firstWith(List& list, const Value& value, Member member) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

/// Finds the elements of one list by id, in constant time. The list can change freely: if an element isn't where it
/// was, the index is rebuilt.
template <class T>
class IdIndex {
public:
    /// The first element with this id, or null.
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
