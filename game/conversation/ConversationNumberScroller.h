#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ListView.h"

class ConversationManager_Modify;

/// A digit on a wheel.
class ConversationNumberCell : public Engine::ListCell {
public:
    COMPONENT(ConversationNumberCell)
    FIELD(Engine::Ref<Engine::Image>, num);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, _numSprites);  // 0 to 9
};

/// One wheel of a lock.
class ConversationNumberScroller : public Engine::Component {
public:
    COMPONENT(ConversationNumberScroller)
    FIELD(Engine::Ref<Engine::ListView>, listView);
    FIELD(Engine::Ref<ConversationNumberCell>, conversationNumberCell);
    FIELD(Engine::Ref<Engine::Button>, btnUp);
    FIELD(Engine::Ref<Engine::Button>, btnDown);
    int nowIndex = 0;  // any whole number: -1 stands for 9, 10 for 0

    void Init(ConversationManager_Modify* conversationManagerModify);
    void Reset();
};
