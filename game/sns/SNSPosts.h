#pragma once
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"
#include "game/sns/SNSUserIcons.h"

namespace Vek {
class InvItem;
}

/// What is known of one post. It lives as long as the scene; the cells that show it come and go.
struct SNSPostGroupModel {
    explicit SNSPostGroupModel(Vek::InvItem& postDataItem);

    int snsID;
    Vek::InvItem* postDataItem;
    float cellSize = 0;
    bool isReply;
    bool isTalk;  // it has more to say when it is tapped
    Engine::Ref<Engine::Sprite> userIcon;
    bool selected = false;
    int burningCount = 0;
    bool alreadyRead = false;
    bool glassAleadyRead = false;
    bool isRt;
    bool isFocus = false;  // its hidden words shake
};

/// How a post looks, or a reply. Hidden words stand between <word1> and </word1>: they shake after a while, and the
/// glasses turn them gold for good.
class SNSPostLayout : public Engine::Component {
public:
    FIELD(float, paddingTop, 17);
    FIELD(float, paddingTop_AR, 17);
    FIELD(float, paddingBottom, 21);
    FIELD(float, spacing, 12);
    FIELD(Engine::Ref<Engine::Label>, bodyText);
    FIELD(Engine::Ref<Engine::Label>, bodyText_AR);
    FIELD(Engine::Ref<Engine::Image>, userIcon);
    FIELD(Engine::Ref<Engine::Image>, userIconFrame);
    FIELD(Engine::Ref<Engine::Image>, bodyBg);
    FIELD(Engine::Ref<Engine::Image>, photo);
    FIELD(Engine::Ref<Engine::Image>, photoFrame);  // about it, and above it in the scene
    FIELD(Engine::Ref<Engine::Image>, pickIcon);
    FIELD(Engine::Ref<Engine::Sprite>, pickIconOn);
    FIELD(Engine::Ref<Engine::Sprite>, pickIconOff);
    FIELD(Engine::Ref<Engine::Image>, glassIcon);
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    FIELD(Engine::Ref<Engine::Sprite>, iconFrame_normal);
    FIELD(Engine::Ref<Engine::Sprite>, iconFrame_selected);
    FIELD(Engine::Ref<Engine::Sprite>, bodyBg_normal);
    FIELD(Engine::Ref<Engine::Sprite>, bodyBg_selected);

    /// The first and the last letter of each hidden word, among those that are displayed.
    std::vector<std::pair<int, int>> wordPositions;
    std::vector<Engine::Tween> shakeTween;

    Engine::RectTransform& BodyRectTr() const { return static_cast<Engine::RectTransform&>(transform()); }
    Engine::Button* BodyButton() const { return bodyButton; }
    void ChangeSelectedState(bool selected);
    void SetPickIcon(bool canClick, bool alreadyRead);
    void SetGlassIcon(bool isShown);
    void ApplyShakeEffect();
    void StopEffect();
    void GlassSubmit();
    /// Gives the text without the marks, or as it is once the glasses have been used.
    std::string ParseTaggedWordsPositions(std::string textStr, bool glassAleadyRead);

protected:
    static constexpr Engine::Colour gold{1, 0xC9 / 255.0f, 0x26 / 255.0f};

    /// All but what only one of the two has. False for a post without words.
    bool SetBody(const SNSPostGroupModel& post);
    float SetLayout(float y, bool textExist, float minHeight, float belowPhoto);  // from there; gives where it ends
    float Top() const;
    Engine::Label* body() const;

private:
    void InsertColorTags(Engine::Label& text, Engine::Colour colour) const;

    std::string marked;  // the displayed text, with marks about hidden words
    Engine::Tween reveal;
};

class SNSPostView : public SNSPostLayout {
public:
    COMPONENT(SNSPostView)
    SNSPostView() { paddingTop_AR = 21; }
    FIELD(Engine::Ref<Engine::Label>, userNameText);
    FIELD(Engine::Ref<Engine::Label>, userNameText_AR);
    FIELD(Engine::Ref<Engine::RectTransform>, burningCounter);
    FIELD(Engine::Ref<Engine::Label>, burningCounterText);

    int burningCount = 0;  // as it is shown
    void SetView(const SNSPostGroupModel& post);
};

class SNSReplyView : public SNSPostLayout {
public:
    COMPONENT(SNSReplyView)
    FIELD(float, additionalPaddingBottom_ForPhoto, 10);
    FIELD(float, minHeight_bodyText, 98.44f);
    FIELD(float, paddingTop_Rt);                       // more, for who has shared it
    FIELD(Engine::Ref<Engine::SceneObject>, rtPanel);  // who has shared it
    FIELD(Engine::Ref<Engine::Label>, rtName);
    FIELD(Engine::Ref<Engine::Label>, rtNameAR);
    FIELD(int, rtNameFormatSpeechId);  // a line with {0} for the name

    void SetView(const SNSPostGroupModel& post);
};

/// A cell of a timeline: a post or a reply.
class SNSPostGroupView : public Engine::ListCell {
public:
    COMPONENT(SNSPostGroupView)
    FIELD(Engine::Ref<SNSPostView>, postView);
    FIELD(Engine::Ref<SNSReplyView>, replyView);
    FIELD(Engine::Ref<SNSUserIcons>, userIcons);

    Engine::Button* PostButton() const { return postView->BodyButton(); }
    Engine::Button* ReplyButton() const { return replyView->BodyButton(); }
    void ResetView(const SNSPostGroupModel& post);
    void SetView(SNSPostGroupModel& post, bool calcurateSize);
    void ChangeSelectedState(bool selected) { shown().ChangeSelectedState(selected); }
    void SetPickIcon(bool canClick, bool alreadyRead) { shown().SetPickIcon(canClick, alreadyRead); }
    void SetGlassIcon(bool isShown) { shown().SetGlassIcon(isShown); }
    void ShakeSentence() { shown().ApplyShakeEffect(); }
    void StopShakeSentence() { shown().StopEffect(); }
    void SetBurningCounterDisplay(int count);
    void GlassSubmit(SNSPostGroupModel& post);

private:
    SNSPostLayout& shown() const;
};

/// In their order.
std::vector<Vek::InvItem*> PostsOf(int timeline);
/// The picture of a post, which lies on the template that the item names.
Engine::Sprite* PhotoOf(Vek::InvItem& post);
