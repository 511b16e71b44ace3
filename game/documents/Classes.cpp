/*
 * Enters the classes of the notebook, from its pages and scrollers to its input handlers, into the
 * table that the caller passes. Each add names one type, and a few go on with operation, which
 * pairs a text with a pointer to a method. It runs straight through without conditions and keeps
 * no state of its own. The headers above are needed because a pointer to a member compiles only
 * where its class is fully declared.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/documents/DocBadgeUI.h"
#include "game/documents/DocDiagramInput.h"
#include "game/documents/DocLibraryInput.h"
#include "game/documents/DocResearchInput.h"
#include "game/documents/DocUIDebug.h"
#include "game/documents/DocUIManager_Modify.h"
#include "game/documents/pages/DocPages.h"
#include "game/documents/pages/DocTodo.h"
#include "game/documents/pages/DocUIManager.h"
#include "game/documents/research/CellLines.h"
#include "game/documents/research/DocResearchCellView.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/documents/research/DocResearchJampButton.h"
#include "vekworks/actionlist/ActionListAsset.h"

// The table comes by reference, so the entries stay with the caller after the return.
void registerDocuments(Engine::Classes& classes) {
    classes.add<DocResearchItems>();

    // The notebook and its parts
    classes.add<DocUIManager_Modify>();
    classes.add<DocUITransitionAnimation>();
    classes.add<DocTabButton>();
    classes.add<DocCursor>();
    classes.add<DocFocusTransition>();
    classes.add<DocFocusAnimation>();
    classes.add<DocBadgeUI>();
    classes.add<DocUIDebug>();
    // operation is chained to what add returns, so it belongs to the class just added. Text and
    // pointer are independent: renaming the method stops the build here, but the text keeps its
    // old spelling until it is changed by hand.
    classes.add<HalvaneAnimation>().operation("AnimeRootBox", &HalvaneAnimation::AnimeRootBox);

    // Research
    classes.add<DocResearch>();
    classes.add<DocResearchView>();
    classes.add<DocResearchPhoto>();
    classes.add<DocResearchDetail>();
    classes.add<DocResearchScroller>();
    classes.add<DocResearchCellViewTitle>();
    classes.add<DocResearchCellViewTxt>();
    classes.add<DocResearchCellViewSp>();
    classes.add<DocResearchCellViewImg>();
    classes.add<DocResearchCellView>();
    classes.add<DocResearchFocus>();
    classes.add<DocResearchSendPictureInfo>();
    classes.add<DocResearchViewLagerPicture>();
    classes.add<DocResearchJampButton>();
    classes.add<CellLines>();
    classes.add<SetLayoutElement>();

    // People
    classes.add<DocDiagram>();
    classes.add<DocDiagramView>();
    classes.add<DocDiagramPhoto>();
    classes.add<DocDiagramDetail>();
    classes.add<DocDiagramButtonAnimation>();

    // Library and database
    classes.add<DocZev>();
    classes.add<DocZevIndexScroller>();
    classes.add<DocZevIndexCellView>();
    classes.add<DocZevDetail>();
    classes.add<DocZevFocus>();
    classes.add<DocZevViewLagerPicture>();
    classes.add<DocDataBase>();
    classes.add<DocDataBaseIndexScroller>();
    classes.add<DocDataBaseDetail>();

    // Keys and pads
    classes.add<DocInput>();
    classes.add<DocResearchInput>();
    classes.add<DocDiagramInput>();
    classes.add<DocZevInput>();
    classes.add<DocDataBaseInput>();
    // A type of its own beside DocResearchInput; neither entry replaces the other.
    classes.add<DocResearchInput_Old>();

    // Optional pages
    classes.add<DocTodo>().operation("Init", &DocTodo::Init).operation("ShowTab", &DocTodo::ShowTab);
    classes.add<DocTodoScroller>();
    classes.add<DocTodoCellView>();
    // "Init" and "ShowTab" recur for several pages, so such a name means something only together
    // with its class: here "Init" leads to DocPeople::Init, for the diary to DocDiary::Init.
    classes.add<DocPeople>().operation("Init", &DocPeople::Init).operation("ShowTab", &DocPeople::ShowTab);
    classes.add<DocPeopleDetail>();
    classes.add<DocPeopleIndexScroller>();
    classes.add<DocPeopleIndexCellView>();
    classes.add<DocPicture>().operation("Init", &DocPicture::Init).operation("ShowTab", &DocPicture::ShowTab);
    classes.add<DocPictureScroller>();
    classes.add<DocPictureCellView>();
    classes.add<DocDiary>().operation("Init", &DocDiary::Init).operation("ShowTab", &DocDiary::ShowTab);
    classes.add<DocDiaryScroller>();
    classes.add<DocDiaryCellView>();
    // Separate from DocUIManager_Modify above, which is entered without an operation.
    classes.add<DocUIManager>().operation("viewDoc", &DocUIManager::viewDoc);
}
