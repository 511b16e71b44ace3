#pragma once
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"

namespace Vek {

/// What live sets of every type have in common.
class LiveMembers {
public:
    size_t size() const;

protected:
    bool add(void* member, Engine::Object* object);
    bool remove(const void* member);
    bool Contains(const void* member) const;

    /// Keeps all places as they are until it ends.
    class Walk {
    public:
        explicit Walk(const LiveMembers& set);
        ~Walk();
        Walk(const Walk&) = delete;
        void operator++();
        bool IsOver() const { return index >= count; }
        void* Member() const { return set.members[index]; }

    private:
        void SkipGone();
        const LiveMembers& set;
        size_t index = 0;
        size_t count;
    };

private:
    void CloseGaps() const;

    mutable std::vector<Engine::Ref<void>> members;  // removed ones are null until no iteration is running
    mutable std::unordered_map<const void*, size_t> places;
    mutable int walks = 0;
};

/// A set of registered objects, in the order they were added. Iterating visits those that were present at the start
/// and still are. It is safe to add or remove objects while iterating.
template <class T>
class LiveSet : public LiveMembers {
public:
    /// False if it was already in the set.
    bool add(T* member) { return LiveMembers::add(member, member); }
    /// False if it wasn't in the set.
    bool remove(T* member) { return LiveMembers::remove(member); }
    bool Contains(T* member) const { return LiveMembers::Contains(member); }

    struct End {};
    class Walk : public LiveMembers::Walk {
    public:
        using LiveMembers::Walk::Walk;
        T* operator*() const { return static_cast<T*>(Member()); }
        bool operator!=(End) const { return !IsOver(); }
    };
    Walk begin() const { return Walk(*this); }
    End end() const { return {}; }
};

}
