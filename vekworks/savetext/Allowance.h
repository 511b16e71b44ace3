#pragma once
#include <cstddef>

namespace Vek {

/// Limits the memory used for reading a text. Damaged or malicious data can be short but claim to contain long
/// lists, or repeat a long text many times. Valid records need at most a fifth of this.
class Allowance {
public:
    explicit Allowance(size_t input) : left(32 * input + 65536) {}

    bool Spend(size_t bytes) {
        if (bytes > left) return false;
        left -= bytes;
        return true;
    }
    static constexpr const char* refusal = "it claims to contain more than its length allows";

private:
    size_t left;
};

}
