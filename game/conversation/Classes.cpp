#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/conversation/ConversationArrows.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationChoiceView.h"
#include "game/conversation/ConversationIndicator.h"
#include "game/conversation/ConversationInput.h"
#include "game/conversation/ConversationManager.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberInput.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/conversation/ConversationQuestionInput.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceInput.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/ConversationSentenceSubmit.h"
#include "game/conversation/SystemWindowUI.h"
#include "vekworks/actionlist/ActionListAsset.h"

void registerConversation(Engine::Classes& classes) {
    classes.add<ConversationManager_Modify>();
    classes.add<ConversationManager>();
    classes.add<ConversationModeInput>();

    classes.add<ConversationChoiceScroller>();
    classes.add<ConversationChoiceView>();
    classes.add<ConversationArrows>();
    classes.add<ConversationIndicator>();
    classes.add<ConversationIndicatorDot>();

    classes.add<ConversationQuestionButton>();
    classes.add<ConversationQuestionCursor>();
    classes.add<ConversationQuestionInput>();

    classes.add<ConversationSentenceLine>();
    classes.add<ConversationSentenceButton>();
    classes.add<ConversationSentenceSubmit>();
    classes.add<ConversationSentenceFocus>();
    classes.add<ConversationSentenceSelectButton>();
    classes.add<ConversationSentenceSelectPanel>();
    classes.add<ConversationSentenceInput>();

    classes.add<ConversationNumberScroller>();
    classes.add<ConversationNumberCell>();
    classes.add<ConversationNumberInput>()
        .operation("OpenDoc", &ConversationNumberInput::OpenDoc)
        .operation("OpenLog", &ConversationNumberInput::OpenLog);
    classes.add<ConversationNumberFocus>();
    classes.add<NumberButtonAnimation>();

    classes.add<SystemWindowUI>();
    classes.add<SystemWindowButton>();

    classes.add<ConversationInput>();
}
