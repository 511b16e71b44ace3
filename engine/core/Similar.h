#pragma once
#include <string>
#include <string_view>

namespace Engine {

/// Finds out what an author may have meant by a name that doesn't exist.
class Similar {
public:
    explicit Similar(std::string_view name);

    void add(std::string_view existing);
    /// The most similar of them; "" if none is.
    const std::string& name() const { return best; }
    /// "; perhaps "lamp" is meant", or "" if nothing is similar.
    std::string suggestion() const;

private:
    std::string sought, best;
    size_t distance;  // of the next better one, at most
};

}
