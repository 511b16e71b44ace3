#pragma once
#include "game/ui/Indicator.h"

struct ConversationChoiceModel;

/// The dot of one option, which also shows whether the option is new.
class ConversationIndicatorDot : public IndicatorDot {
public:
    COMPONENT(ConversationIndicatorDot)
    FIELD(Engine::Ref<Engine::Sprite>, oldSprite);
    FIELD(Engine::Ref<Engine::Sprite>, newSprite);

    void ChangeDotRead(bool isNew) { offSprite = isNew ? newSprite : oldSprite; }
};

class ConversationIndicator : public Indicator {
public:
    COMPONENT(ConversationIndicator)
    /// `models` has one entry for each dot. In conversations, the dots move closer together if there are many.
    void SetIndcatorDisplay(int currentPage, int totalPage, const std::vector<ConversationChoiceModel>& models,
                            bool isConversation);
};
