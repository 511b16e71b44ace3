#pragma once
#include "engine/ui/Label.h"

/// Tells how much the player has found in the chapter of the OverMark beside it, as saves do: all if that says that it is
/// over, else what the autosave has. Nothing if that isn't from there.
class ChapterFinds : public Engine::Component {
public:
    COMPONENT(ChapterFinds)
    FIELD(Engine::Ref<Engine::Label>, found);

    void onStart() override;
};
