#pragma once
#include "game/ui/Indicator.h"

struct ConversationChoiceModel;

/// A dot for an option, which also tells whether it is new.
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
    /// In a conversation more dots stand closer together.
    void SetIndcatorDisplay(int currentPage, int totalPage, const std::vector<ConversationChoiceModel>& models,
                            bool isConversation);
};
