/*
 * Adapts images, rectangles, timeline animations and the visibility of objects to the player's
 * language. Where a changer needs defaults, its onStart captures them before it calls Follow,
 * because Follow applies a language at once. Images and rectangles are then computed from these
 * defaults, not from what the previous language left behind. The two classes at the end read the
 * language once, at the start, and set only the alpha of a CanvasGroup.
 */
#include "game/text/LanguageChangers.h"

#include <algorithm>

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
    // An entry's scale replaces the default scale instead of multiplying it. A turned part then
    // gets its x negated, so (1.2, 1.2, 1) becomes (-1.2, 1.2, 1).
    const Vector3 scale = entry ? entry->scale : *defaultLocalScale, facing(isTurned ? -1 : 1, 1, 1);
    RectTransform& place = rectOf(*this);
    place.setAnchoredPosition(defaultAnchoredPos.ReplacedBy(*defaultAnchoredPos + offset));
    place.setLocalScale(defaultLocalScale.ReplacedBy(scale * facing));
    place.setSizeDelta(defaultSize.ReplacedBy(size));
}

void LocalizeRectTrChanger::ChangeSides() {
    // The stored default has to change sides, since ChangeRectTr computes the position from it: an
    // x of 30 becomes -30, and a second call brings back 30.
    defaultAnchoredPos.Set(*defaultAnchoredPos * Vector2(-1, 1));
    ChangeRectTr(Vek::Options::GetLanguage());
}

void LocalizeRectTrChanger::Turn() {
    isTurned = !isTurned;
    ChangeRectTr(Vek::Options::GetLanguage());
}

void LocalizeTimelineChanger::ChangeAnimationClip(int langID) {
    const Timeline* timeline = director ? director->timeline() : nullptr;
    if (!timeline) return;
    const LocalizedAnimationClipData* entry = EntryOf(localizedClips, langID);
    const auto track = std::ranges::find_if(timeline->tracks, [this](const auto& one) {
        return one->name == targetTrackName && dynamic_cast<AnimationTrack*>(one.get());
    });
    // Only the first animation track with the target name is changed. Without an entry or a clip
    // the shots stay as they are, but the director is still rebuilt.
    if (entry && entry->clip && track != timeline->tracks.end())
        for (const auto& clip : (*track)->clips)
            if (auto* shot = dynamic_cast<AnimationShot*>(clip.get()))
                if (targetClipName.empty() || shot->name == targetClipName) shot->clip = entry->clip;
    director->rebuild();
}

void LocalizeSceneObjectChanger::ChangeFont(int langID) {
    const bool isFromRight = IsReadFromRight(langID);
    Show(textAR, isFromRight);
    Show(textNonAR, !isFromRight);
}

void JapaneseTextOff::onStart() {
    if (auto* group = get<CanvasGroup>())
        group->alpha = GameLanguage::Of(Vek::Options::GetLanguage()) == LocalizeLanguage::Japanese ? 0 : 1;
}

void TokuteiVanterTextView::onStart() {
    const auto language = GameLanguage::Of(Vek::Options::GetLanguage());
    // An ID that gives no language counts as visible. The last test relies on the order of
    // LocalizeLanguage, as it accepts Arabic and whatever follows it.
    if (auto* group = get<CanvasGroup>())
        group->alpha =
            !language || language == LocalizeLanguage::English || language >= LocalizeLanguage::Arabic ? 1 : 0;
}
