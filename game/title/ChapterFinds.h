#pragma once
#include "engine/text/Label.h"

/// Tells how much the player has found in a chapter, as saves do: all if the OverMark beside it says that the chapter is
/// over, else what the newest save from it has.
class ChapterFinds : public Engine::Component {
public:
    COMPONENT(ChapterFinds)
    FIELD(int, chapter, -1);  // its item
    FIELD(Engine::Ref<Engine::Label>, found);

    void onStart() override;
};
