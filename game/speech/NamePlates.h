#pragma once
#include <string>

#include "engine/ui/Image.h"

namespace Vek {
class Char;
}

/// What speakers' names stand on. Three characters, identified by their original names, have their own. Each bubble has one
/// for each direction of reading.
class NamePlates {
public:
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_merel);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_olwen);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_darsk);
    FIELD(Engine::Ref<Engine::Sprite>, name_bg_other);
    FIELD(std::string, name_merel);
    FIELD(std::string, name_olwen);
    FIELD(std::string, name_darsk);
    FIELD(Engine::Ref<Engine::Image>, name_bg_left);
    FIELD(Engine::Ref<Engine::Image>, name_bg_right);
    FIELD(Engine::Ref<Engine::Image>, name_ar_bg_left);
    FIELD(Engine::Ref<Engine::Image>, name_ar_bg_right);

    void SetNameBg(Vek::Char* speaker, Engine::Image* name_bg, Engine::Image* name_bg_ar) const;

private:
    Engine::Sprite* PlateOf(const std::string& name) const;
};
