/*
 * Queues texts and writes them one by one through the given function, while readers already get
 * the newest text of a name. `lock` is held only briefly for the list, so adding and reading don't
 * wait for the disk; `writing` lets one thread at a time empty the queue.
 */
#include "engine/files/Unwritten.h"

#include <algorithm>

namespace Engine {

std::shared_ptr<Unwritten::File> Unwritten::add(std::string_view name, std::string_view text) {
    const std::lock_guard guard(lock);
    // With a, b queued, another b only replaces the text, but another a goes to the end to keep
    // the order. The first entry is never changed, because writeAll() reads it without the lock.
    const bool takesPlace = files.size() > 1 && files.back()->name == name;  // the first may be on its way
    if (!takesPlace) files.push_back(std::make_shared<File>(File{std::string(name), {}}));
    files.back()->text = text;
    return files.back();
}

const Unwritten::File* Unwritten::find(std::string_view name) const {
    const auto found =
        std::find_if(files.rbegin(), files.rend(), [&](const auto& file) { return file->name == name; });
    return found == files.rend() ? nullptr : found->get();
}

bool Unwritten::contains(std::string_view name) {
    const std::lock_guard guard(lock);
    return find(name);
}

std::optional<std::string> Unwritten::latest(std::string_view name) {
    const std::lock_guard guard(lock);
    const File* file = find(name);
    return file ? std::optional(file->text) : std::nullopt;
}

std::shared_ptr<Unwritten::File> Unwritten::first() {
    const std::lock_guard guard(lock);
    return files.empty() ? nullptr : files.front();
}

void Unwritten::writeAll() {
    const std::lock_guard order(writing);
    while (const auto next = first()) {
        // The entry stays listed until it is written, so latest() finds it meanwhile.
        next->wasSuccessful = write(next->name, next->text);
        const std::lock_guard guard(lock);
        files.pop_front();
    }
}

}
