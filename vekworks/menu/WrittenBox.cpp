#include "vekworks/menu/WrittenBox.h"

#include "engine/input/OnScreenKeyboard.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/elements/MenuInput.h"

namespace Vek {

void WrittenBox::Open(MenuInput* input) {
    if (!input || box == input) return;
    box = input;
    Engine::OnScreenKeyboard::open();
}

void WrittenBox::Update() {
    if (!box) return;
    box->Write(Engine::OnScreenKeyboard::edited(box->GetContents()));
    if (!Engine::OnScreenKeyboard::isOpen()) std::exchange(box, nullptr)->End();
}

void WrittenBox::Close(const MenuElement* input) {
    if (!input || box != input) return;
    box = nullptr;
    Engine::OnScreenKeyboard::close();
}

void WrittenBox::CloseIn(const Menu* menu) {
    if (menu && box && box->parentMenu == menu) Close(box);
}

}
