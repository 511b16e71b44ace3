#pragma once
#include "engine/ui/Label.h"
#include "game/documents/DocList.h"
#include "game/documents/DocTab.h"
#include "game/loading/LatePicture.h"

// Two optional pages: pictures and a diary, newest first.

struct DocPictureModel {
    float cellSize = 0;  // its height, once measured
    std::string pictureKey, body;
    int order = 0;
};

class DocPictureCellView : public Engine::ListCell {
public:
    COMPONENT(DocPictureCellView)
    FIELD(Engine::Ref<Engine::Image>, pictureImage);
    FIELD(Engine::Ref<Engine::Label>, bodyText);
    FIELD(Engine::Ref<Engine::Label>, bodyTextAR);
    void SetView(const std::string& pictureKey, const std::string& body);

private:
    void SetLayout(Engine::Label& words);
    LatePicture picture;
};

class DocPictureScroller : public DocList<DocPictureModel, DocPictureCellView> {
public:
    COMPONENT(DocPictureScroller)
    void SetContent();

protected:
    void Fill(DocPictureCellView& cell, int row) override;
    void Translate() override { SetContent(); }
    float rowSize(Engine::ListView& /*list*/, int row) override { return models[size_t(row)].cellSize; }

private:
    bool calcurateCellSize = true;  // see Lists::ReloadMeasured
};

class DocPicture : public DocTab {
public:
    COMPONENT(DocPicture)
    FIELD(Engine::Ref<DocPictureScroller>, scroller);
    void Init();
    void ShowTab();
};

struct DocDiaryModel {
    std::string title, body;
    int order = 0;
};

class DocDiaryCellView : public Engine::ListCell {
public:
    COMPONENT(DocDiaryCellView)
    FIELD(Engine::Ref<Engine::Label>, titleText);
    FIELD(Engine::Ref<Engine::Label>, titleTextAR);
    FIELD(Engine::Ref<Engine::Label>, bodyText);
    FIELD(Engine::Ref<Engine::Label>, bodyTextAR);
    void SetView(const std::string& title, const std::string& body);
};

class DocDiaryScroller : public DocList<DocDiaryModel, DocDiaryCellView> {
public:
    COMPONENT(DocDiaryScroller)
    void SetView();

protected:
    void Fill(DocDiaryCellView& cell, int row) override;
    void Translate() override { SetView(); }
};

class DocDiary : public DocTab {
public:
    COMPONENT(DocDiary)
    FIELD(Engine::Ref<DocDiaryScroller>, scroller);
    void Init();
    void ShowTab();
};
