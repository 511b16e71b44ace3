#pragma once
#include "engine/ui/ListView.h"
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
    FIELD(bool, isBesideOptions, false);  // each dot stands beside its option, and is seen only with that
    /// `models` has one entry for each dot. In conversations, the dots move closer together if there are many.
    void SetIndcatorDisplay(int currentPage, int totalPage, const std::vector<ConversationChoiceModel>& models,
                            bool isConversation);
    void Follow(const std::vector<Engine::Ref<Engine::ListCell>>& cells) const;
};
