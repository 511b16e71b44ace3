#pragma once
#include <vector>

namespace Engine {

/// Where the rows of a list lie along its direction. In a list that loops, all come again in each round. So a place there is
/// a slot: the number of a row, plus that of all rows for each round before it.
class ListRows {
public:
    void measure(std::vector<float> sizes, float margin, float spacing);

    bool loops = false;
    bool isLooping() const { return loops && round_ > 0; }
    int count() const { return int(sizes.size()); }
    float round() const { return round_; }  // the length of all rows, including the spacing after each

    int rowOf(int slot) const;
    float sizeOf(int slot) const { return sizes[rowOf(slot)]; }
    float startOf(int slot) const;
    float pointOf(int slot, float part) const { return startOf(slot) + part * sizeOf(slot); }  // 0.5 is its middle

    int slotAt(float position) const;               // the nearest one
    int nearest(float position, float part) const;  // the one whose pointOf() is nearest
    struct Slots {
        int first, last;
        bool isEmpty() const { return first > last; }
    };
    Slots between(float from, float to) const;  // at least a part of them
    Slots existing(Slots slots) const;          // without those beyond the ends, if there are any
    float inRound(float position) const;        // the same place in the first round

private:
    std::vector<float> sizes, starts;
    float round_ = 0;
};

}
