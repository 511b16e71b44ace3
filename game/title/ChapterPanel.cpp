#include "game/title/ChapterPanel.h"

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Canvas.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/text/LabelOfLanguage.h"
#include "game/title/ChapterList.h"
#include "game/title/OverMark.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/options/Options.h"

using namespace Engine;

Sprite* ChapterIcon::Text() const {
    return Vek::Options::GetLanguage() == 0 ? _jaText : _uniText;
}

// ---- A card

void ChapterElement::InitializeElement(const ChapterViewData& data, const ChapterIcon* icon, int index) {
    _itemId = data.ItemId();
    _pictureKey = data.PictureKey();
    _isLoaded = false;
    Vek::InvItem* item = Vek::InventoryManager::FindItem(_itemId);
    if (Label* title = OfLanguage(_titleText, _titleTextAR); title && item)
        title->text = ItemValues::Shown(*item, ItemProperty::Details);
    const auto show = [icon](Image* image, Sprite* sprite) {
        if (!image) return;
        image->object().setActive(icon);
        if (icon) image->sprite = sprite;
    };
    show(_iconImage, icon ? icon->Image() : nullptr);
    show(_iconText, icon ? icon->Text() : nullptr);
    for (Label* number : numbers)
        if (number) number->text = std::to_string(index + 1);
}

/// Whether its centre is within two canvas widths of the view's.
bool ChapterElement::IsNear() const {
    const Canvas* canvas = Canvas::around(&object());
    if (!canvas) return false;
    const auto card = rectOf(*this).worldCorners(), view = rectOf(*canvas).worldCorners();
    const float distance = (card[0].x + card[2].x - view[0].x - view[2].x) / 2;
    return std::abs(distance) <= 2 * (view[2].x - view[0].x);
}

void ChapterElement::onFrame() {
    const bool isInItsRow = std::exchange(hasBeenLaidOut, true);
    if (_isLoaded || !_loadImageDelay || !(_forceLoad || (isInItsRow && IsNear()))) return;
    _isLoaded = true;
    _loadImageDelay->LoadSpritePerm(_pictureKey);
}

void ChapterElement::Shade(bool isLit) {
    constexpr float time = 0.15f;
    if (_titleText) colourTo(*_titleText, isLit ? litText : unlitText, time);
    if (_coverImage) fadeTo(*_coverImage, isLit ? 0 : 0.5f, time);
    if (unlitStop) fadeTo(*unlitStop, isLit ? 0 : 1, time);
    if (litSign) fadeTo(*litSign, isLit ? 1 : 0, time);
}

// ---- All cards

void ChapterPanel::CreateElements(const ChapterSelectData& data) {
    waiting.stop();
    _chapterElements.clear();
    if (!_rectTransform) return;
    for (SceneObject* child : _rectTransform->object().children()) destroy(child);
    _slideTweener.kill();
    home = 0;
    PutAt(0);

    for (const ChapterViewData& chapter : data.ChapterViews()) {
        SceneObject* made = _elementTemplate ? &_elementTemplate->make(&_rectTransform->object()) : nullptr;
        auto* element = made ? made->get<ChapterElement>() : nullptr;
        if (!element) break;
        const size_t icon = size_t(chapter.iconIndex());  // -1 becomes a number beyond all icons
        element->InitializeElement(chapter, icon < _chapterIcons.size() ? &_chapterIcons[icon] : nullptr, count());
        if (auto* mark = made->get<OverMark>()) mark->chapter = chapter.ItemId();
        element->Observable().listen(this, [this, item = chapter.ItemId()] { _cpSubject.raise(item); });
        _chapterElements.emplace_back(element);
    }
    for (int card = 0; card < std::min(count(), 2); ++card) _chapterElements[size_t(card)]->ForceLoadImage();
    waiting = Tasks::start(WaitForFirst(), this);
}

Routine ChapterPanel::WaitForFirst() {
    LoadImageDelay* picture = _chapterElements.empty() ? nullptr : _chapterElements.front()->_loadImageDelay.get();
    if (picture) co_await next(picture->LoadCompleteObservable(), 5);
    _loadCompleteSubject.raise();
}

void ChapterPanel::SelectEnable() {
    currentIndex = 0;
    ElementSelect();
}

int ChapterPanel::CardOf(int itemId) const {
    const auto card = std::ranges::find_if(_chapterElements, [itemId](const ChapterElement* element) {
        return element && element->ItemId() == itemId;
    });
    return card == _chapterElements.end() ? -1 : int(card - _chapterElements.begin());
}

bool ChapterPanel::IsReached(int card) const {
    const auto* mark = card >= 0 && card < count() ? _chapterElements[size_t(card)]->get<OverMark>() : nullptr;
    return !mark || mark->IsReached();
}

int ChapterPanel::Present() const {
    for (int card = 0; card < count(); ++card)
        if (const auto* mark = _chapterElements[size_t(card)]->get<OverMark>(); mark && mark->IsPresent())
            return card;
    return 0;
}

Card* ChapterPanel::card(int index) const {
    return _chapterElements[size_t(index)];
}
