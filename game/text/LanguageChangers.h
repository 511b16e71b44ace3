#pragma once
#include "engine/motion/TimelinePlayer.h"
#include "engine/motion/Tracks.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/text/Default.h"
#include "game/text/LanguageChanger.h"

// Things other than texts that change with the player's language.

class LocalizeImageChanger : public LanguageChanger {
public:
    COMPONENT(LocalizeImageChanger)
    struct LocalizeImageData {
        FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
        FIELD(Engine::Ref<Engine::Sprite>, image);
    };
    FIELD(bool, setNativeSize, true);
    FIELD(std::vector<LocalizeImageData>, changeImageDatas);

    void ChangeImage(int langID);
    void onStart() override;

protected:
    void Apply(int langID) override { ChangeImage(langID); }

private:
    KEPT_FIELD(Default<Engine::Ref<Engine::Sprite>>, defaultSprite);
};

class LocalizeRectTrChanger : public LanguageChanger {
public:
    COMPONENT(LocalizeRectTrChanger)
    using NeedsTransform = Engine::RectTransform;
    struct LocalizeRectTrData {
        FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
        FIELD(Engine::Vector2, anchoredPosOffset, 0, 0);
        FIELD(Engine::Vector3, scale, 1, 1, 1);
        FIELD(bool, IsChangeSizex);
        FIELD(float, sizex);
        FIELD(bool, IschangeSizey);
        FIELD(float, sizey);
    };
    FIELD(std::vector<LocalizeRectTrData>, localizeRectTrDatas);

    void ChangeRectTr(int langID);
    // For ReadingDirection. From now on, it belongs on the other side, or faces the other way, in all languages.
    void ChangeSides();
    void Turn();
    void onStart() override;

protected:
    void Apply(int langID) override { ChangeRectTr(langID); }

private:
    KEPT_FIELD(Default<Engine::Vector2>, defaultAnchoredPos);
    KEPT_FIELD(Default<Engine::Vector3>, defaultLocalScale);
    KEPT_FIELD(Default<Engine::Vector2>, defaultSize);
    KEPT_FIELD(bool, isTurned);
};

/// Replaces an animation in a timeline. Languages that aren't listed keep that of the language before.
class LocalizeTimelineChanger : public LanguageChanger {
public:
    COMPONENT(LocalizeTimelineChanger)
    struct LocalizedAnimationClipData {
        FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
        FIELD(Engine::Ref<Engine::AnimationClip>, clip);
    };
    FIELD(Engine::Ref<Engine::TimelinePlayer>, director);
    FIELD(std::vector<LocalizedAnimationClipData>, localizedClips);
    FIELD(std::string, targetTrackName);
    FIELD(std::string, targetClipName);  // "" for all clips of the track

    void ChangeAnimationClip(int langID);

protected:
    void Apply(int langID) override { ChangeAnimationClip(langID); }
};

/// Shows one of two objects, depending on the language's writing direction.
class LocalizeSceneObjectChanger : public LanguageChanger {
public:
    COMPONENT(LocalizeSceneObjectChanger)
    FIELD(Engine::Ref<Engine::SceneObject>, textAR);
    FIELD(Engine::Ref<Engine::SceneObject>, textNonAR);

    void ChangeFont(int langID);

protected:
    void Apply(int langID) override { ChangeFont(langID); }
};

// ---- Visible only in some languages; checked when the screen opens

/// Hidden in Japanese.
class JapaneseTextOff : public Engine::Component {
public:
    COMPONENT(JapaneseTextOff)
    void onStart() override;
};

/// The same.
class NotJapaneseString : public JapaneseTextOff {
public:
    COMPONENT(NotJapaneseString)
};

/// Hidden in Japanese, Korean and Chinese.
class TokuteiVanterTextView : public Engine::Component {
public:
    COMPONENT(TokuteiVanterTextView)
    void onStart() override;
};
