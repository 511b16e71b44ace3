#pragma once
#include <string>

namespace Vek {

class Speech;

/// A point in a line where it pauses, changes the speaker's expression or raises a token event.
struct SpeechGap {
    int characterIndex = 0;
    float waitTime = -1;  // seconds; below 0 if there is no timed pause; tokens have 0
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

    bool IsPause() const { return pauseIsIndefinite || waitTime > 0; }
    void CallEvent(Speech* speech) const;
};

}
