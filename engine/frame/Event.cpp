/*
 * Keeps listeners in the order of their addition and lets the list change while they are being
 * called. Removal only sets an entry's number to 0; tidy() erases such entries when `raising` is
 * 0, so indexes stay valid in nested raises and a running listener isn't destroyed under itself.
 */
#include "engine/frame/Event.h"

#include <algorithm>
#include <exception>

#include "engine/core/Log.h"

namespace Engine {

Listeners::~Listeners() = default;

void Listeners::remove(int number) {
    for (Entry& entry : list)
        if (entry.number == number) entry.number = 0;
    if (!raising) tidy();
}

void Listeners::removeLast(const std::function<bool(Call&)>& isMeant) {
    // Searches from the back, so of an operation added twice the later one goes.
    const auto found = std::find_if(list.rbegin(), list.rend(),
                                    [&](const Entry& entry) { return entry.number && isMeant(*entry.call); });
    if (found != list.rend()) remove(found->number);
}

void Listeners::clear() {
    for (Entry& entry : list) entry.number = 0;
    if (!raising) tidy();
}

void Listeners::removeUnowned() {
    for (Entry& entry : list)
        if (!entry.owner) entry.number = 0;
    if (!raising) tidy();
}

bool Listeners::isEmpty() const {
    for (const Entry& entry : list)
        if (!entry.isGone()) return false;
    return true;
}

int Listeners::insert(Object* owner, std::unique_ptr<Call> call) {
    if (!raising) tidy();
    list.push_back({std::move(call), owner, ++last});
    return last;
}

void Listeners::each(const std::function<void(Call&)>& tell) {
    ++raising;
    // The count is fixed beforehand: with three listeners, a fourth added by the first is called
    // only in the next raise. An index survives the list's growth, an iterator wouldn't.
    for (size_t i = 0, count = list.size(); i < count; ++i) {
        if (list[i].isGone()) continue;
        try {
            tell(*list[i].call);
        } catch (const std::exception& error) {
            Log::error(error.what());
        }
    }
    --raising;
    if (!raising) tidy();
}

void Listeners::tidy() {
    std::erase_if(list, [](const Entry& entry) { return entry.isGone(); });
}

}
