/*
 * Fills a board of photos from the held research notes and opens a sheet with the notes of the
 * photo that is clicked. DocResearch picks the board for the episode and refreshes it through
 * SetPhoto, which sets visibility, mark, label and picture of each photo in turn. A click runs
 * Open, which points the scroller at the photo's number, shows the sheet and waits for its list.
 * Init has to come first, since it gives each board the link to the tab that its click listeners
 * use.
 */
#include "game/documents/research/DocResearch.h"

#include <algorithm>

#include "engine/frame/Stream.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/loading/LoadImageDelay.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

// ---- A photo

void DocResearchPhoto::SetNewIconVisible(bool visible) {
    if (newIcon) newIcon->object().setActive(visible);
}

void DocResearchPhoto::SetRead(bool isRead) {
    alreadyRead = isRead;
    SetNewIconVisible(!isRead);
}

void DocResearchPhoto::SetLabel(const std::string& text) {
    if (Label* label = LabelOfLanguage(labelText, labelTextAR)) label->text = text;
}

// ---- The board

void DocResearchView::Init() {
    if (!photos) return;
    for (DocResearchPhoto* photo : photos->getAllBelow<DocResearchPhoto>(true))
        if (auto* button = photo->object().getBelow<Button>(true)) ListenTo(*photo, *button);
}

void DocResearchView::ListenTo(DocResearchPhoto& photo, Button& button) {
    // The filter stands before the throttle, so a click that is refused, for example while the
    // sheet is still moving, doesn't use up the half second.
    Stream(button.onClick)
        .filter([this, &photo] { return !DocResearch->DetailOpenCloseSequencePlaying() && photo.CanOpen(); })
        .throttle(0.5)
        .listen(&photo, [this, &photo] { Tasks::start(Open(&photo), &photo); });
}

// Takes the Ref by value, because the routine goes on after its caller has returned.
Routine DocResearchView::Open(Ref<DocResearchPhoto> photo) {
    DocResearchScroller* notes = DocResearch->scroller;
    VekSoundSupporter::PlayCue("DocTabOpen");
    // SetView below builds the list for this number, so it has to be set first.
    if (notes) notes->episodeIndex = photo->no;
    DocResearch->ShowDetail();
    if (notes) co_await notes->SetView();
    // Comes after the wait, so the photo keeps its mark until the list of notes is built.
    photo->SetRead(true);
}

void DocResearchView::SetPhoto(bool isOpenedAgain) {
    if (!photos) return;
    for (SceneObject* child : photos->children()) {
        auto* photo = child->get<DocResearchPhoto>();
        if (!photo) continue;
        const std::vector<Vek::InvItem*> notes = ResearchNotes::Held(photo->no);
        ShowNotes(*photo, notes);
        // ShowLabel also writes the label, so it is called before the condition. Inside it, a
        // photo without notes or with a fixed picture would skip the call and keep its old label.
        const bool hasLabel = ShowLabel(*photo);
        if (photo->imageChanged && !notes.empty() && (hasLabel || isOpenedAgain)) ShowPicture(*photo, notes);
    }
}

