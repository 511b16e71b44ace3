#pragma once
#include <cstddef>

namespace Vek {

/// How much memory a text may still ask for. Short ones can name long lists, or one long text many times over; the
/// smallest honest records take a fifth of this.
class Allowance {
public:
    explicit Allowance(size_t input) : left(32 * input + 65536) {}

    bool Spend(size_t bytes) {
        if (bytes > left) return false;
        left -= bytes;
        return true;
    }
    static constexpr const char* refusal = "it holds more than its length can account for";

private:
    size_t left;
};

}
