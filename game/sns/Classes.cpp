/*
 * Enters the classes of the social network's screens, newer and older, into the table that it is
 * given. Two of them also bind names to member functions, so that these can be found by text. The
 * compiler checks the functions but not the names, so whoever renames a method must decide
 * separately about its string.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/sns/RememberTimelines.h"
#include "game/sns/SNSInfo.h"
#include "game/sns/SNSItemManager.h"
#include "game/sns/SNSManager.h"
#include "game/sns/SNSPopUp.h"
#include "game/sns/SNSSearchResultView.h"
#include "game/sns/SNSSearchWindow.h"
#include "game/sns/SNSTabInput.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSTimelineInputAdapter.h"
#include "game/sns/SNSUIController.h"

void registerSNS(Engine::Classes& classes) {
    classes.add<SNSSceneManager>();
    classes.add<SNSUserIcons>();
    // The operations are chained to the class just added and belong to it alone.
    classes.add<SNSUIController>()
        .operation("ShowGlassButton", &SNSUIController::ShowGlassButton)
        .operation("ShowSearchArrow", &SNSUIController::ShowSearchArrow)
        .operation("HideSearchArrow", &SNSUIController::HideSearchArrow)
        .operation("SetTransitionLock", &SNSUIController::SetTransitionLock);
    classes.add<SNSSearchWindow>();
    classes.add<SNSSearchWordToggle>();
    classes.add<SNSSearchResultView>();
    classes.add<SNSPopUp>();
    classes.add<SNSPostView>();
    classes.add<SNSReplyView>();
    classes.add<SNSPostGroupView>();
    classes.add<SNSTimelineScroller>();
    classes.add<SNSTimelineView>();
    classes.add<SNSSelectButton>();
    classes.add<SNSTabScroller>();
    classes.add<RememberTimelines>();
    classes.add<SNSInfo>();
    classes.add<SNSInfoCell>();
    classes.add<SNSTabInput>();
    classes.add<SNSTimelineInputAdapter>();

    // The older screen
    classes.add<SNSManager>()
        .operation("SearchOn", &SNSManager::SearchOn)
        .operation("SearchTagReset", &SNSManager::SearchTagReset)
        .operation("PanelStart", &SNSManager::PanelStart);
    classes.add<SNSCellView>();
    // It adds nothing to SNSCellView, but is a type of its own for the template of replies, and so
    // needs its own entry.
    classes.add<SNSReplyRight>();
    classes.add<SNSItemManager>();
}
