#pragma once
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

class ConversationArrows;
class ConversationChoiceScroller;
class ConversationChoiceView;
class ConversationIndicator;
struct ConversationChoiceModel;

/// How the options look as their wheel turns, and what is seen beside them. The fields are authored as those of the wheel.
class ConversationWheelLook {
public:
    explicit ConversationWheelLook(ConversationChoiceScroller& wheel) : wheel(wheel) {}
    FIELD(Engine::Ref<ConversationArrows>, arrows);
    FIELD(Engine::Ref<ConversationIndicator>, indicator);
    FIELD(std::vector<Engine::Ref<Engine::CanvasGroup>>, besideOptions);  // fade as an option is picked

    void ShowArrows(bool areShown) const;
    void ShowDots(const std::vector<ConversationChoiceModel>& options, int selected) const;  // -1 for none
    void FadeOthers();  // all but the selected option
    void ShowOthers();
    void Follow() const;                              // in each frame
    void Follow(ConversationChoiceView& cell) const;  // and as an option is shown

private:
    void FitArrows() const;

    ConversationChoiceScroller& wheel;
    float othersAlpha = 1;
    Engine::Tween othersFading;
};