/// Shows the photo if there are notes, and marks it if some are new. Photo 8 is visible even without notes, but
/// can't be opened then.
void DocResearchView::ShowNotes(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const {
    constexpr int alwaysThere = 8;
    photo.SetVisible(!notes.empty() || photo.no == alwaysThere);
    if (auto* button = photo.object().getBelow<Button>(true); button && photo.no == alwaysThere)
        button->interactable = !notes.empty();
    // For an empty list none_of is true, so a photo without notes counts as read and shows no
    // mark.
    photo.SetRead(
        std::ranges::none_of(notes, [](const Vek::InvItem* note) { return ResearchNotes::IsUnread(*note); }));
}

bool DocResearchView::ShowLabel(DocResearchPhoto& photo) const {
    if (photo.textFromList) {
        // Episode 1 takes the first entry. Episode 0 would wrap round to a huge index, which the
        // size check turns into "no item".
        const size_t episode = size_t(HeldDocuments::Episode() - 1);
        Vek::InvItem* item = episode < photo.textNoList.size()
                                 ? Vek::InventoryManager::FindItem(photo.textNoList[episode])
                                 : nullptr;
        if (item) photo.SetLabel(ItemValues::Text(*item, ItemProperty::Line3));
        // False even if a label was set: the caller then leaves the picture alone unless the board
        // is opened again.
        return false;
    }
    Vek::InvItem* heading = photo.textNoChange ? nullptr : ResearchNotes::HeadingOf(photo.no);
    if (heading) photo.SetLabel(ResearchNotes::Field(ItemValues::Text(*heading, ItemProperty::Line4), 1));
    return heading;
}

// The first note of kind "img" whose address is among the assets wins. Failing that, the heading's
// own texture is used, and then the default picture.
void DocResearchView::ShowPicture(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const {
    auto* loader = photo.object().getBelow<LoadImageDelay>(true);
    Image* image = loader ? loader->getImage() : nullptr;
    for (Vek::InvItem* note : notes) {
        const std::string text = ItemValues::Text(*note, ItemProperty::Body);
        const std::string address = ResearchNotes::Field(text, 1);
        if (ResearchNotes::KindOf(text) == "img" && Assets::contains(address))
            return photo.picture.Show(photo, image, address);
    }
    const Vek::InvItem* heading = ResearchNotes::HeadingOf(photo.no);
    if (heading && heading->tex) return photo.picture.Show(image, heading->tex);
    photo.picture.Show(image, _DefaultImage);
}

// ---- The tab

bool DocResearch::IsOnFinalBoard() const {
    // Without a board of its own, the last episode uses the normal one.
    return HeldDocuments::Episode() == lastEpisode && episodeResearchFinal;
}

DocResearchView* DocResearch::Board() const {
    return IsOnFinalBoard() ? episodeResearchFinal : episodeResearchNormal;
}

void DocResearch::Init() {
    if (scroller) scroller->Init();
    if (closeButton)
        Stream(closeButton->onClick)
            .filter([this] { return !DetailOpenCloseSequencePlaying(); })
            .throttle(0.5)
            .listen(this, [this] { CloseDetailAnimation(); });
    if (detail) {
        detail->object().setActive(true);
        detail->Init();
    }
    for (DocResearchView* view : {episodeResearchNormal.get(), episodeResearchFinal.get()}) {
        if (!view) continue;
        view->DocResearch = this;
        view->Init();
    }
    // Closes the sheet and fills the board, so it needs the sheet and the boards to be set up
    // already.
    ReinitEpisode();
}

void DocResearch::ReinitPhoto() {
    // Passing true lets photos with a fixed or listed label change their picture as well; the
    // other refreshes leave it as it is.
    if (DocResearchView* view = Board()) view->SetPhoto(true);
}

void DocResearch::ReinitEpisode() {
    if (scroller) scroller->Reload();
    DocResearchView* present = Board();
    // If the episode has no board, the sheet and the boards stay as they are.
    if (!present) return;
    for (DocResearchView* view : {episodeResearchNormal.get(), episodeResearchFinal.get()})
        if (view) view->object().setActive(view == present);
    CloseDetail();
    present->SetPhoto();
}

// Unlike ReinitEpisode, this neither closes the sheet nor switches boards.
void DocResearch::ReinitScene() {
    if (DocResearchView* view = Board()) view->SetPhoto();
    if (scroller) scroller->Reload();
}

void DocResearch::ShowTab(bool first, bool playAnim) {
    // The sheet goes at once, without its animation, so the tab appears with the board in front.
    CloseDetail();
    Show(playAnim, [self = Ref<DocResearch>(this), first] {
        if (self && first) self->OnShowTabAnime.raise();
    });
}

DocResearch::DocResearchState DocResearch::_docResearchState() const {
    return detail && detail->IsShown() ? DocResearchState::Memo : DocResearchState::Index;
}

void DocResearch::ShowDetail() {
    if (detail) detail->ShowDetail();
}

void DocResearch::CloseDetail() {
    if (detail) detail->CloseDetail();
}

void DocResearch::CloseDetailAnimation() {
    // The close button has checked this already; other callers haven't.
    if (detail && !DetailOpenCloseSequencePlaying()) detail->CloseAnimation();
}
