#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/loading/LoadImageDelay.h"
#include "game/title/CardStrip.h"

namespace Engine {
class Template;
}
class ChapterSelectData;
class ChapterViewData;

/// The kind of a chapter, as a picture with a caption.
struct ChapterIcon {
    FIELD(Engine::Ref<Engine::Sprite>, _image);
    FIELD(Engine::Ref<Engine::Sprite>, _jaText);   // the caption in language 0
    FIELD(Engine::Ref<Engine::Sprite>, _uniText);  // and in all others

    Engine::Sprite* Image() const { return _image; }
    Engine::Sprite* Text() const;
};

/// A chapter's card. Its picture is loaded when the card comes near the view.
class ChapterElement : public Card {
public:
    COMPONENT(ChapterElement)
    FIELD(Engine::Ref<LoadImageDelay>, _loadImageDelay);
    FIELD(Engine::Ref<Engine::Label>, _titleText);
    FIELD(Engine::Ref<Engine::Label>, _titleTextAR);
    FIELD(Engine::Colour, litText, 1, 1, 1);  // the title's colour when highlighted
    FIELD(Engine::Colour, unlitText, 0.5f, 0.5f, 0.5f);
    FIELD(Engine::Ref<Engine::Image>, _iconImage);
    FIELD(Engine::Ref<Engine::Image>, _iconText);
    FIELD(Engine::Ref<Engine::Image>, _coverImage);      // darkens it
    FIELD(Engine::Ref<Engine::CanvasGroup>, unlitStop);  // on the line below; hidden while highlighted
    FIELD(Engine::Ref<Engine::CanvasGroup>, litSign);    // tells what a tap does; only while highlighted
    FIELD(std::vector<Engine::Ref<Engine::Label>>, numbers);

    void InitializeElement(const ChapterViewData& data, const ChapterIcon* icon, int index);
    Engine::Stream<> Observable() const { return Engine::Stream(_button->onClick).throttle(0.3); }
    void ForceLoadImage() { _forceLoad = true; }  // wherever the card is
    int ItemId() const { return _itemId; }

    void onFrame() override;

protected:
    void Shade(bool isLit) override;

private:
    bool IsNear() const;

    std::string _pictureKey;
    int _itemId = 0;
    bool _isLoaded = false, _forceLoad = false;
    bool hasBeenLaidOut = false;  // after its first frame; until then, all cards are in the same place
};

/// The chapters of an episode, side by side.
class ChapterPanel : public CardStrip {
public:
    COMPONENT(ChapterPanel)
    FIELD(Engine::Ref<Engine::Template>, _elementTemplate);
    FIELD(std::vector<ChapterIcon>, _chapterIcons);

    void CreateElements(const ChapterSelectData& data);
    void SelectEnable();             // highlights the first card
    int CardOf(int itemId) const;    // -1 if there is none
    bool IsReached(int card) const;  // as its OverMark says
    /// The card of the chapter that the player is in: the one that the autosave is from, or the next to be reached, or
    /// the first one.
    int Present() const;
    Engine::Stream<int> CpObservable() { return _cpSubject; }    // raised with the item of the chosen card
    bool IsInitialized() const { return !waiting.isRunning(); }  // the first picture has loaded, or takes too long
    Engine::Stream<> LoadCompleteObservable() { return _loadCompleteSubject; }  // raised then

protected:
    int count() const override { return int(_chapterElements.size()); }
    Card* card(int index) const override;

private:
    Engine::Routine WaitForFirst();

    std::vector<Engine::Ref<ChapterElement>> _chapterElements;
    Engine::Event<int> _cpSubject;
    Engine::Event<> _loadCompleteSubject;
    Engine::RoutineHandle waiting;
};
