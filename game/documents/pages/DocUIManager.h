#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Engine {
class Template;
}
namespace Vek {
class ActionListAsset;
class InvItem;
class Menu;
}

/// An older version of the notebook, for scenes that include it: documents on double pages that can be turned,
/// people, and a third tab. It opens with the menu "Doc" and shows all texts untranslated.
class DocUIManager : public Engine::Component {
public:
    COMPONENT(DocUIManager)
    FIELD(Engine::Ref<Engine::Button>, btnDoc);
    FIELD(Engine::Ref<Engine::Button>, btnPeople);
    FIELD(Engine::Ref<Engine::Button>, btnZev);
    FIELD(Engine::Ref<Engine::Button>, btnPageBack);
    FIELD(Engine::Ref<Engine::Button>, btnPageNext);
    FIELD(Engine::Ref<Engine::Button>, btnDetailClose);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelDoc);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelPeople);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelZEV);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelParapara);  // an animation of turning pages that hides changes
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelDocDetail);
    FIELD(Engine::Ref<Engine::Sprite>, button_on);
    FIELD(Engine::Ref<Engine::Sprite>, button_off);
    FIELD(Engine::Ref<Engine::SceneObject>, people_list_container);
    FIELD(std::vector<Engine::Ref<Engine::Label>>, people_memo_container);  // text lines
    FIELD(Engine::Ref<Engine::Label>, people_name);
    FIELD(Engine::Ref<Engine::Label>, people_age);
    FIELD(Engine::Ref<Engine::Label>, people_job);
    FIELD(Engine::Ref<Engine::Label>, doc_detail_title);
    FIELD(Engine::Ref<Engine::Label>, doc_detail_detail);
    FIELD(std::vector<Engine::Ref<Engine::Template>>, template_memos);  // for lines of a page, used in turn
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, doc_pages);    // of a double page
    FIELD(int, doc_page_line_max, 4);
    FIELD(Engine::Ref<Engine::Template>, template_photo_base);
    FIELD(Engine::Ref<Engine::RawImage>, people_bustup);
    FIELD(Engine::Ref<Engine::Texture>, texture_alpha);  // the picture while there are no people yet
    FIELD(Engine::Ref<Vek::ActionListAsset>, docOpen);   // run until the player knows the notebook

    void viewDoc(int idx);  // 1 documents, 2 people, 3 the third tab

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void ListenToButtons();
    Engine::CanvasGroup* panel(int idx) const;
    void closeView(int idx);
    void btnSet(int idx);
    void TurnPage(int step);
    /// Makes a change behind the cover, which then stays for this many seconds.
    void Change(float seconds, std::function<void()> whatLiesBehind);
    Engine::Routine Uncover(float seconds);

    void loadDoc(int page);
    void pageLineAdd(Vek::InvItem& item);
    void ShowDetail(Vek::InvItem& item);
    void loadPeople(const std::vector<Vek::InvItem*>& items);
    void showPeopleSet(Vek::InvItem& item);
    void addPeopleLine(const std::string& addText);

    bool isInit = false;
    int now_idx = 0;
    int doc_page_idx = 0, doc_page_line_idx = 0;  // position of the next line on a double page
    int doc_now_page_idx = 0;
    size_t people_line_idx = 0;
    std::vector<int> readItems;  // ids of the document items
};
