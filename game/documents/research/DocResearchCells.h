#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ListView.h"
#include "game/documents/DocMarks.h"
#include "game/documents/EnlargedPicture.h"

/// One row in a photo's notes.
struct DocResearchModel {
    std::string title;
    std::string body;  // see ResearchNotes; in the player's language
    int order = 0;
    float cellSize = 0;  // its height
    bool isView = false;
    int invID = 0;
    std::string tag;  // the kind of row
    bool cellSizeCalcurated = false;
    bool alreadyRead = false;  // it was read before the list was opened
};

/// Surrounds a row while it is marked.
class DocResearchFocus : public PulsingArrows {
public:
    COMPONENT(DocResearchFocus)
    FIELD(Engine::Ref<Engine::Selectable>, _selectable);

    Engine::Selectable* Selectable() const { return _selectable; }

    void onFrame() override { Show(IsMarked(object())); }
};

/// The base of all kinds of rows.
class ResearchCellView : public Engine::ListCell {
public:
    /// With calcurateSize, it also stores its height in the model.
    virtual void SetView(DocResearchModel& model, bool calcurateSize) = 0;
    virtual void SetNewIconVisible(bool /*visible*/) {}
    virtual void ViewSelected() {}
};

class DocResearchCellViewTitle : public ResearchCellView {
public:
    COMPONENT(DocResearchCellViewTitle)
    FIELD(Engine::Ref<Engine::Label>, _rubyText);
    FIELD(Engine::Ref<Engine::Label>, _textAR);
    void SetView(DocResearchModel& model, bool calcurateSize) override;
};

/// A plain note, whose layout determines its height.
class DocResearchCellViewTxt : public ResearchCellView {
public:
    COMPONENT(DocResearchCellViewTxt)
    FIELD(Engine::Ref<Engine::Label>, _rubyText);
    FIELD(Engine::Ref<Engine::Label>, _textAR);
    FIELD(Engine::Ref<Engine::RectTransform>, _cellRectTransform);  // has a layout
    FIELD(Engine::Ref<Engine::RectTransform>, _textRectTransform);
    FIELD(Engine::Ref<DocResearchFocus>, _docResearchFocus);
    FIELD(Engine::Ref<Engine::SceneObject>, newIcon);

    void SetView(DocResearchModel& model, bool calcurateSize) override;
    void SetNewIconVisible(bool visible) override;
    void ViewSelected() override;
    void onDisabled() override;

protected:
    Engine::Label* Write(const std::string& text);
    void Measure(DocResearchModel& model) const;
};

/// A statement, on a plate for one or several lines.
class DocResearchCellViewSp : public DocResearchCellViewTxt {
public:
    COMPONENT(DocResearchCellViewSp)
    void SetView(DocResearchModel& model, bool calcurateSize) override;
};

/// A picture and its caption.
class DocResearchCellViewImg : public DocResearchCellViewTxt {
public:
    COMPONENT(DocResearchCellViewImg)
    FIELD(Engine::Ref<DocResearchSendPictureInfo>, _info);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);

    DocResearchSendPictureInfo* _Info() const { return _info; }
    void SetView(DocResearchModel& model, bool calcurateSize) override;

private:
    LatePicture picture;
};
