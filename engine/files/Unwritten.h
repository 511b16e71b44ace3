#pragma once
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// The texts that the game doesn't wait for, in the order in which they are written. Safe on all threads.
class Unwritten {
public:
    using Write = bool (*)(std::string_view name, std::string_view text);
    struct File {
        std::string name, text;
        bool wasSuccessful = false;  // once writeAll() has returned
    };

    explicit Unwritten(Write write) : write(write) {}

    std::shared_ptr<File> add(std::string_view name, std::string_view text);
    bool contains(std::string_view name);
    std::optional<std::string> latest(std::string_view name);
    void writeAll();

private:
    const File* find(std::string_view name) const;  // the latest; only while the list is locked
    std::shared_ptr<File> first();

    const Write write;
    std::deque<std::shared_ptr<File>> files;
    std::mutex lock;     // of the list
    std::mutex writing;  // held while the first of them is written
};

}
