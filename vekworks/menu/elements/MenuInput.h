#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// A line to write in. Data calls it "Vek.MenuInput": the screens have another class of that name.
class MenuInput : public MenuElement {
public:
    static constexpr const char* className = "Vek.MenuInput";
    const Engine::Class& type() const override { return Engine::classOf<MenuInput>(); }

    const std::string& GetContents() const { return label; }
    void SetLabel(const std::string& newLabel) { label = newLabel; }

protected:
    std::string label;
};

}
