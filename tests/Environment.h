#pragma once
#include <cstdlib>
#include <optional>
#include <string>

/// Sets an environment variable and restores its old value at the end.
class Environment {
public:
    explicit Environment(const char* name) : name(name) {
        if (const char* value = std::getenv(name)) before = value;
    }
    Environment(const char* name, const std::string& value) : Environment(name) { set(value); }
    ~Environment() { before ? set(*before) : unset(); }
    Environment(const Environment&) = delete;

    void set(const std::string& value) const { setenv(name, value.c_str(), 1); }
    void unset() const { unsetenv(name); }

private:
    const char* name;
    std::optional<std::string> before;
};
