#pragma once
#include "game/documents/Sheet.h"

/// The notes of one photo. They can be tapped as soon as they come.
class DocResearchDetail : public Sheet {
public:
    COMPONENT(DocResearchDetail)
    void ShowDetail();
    void CloseAnimation() { FadeOut(0.2f); }
};
