#include "game/text/LanguageChangers.h"

#include <algorithm>
#include <utility>

#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "game/common/Show.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/options/Options.h"

using namespace Engine;

void LocalizeImageChanger::onStart() {
    if (const auto* image = get<Image>()) defaultSprite.Capture(image->sprite);
    Follow();
}

void LocalizeImageChanger::ChangeImage(int langID) {
    auto* image = get<Image>();
    if (!image || !defaultSprite.IsCaptured()) return;
    const LocalizeImageData* entry = EntryOf(changeImageDatas, langID);
    image->sprite = defaultSprite.ReplacedBy(entry ? entry->image : *defaultSprite);
    if (setNativeSize) image->setNativeSize();
}

void LocalizeRectTrChanger::onStart() {
    const RectTransform& place = rectOf(*this);
    defaultAnchoredPos.Capture(place.anchoredPosition());
    defaultLocalScale.Capture(place.localScale());
    defaultSize.Capture(place.sizeDelta());
    Follow();
}

void LocalizeRectTrChanger::ChangeRectTr(int langID) {
    if (!defaultAnchoredPos.IsCaptured()) return;
    const LocalizeRectTrData* entry = EntryOf(localizeRectTrDatas, langID);
    const Vector2 offset = entry ? entry->anchoredPosOffset : Vector2(0);
    Vector2 size = *defaultSize;
    if (entry && entry->IsChangeSizex) size.x = entry->sizex;
    if (entry && entry->IschangeSizey) size.y = entry->sizey;
    const Vector3 scale = entry ? entry->scale : *defaultLocalScale, facing(isFlipped ? -1 : 1, 1, 1);
    RectTransform& place = rectOf(*this);
    place.setAnchoredPosition(defaultAnchoredPos.ReplacedBy(*defaultAnchoredPos + offset));
    place.setLocalScale(defaultLocalScale.ReplacedBy(scale * facing));
    place.setSizeDelta(defaultSize.ReplacedBy(size));
}

bool LocalizeRectTrChanger::ChangeSides() {
    if (!defaultAnchoredPos.IsCaptured()) return false;
    defaultAnchoredPos.Set(*defaultAnchoredPos * Vector2(-1, 1));
    ChangeRectTr(Vek::Options::GetLanguage());
    return true;
}

void LocalizeRectTrChanger::Flip() {
    isFlipped = !isFlipped;
    ChangeRectTr(Vek::Options::GetLanguage());
}

void LocalizeTimelineChanger::ChangeAnimationClip(int langID) {
    const Timeline* timeline = director ? director->timeline() : nullptr;
    if (!timeline) return;
    const LocalizedAnimationClipData* entry = EntryOf(localizedClips, langID);
    for (const auto& track : timeline->tracks) {
        if (!dynamic_cast<AnimationTrack*>(track.get()) || track->name != targetTrackName) continue;
        for (const auto& clip : track->clips) {
            auto* shot = dynamic_cast<AnimationShot*>(clip.get());
            if (shot && entry && entry->clip && (targetClipName.empty() || shot->name == targetClipName))
                shot->clip = entry->clip;
        }
        break;
    }
    director->rebuild();
}

void LocalizeSceneObjectChanger::ChangeFont(int langID) {
    const bool isFromRight = IsReadFromRight(langID);
    Show(textAR, isFromRight);
    Show(textNonAR, !isFromRight);
}

namespace {

bool isIn(const std::vector<Ref<RectTransform>>& list, const RectTransform& part) {
    return std::ranges::find(list, &part, &Ref<RectTransform>::get) != list.end();
}

void flip(RectTransform& part) {
    if (auto* changer = part.get<LocalizeRectTrChanger>())
        changer->Flip();
    else
        part.setLocalScale(part.localScale() * Vector3(-1, 1, 1));
    part.setLocalEuler(part.localEuler() * Vector3(1, 1, -1));
}

void exchangeNeighbours(const RectTransform& part) {
    if (auto* control = part.get<Selectable>()) std::swap(control->navigation.left, control->navigation.right);
}

/// Moves it to the other side of what contains it.
void mirror(RectTransform& part, bool isFlipped) {
    const Vector2 from = part.anchorMin(), to = part.anchorMax();
    part.setAnchors({1 - to.x, from.y}, {1 - from.x, to.y});
    auto* changer = part.get<LocalizeRectTrChanger>();
    if (!changer || !changer->ChangeSides()) part.setAnchoredPosition(part.anchoredPosition() * Vector2(-1, 1));
    exchangeNeighbours(part);
    if (isFlipped)
        flip(part);
    else
        part.setPivot({1 - part.pivot().x, part.pivot().y});
}

}

bool ReadingDirection::Points(const SceneObject& part) const {
    return isIn(pointing, rectOf(part));
}

bool ReadingDirection::IsOnFlippedPage() const {
    bool isFlipped = false;
    const SceneObject* by = nullptr;
    for (const SceneObject* page = object().parent(); page; page = by) {
        by = page->parent();
        for (const SceneObject* holder : {page, by})
            if (const auto* direction = holder ? holder->get<ReadingDirection>() : nullptr)
                isFlipped ^= direction->Points(*page);
    }
    return isFlipped;
}

void ReadingDirection::Apply(int langID) {
    const bool was = std::exchange(isFromRight, IsReadFromRight(langID));
    if (was == isFromRight) return;
    if (auto* slider = get<Slider>())
        slider->way = isFromRight ? Slider::Way::RightToLeft : Slider::Way::LeftToRight;
    if (auto* layout = get<LayoutGroup>()) layout->fromRight = isFromRight;
    auto& own = rectOf(*this);
    if (movesItself && !IsOnFlippedPage())
        mirror(own, Points(object()));
    else if (movesItself || Points(object()))
        flip(own);
    for (const auto& child : object().children()) {
        auto* part = child->get<RectTransform>();
        if (!part || isIn(staying, *part)) continue;
        const auto* direction = part->get<ReadingDirection>();
        if (!direction || !direction->movesItself) mirror(*part, isIn(pointing, *part));
    }
}

void JapaneseTextOff::onStart() {
    if (auto* group = get<CanvasGroup>())
        group->alpha = GameLanguage::Of(Vek::Options::GetLanguage()) == LocalizeLanguage::Japanese ? 0 : 1;
}

void TokuteiVanterTextView::onStart() {
    const auto language = GameLanguage::Of(Vek::Options::GetLanguage());
    if (auto* group = get<CanvasGroup>())
        group->alpha =
            !language || language == LocalizeLanguage::English || language >= LocalizeLanguage::Arabic ? 1 : 0;
}
