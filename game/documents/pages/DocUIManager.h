#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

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
    FIELD(std::vector<Engine::Ref<Engine::Template>>, template_memos);  // for a document's line; its id picks one
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, doc_pages);    // the left and the right one
    FIELD(int, doc_page_line_max, 4);                                   // lines on each of them
    FIELD(Engine::Ref<Engine::Template>, template_photo_base);
    FIELD(Engine::Ref<Engine::RawImage>, people_bustup);
    FIELD(Engine::Ref<Engine::Texture>, texture_alpha);  // the picture while there are no people yet
    FIELD(Engine::Ref<Vek::ActionListAsset>, docOpen);   // run until the player knows the notebook

    enum Tab { NoTab, Documents, People, ThirdTab };
    void viewDoc(int idx);  // opens that Tab

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void ListenToButtons();
    bool isInit = false;

    // ---- Tabs
    struct TabParts {
        Tab tab;
        Engine::Button* button;
        Engine::CanvasGroup* panel;
    };
    std::array<TabParts, 3> Tabs() const;
    void ShowPanel(int idx);
    void btnSet(int idx);  // shows its button as chosen
    int now_idx = NoTab;   // the open one

    // ---- The cover (panelParapara)
    /// Makes a change behind the cover, which then stays for this many seconds.
    void Change(float seconds, std::function<void()> whatLiesBehind);
    Engine::Routine Uncover(float seconds);

    // ---- Documents
    void TurnPage(int step);
    void loadDoc();  // fills the open double page
    void pageLineAdd(Vek::InvItem& item, Engine::SceneObject* page);
    void ShowDetail(Vek::InvItem& item);
    int doc_now_page_idx = 0;  // the open double page, counted from 0

    // ---- People
    void loadPeople(const std::vector<Vek::InvItem*>& items);
    void showPeopleSet(Vek::InvItem& item);
};
