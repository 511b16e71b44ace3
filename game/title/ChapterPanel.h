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
class ChapterElement : public Engine::Component {
public:
    COMPONENT(ChapterElement)
    FIELD(Engine::Ref<Engine::Button>, _button);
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
    void SelectElement();
    void DeSelectElement();
    void ForceLoadImage() { _forceLoad = true; }        // wherever the card is
    Engine::Stream<> Observable() { return _subject; }  // raised when it is chosen
    Engine::Stream<> LoadCompleteObservable() { return _loadCompleteSubject; }
    int ItemId() const { return _itemId; }

    void onStart() override;
    void onFrame() override;

private:
    bool IsNear() const;
    void Shade(bool isLit);

    Engine::Event<> _subject, _loadCompleteSubject;
    std::string _pictureKey;
    int _itemId = 0, _loadIndex = 0;
    bool _isLoaded = false, _forceLoad = false;
    bool hasBeenLaidOut = false;  // after its first frame; until then, all cards are in the same place
    Engine::Ref<Engine::RectTransform> _canvasRect, _rectTransform;
};

/// The chapters of an episode, side by side.
class ChapterPanel : public CardStrip {
public:
    COMPONENT(ChapterPanel)
    FIELD(Engine::Ref<Engine::Template>, _elementTemplate);
    FIELD(std::vector<ChapterIcon>, _chapterIcons);

    void CreateElements(const ChapterSelectData& data);
    void SelectEnable();                // highlights the first card
    void Resume() { ElementSelect(); }  // highlights the same card as before
    int CardOf(int itemId) const;       // -1 if there is none
    bool IsReached(int card) const;     // as its OverMark says
    /// The card of the chapter that the player is in: the one that the autosave is from, or the next to be reached, or
    /// the first one.
    int Present() const;
    Engine::Stream<int> CpObservable() { return _cpSubject; }  // raised with the item of the chosen card
    /// Raised when the first picture has loaded, or when it takes too long.
    Engine::Stream<> LoadCompleteObservable() { return _loadCompleteSubject; }
    bool IsInitialized() const { return _isInitialized; }

protected:
    int count() const override { return int(_chapterElements.size()); }
    void Light(int card, bool isLit) override;
    Engine::Button* button(int card) const override;

private:
    Engine::Routine WaitForFirst();
    void Complete();

    std::vector<Engine::Ref<ChapterElement>> _chapterElements;
    Engine::Event<int> _cpSubject;
    Engine::Event<> _loadCompleteSubject;
    Engine::RoutineHandle waiting;
    bool _isInitialized = false;
};
