/*
 * Pairs a token's ID with its text, whose saving and loading forms are converted by AdvGame and
 * belong together.
 */
#pragma once
#include <string>

#include "vekworks/core/AdvGame.h"

namespace Vek {

/// The replacement for "[token:ID]" in texts.
struct CustomToken {
    int ID = 0;
    std::string replacementText;

    std::string GetSafeReplacementText() const { return AdvGame::PrepareStringForSaving(replacementText); }
    void SetSafeReplacementText(const std::string& text) {
        replacementText = AdvGame::PrepareStringForLoading(text);
    }
};

}
