#pragma once
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/ClassOf.h"
#include "engine/core/Reader.h"
#include "engine/text/Font.h"

/// The font of the sample case, for tests without a running engine.
class StandardFont {
public:
    StandardFont() {
        std::ifstream file(SOURCE_DIR "/content/fonts/standard.json");
        Engine::Reader reader("fonts/standard");
        reader.readFields(&font, Engine::fieldsOf<Engine::Font>(), Engine::Json::parse(file), {"class"});
        Engine::Font::setStandard(&font);
    }
    ~StandardFont() { Engine::Font::setStandard(nullptr); }

private:
    Engine::Font font;
};
