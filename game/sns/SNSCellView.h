#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"

/// A post on the older screen of the social network (SNSManager.h).
struct SNSData {
    int invId = 0;
    bool isSelected = false;
    float cellSize = 0;  // its height, once measured
    std::string someText;
    std::string name;  // of the author
    bool isReply = false;
    bool isRight = false;
    std::string title;  // the item's label
    Engine::Ref<Engine::Sprite> photo;
    bool isTalk = false;  // a tap starts a talk
};

/// A row with a post. Replies have a template of their own, an SNSReplyRight.
class SNSCellView : public Engine::ListCell {
public:
    COMPONENT(SNSCellView)
    FIELD(Engine::Ref<Engine::Label>, tweet);
    FIELD(Engine::Ref<Engine::Label>, account);
    FIELD(Engine::Ref<Engine::Image>, backgroundImage);
    FIELD(Engine::Colour, selectedColor);
    FIELD(Engine::Colour, unselectedColor);
    FIELD(Engine::Ref<Engine::Sprite>, selectedImage);
    FIELD(Engine::Ref<Engine::Sprite>, unselectedImage);
    FIELD(Engine::Ref<Engine::RectTransform>, body_panel);  // its height depends on its content
    FIELD(Engine::Ref<Engine::RectTransform>, image_panel);
    FIELD(Engine::Ref<Engine::Button>, btn);
    FIELD(Engine::Ref<Engine::RectTransform>, cellTrans);  // its direct children determine the height of the cell,
    FIELD(float, rectOffset);                              // together with the text and this offset
    FIELD(Engine::Ref<Engine::Image>, photo);
    FIELD(Engine::Ref<Engine::Image>, talk);

    Engine::Listening click;  // while it is shown

    void SetData(SNSData& data, bool calculateLayout);
    void RefreshCellView();  // adapts heights and selection to the same data
    void onRefresh() override { RefreshCellView(); }
    void onDisabled() override { click.stop(); }

private:
    SNSData* _data = nullptr;
};

class SNSReplyRight : public SNSCellView {
public:
    COMPONENT(SNSReplyRight)
};
