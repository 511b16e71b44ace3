#pragma once
#include <string>

namespace Vek {

class Speech;

/// A place in a line where it waits, the speaker's expression changes, or somebody is told of a token.
struct SpeechGap {
    int characterIndex = 0;
    float waitTime = -1;  // seconds; below 0 it is no timed wait
    bool pauseIsIndefinite = false;
    int expressionID = -1;
    std::string tokenKey, tokenValue;

    static SpeechGap Wait(int characterIndex, float seconds) { return {characterIndex, seconds}; }
    static SpeechGap WaitForPlayer(int characterIndex) { return {characterIndex, -1, true}; }
    static SpeechGap Expression(int characterIndex, int expressionID) {
        return {characterIndex, -1, false, expressionID};
    }
    static SpeechGap Token(int characterIndex, std::string key, std::string value) {
        return {characterIndex, 0, false, -1, std::move(key), std::move(value)};
    }

    bool IsTimed() const { return waitTime >= 0; }
    void CallEvent(Speech* speech) const;
};

}
