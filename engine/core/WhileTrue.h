#pragma once

namespace Engine {

/// Keeps a flag set for as long as it lives, even if something throws.
class WhileTrue {
public:
    explicit WhileTrue(bool& flag) : flag(flag) { flag = true; }
    ~WhileTrue() { flag = false; }
    WhileTrue(const WhileTrue&) = delete;

private:
    bool& flag;
};

}
