#pragma once
#include "game/documents/DocLibrary.h"
#include "game/input/InputSourceSeeker.h"

class DocZevIndexScroller : public DocLibraryIndex {
public:
    COMPONENT(DocZevIndexScroller)
    int GetNumberOfModels() const { return int(models.size()); }

protected:
    const std::vector<int>& Ids() const override;
};

class DocZevDetail : public DocLibraryDetail {
public:
    COMPONENT(DocZevDetail)
    FIELD(Engine::Ref<Engine::Image>, picture);
    FIELD(Engine::Ref<Engine::RectTransform>, bodyPictRectTr);  // its height above the text
    void ShowDetail(const std::string& title, const std::string& body, Engine::Sprite* sprite);
};

/// The tab "library": what people tell each other. Each entry has a picture.
class DocZev : public DocLibraryTab {
public:
    COMPONENT(DocZev)
    FIELD(Engine::Ref<DocZevDetail>, detail);
    FIELD(Engine::Ref<DocZevIndexScroller>, indexScroller);
    FIELD(Engine::Ref<Engine::CanvasGroup>, KeyboardGuide);  // shows which keys scroll
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, _Pictures);

    void SetGuide();
    void ShowDetail(const std::string& title, const std::string& body, int index);

    void onEnabled() override;

protected:
    DocLibraryIndex* Index() const override { return indexScroller; }
    void Open(const DocZevModel& entry) override;
    void OnShow() override { SetGuide(); }

private:
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
};

class DocDataBaseIndexScroller : public DocLibraryIndex {
public:
    COMPONENT(DocDataBaseIndexScroller)
    int GetNumberOfIndex() const { return int(models.size()); }

protected:
    const std::vector<int>& Ids() const override;
};

class DocDataBaseDetail : public DocLibraryDetail {
public:
    COMPONENT(DocDataBaseDetail)
    /// Shows the title on one line, without the line breaks it has in the index.
    void ShowDetail(std::string title, const std::string& body);
};

/// The tab "database": established facts.
class DocDataBase : public DocLibraryTab {
public:
    COMPONENT(DocDataBase)
    FIELD(Engine::Ref<DocDataBaseDetail>, detail);
    FIELD(Engine::Ref<DocDataBaseIndexScroller>, indexScroller);

protected:
    DocLibraryIndex* Index() const override { return indexScroller; }
    void Open(const DocZevModel& entry) override;
};
