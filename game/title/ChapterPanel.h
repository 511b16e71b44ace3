#pragma once
#include "engine/frame/Stream.h"
#include "engine/text/Label.h"
#include "engine/ui/CanvasGroup.h"
#include "game/loading/LoadImageDelay.h"
#include "game/title/CardStrip.h"

namespace Engine {
class Template;
}
class ChapterSelectData;
class ChapterViewData;

/// What kind of chapter it is, as a picture with a caption.
struct ChapterIcon {
    FIELD(Engine::Ref<Engine::Sprite>, _image);
    FIELD(Engine::Ref<Engine::Sprite>, _jaText);   // the caption in language 0,
    FIELD(Engine::Ref<Engine::Sprite>, _uniText);  // and in all others

    Engine::Sprite* Image() const { return _image; }
    Engine::Sprite* Text() const;
};

/// A chapter's card. Its picture is loaded once it comes near the view.
class ChapterElement : public Engine::Component {
public:
    COMPONENT(ChapterElement)
    FIELD(Engine::Ref<Engine::Button>, _button);
    FIELD(Engine::Ref<LoadImageDelay>, _loadImageDelay);
    FIELD(Engine::Ref<Engine::Label>, _titleText);
    FIELD(Engine::Ref<Engine::Label>, _titleTextAR);
    FIELD(Engine::Colour, litText, 1, 1, 1);  // of the title
    FIELD(Engine::Colour, unlitText, 0.5f, 0.5f, 0.5f);
    FIELD(Engine::Ref<Engine::Image>, _iconImage);
    FIELD(Engine::Ref<Engine::Image>, _iconText);
    FIELD(Engine::Ref<Engine::Image>, _coverImage);      // dims it
    FIELD(Engine::Ref<Engine::CanvasGroup>, unlitStop);  // on the line below the cards; off while the card is lit
    FIELD(std::vector<Engine::Ref<Engine::Label>>, numbers);

    void InitializeElement(const ChapterViewData& data, const ChapterIcon* icon, int index);
    void SelectElement();
    void DeSelectElement();
    void ForceLoadImage() { _forceLoad = true; }  // wherever it is
    Engine::Stream<> Observable() { return _subject; }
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
    bool hasBeenLaidOut = false;  // at the end of its first frame; until then all cards are in one place
    Engine::Ref<Engine::RectTransform> _canvasRect, _rectTransform;
};

/// The chapters of an episode, side by side.
class ChapterPanel : public CardStrip {
public:
    COMPONENT(ChapterPanel)
    FIELD(Engine::Ref<Engine::Template>, _elementTemplate);
    FIELD(std::vector<ChapterIcon>, _chapterIcons);

    void CreateElements(const ChapterSelectData& data);
    void SelectEnable();
    void Resume() { ElementSelect(); }                         // with the card that was lit
    Engine::Stream<int> CpObservable() { return _cpSubject; }  // the item of a card that was chosen
    /// The first picture is there, or too late to wait for.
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
