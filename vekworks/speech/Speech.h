#pragma once
#include "engine/core/Class.h"

namespace Vek {

class Char;

/// One line while it is spoken.
class Speech : public Engine::Object {
public:
    OBJECT_CLASS(Speech)

    int lineID = -1;
    Engine::Ref<Char> speaker;

    Char* GetSpeakingCharacter() const { return speaker; }
    bool IsAnimating() const { return true; }  // its speaker moves the mouth
};

}
