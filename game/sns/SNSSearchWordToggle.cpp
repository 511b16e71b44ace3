#include "game/sns/SNSSearchWordToggle.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/input/InputSourceSeeker.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void SNSSearchWordToggle::onCreated() {
    const auto byPointer = [this](bool isFocused) {
        if (InputSourceSeeker::DuringPointerInput() && (!isFocused || bodyToggle->interactable))
            Focus(isFocused, false);
    };
    EventTrigger& events = EventTrigger::of(bodyToggle->object());
    events.onEnter.add(this, [byPointer](PointerEvent&) { byPointer(true); });
    events.onExit.add(this, [byPointer](PointerEvent&) { byPointer(false); });
    events.onSelect.add(this, [this] {
        if (!InputSourceSeeker::DuringPointerInput()) Focus(true, true);
    });
    events.onDeselect.add(this, [this] { Focus(false, true); });
}

void SNSSearchWordToggle::Focus(bool isFocused, bool inRealTime) {
    if (!selectedImage) return;
    const Tween fading = fadeTo(*selectedImage, isFocused, 0.2f);
    if (inRealTime) fading.unscaled();
}

void SNSSearchWordToggle::SetToggle(Vek::InvItem& item) {
    searchWordItem = &item;
    bodyToggle->isOn = false;
    ShowWord();
}

void SNSSearchWordToggle::ShowWord() {
    if (Label* label = LabelOfLanguage(wordText, wordTextAR))
        label->text = ItemValues::Text(*searchWordItem, ItemProperty::SearchWord);
    ChangeIconDisplay();
}

void SNSSearchWordToggle::ChangeIconDisplay() {
    const bool isOn = bodyToggle->isOn;
    if (icon) icon->sprite = isOn ? icon_on : icon_off;
    if (button) button->sprite = isOn ? button_on : button_off;
    if (Label* word = OfLanguage(wordText, wordTextAR)) {
        word->colour = isOn ? word_on : word_off;
        word->bold = isOn;
    }
    if (Image* mark = OfLanguage(check, checkAR)) mark->sprite = isOn ? check_on : check_off;
}
