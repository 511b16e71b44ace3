#pragma once

namespace Vek {

class Char;
class Menu;

/// What a component on a speech menu's canvas has so that it hears of the line its menu was made for. None speaks
/// where somebody narrates.
class SpeechPanel {
public:
    virtual void OnStartSpeech(Menu* menu, Char* speaker, bool isAfterHide, bool holdForever) = 0;

protected:
    ~SpeechPanel() = default;
};

}
