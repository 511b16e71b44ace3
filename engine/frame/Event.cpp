#include "engine/frame/Event.h"

#include <exception>

#include "engine/core/Log.h"

namespace Engine {

Listeners::~Listeners() = default;

void Listeners::remove(int number) {
    for (Entry& entry : list)
        if (entry.number == number) entry.number = 0;
    if (!raising) tidy();
}

void Listeners::remove(const Operation& operation) {
    for (auto entry = list.rbegin(); entry != list.rend(); ++entry) {
        if (entry->number && entry->operation == operation) {
            remove(entry->number);
            return;
        }
    }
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

int Listeners::insert(Object* owner, const Operation& operation, std::unique_ptr<Call> call) {
    if (!raising) tidy();
    list.push_back({std::move(call), owner, operation, ++last});
    return last;
}

void Listeners::each(void (*visit)(Call& call, void* arguments), void* arguments) {
    ++raising;
    for (size_t i = 0, count = list.size(); i < count; ++i) {
        if (list[i].isGone()) continue;
        try {
            visit(*list[i].call, arguments);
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
