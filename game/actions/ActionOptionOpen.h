#pragma once

/// Opens the options.
class ActionOptionOpen {
public:
    static constexpr const char* GetIngameOptionTitle() { return "Options_InGame_Mobile"; }
};
