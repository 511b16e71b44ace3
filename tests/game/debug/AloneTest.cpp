#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>
#include <functional>
#include <map>

#include "engine/core/ClassNames.h"
#include "engine/input/Input.h"
#include "game/Classes.h"
#include "vekworks/VekGame.h"

using namespace Engine;

namespace {

/// The class of the components that a field refers to; null for other fields.
const Class* targetOf(const Field& field) {
    const bool isList = field.type()->kind == FieldType::Kind::List;
    const FieldType& type = isList ? *field.type()->item() : *field.type();
    const Class* target = type.kind == FieldType::Kind::Reference ? Classes::all().find(*type.target) : nullptr;
    return target && !target->isAsset && target->make ? target : nullptr;
}

/// Objects for a scene, with one of each component that a class needs.
class FieldsOf {
public:
    /// Its component is on "Page/Part", and refers to others by all fields that `isSet` accepts.
    using IsSet = std::function<bool(const Field&)>;
    FieldsOf(const Class& type, const IsSet& isSet) {
        const std::string part = component(type, isSet);
        text = filled(R"({"name": "Page", "components": [{"class": "Canvas"}], "children": [{"name": "Part",
            "components": [$1]})",
                      part);
        for (const auto& [name, made] : others)
            text += filled(R"(, {"name": "$1", "components": [$2]})", name, made);
        text += "]}";
    }
    std::string text;

private:
    std::string component(const Class& type, const IsSet& isSet) {
        std::string fields;
        for (const Field& field : type.fields()) {
            const Class* target = targetOf(field);
            if (!target || !(field.isNeeded || isSet(field))) continue;
            if (others.try_emplace(target->name).second)
                others[target->name] = component(*target, [](const Field&) { return false; });
            const bool isList = field.type()->kind == FieldType::Kind::List;
            fields += filled(isList ? R"(, "$1": ["Page/$2"])" : R"(, "$1": "Page/$2")", field.name, target->name);
        }
        const bool isPlace = std::string_view(type.name).ends_with("Transform");
        return filled(isPlace ? R"({"class": "$1"$2})" : R"({"class": "RectTransform"}, {"class": "$1"$2})",
                      type.name, fields);
    }
    std::map<std::string, std::string> others;
};

const char* tried = "";  // for whoever has to find out what crashed

void tryOut(Vek::VekGame& game, const std::string& parts) {
    game.write("scenes/Room.json", Vek::VekGame::scene(parts));
    game.open("Room");
    game.frames(2);
    for (const bool isDown : {true, false}) {
        Input::feedKey("return", isDown);
        Input::feedTouch(0, isDown ? Touch::Phase::Began : Touch::Phase::Ended, {640, 360});
        game.frames();
    }
    if (SceneObject* part = Scenes::findObject("Page/Part"))
        for (const bool isOn : {false, true}) part->setActive(isOn);
    game.frames();
}

}

/// Authors leave fields out. Whatever a component lacks, the game goes on.
TEST(Alone, NoComponentNeedsMoreThanItSays) {
    expectWarning();
    const auto before = std::signal(SIGSEGV, [](int) {
        std::fprintf(stderr, "%s crashed\n", tried);
        std::_Exit(1);
    });
    Vek::VekGame game;
    registerGame();
    for (const auto& [name, type] : classNames()) {
        const std::unique_ptr<Object> made = type->make ? type->make() : nullptr;
        if (!dynamic_cast<Component*>(made.get())) continue;
        tried = type->name;
        tryOut(game, FieldsOf(*type, [](const Field&) { return false; }).text);
        for (const Field& missing : type->fields())
            if (targetOf(missing) && !missing.isNeeded)
                tryOut(game, FieldsOf(*type, [&](const Field& field) { return &field != &missing; }).text);
    }
    std::signal(SIGSEGV, before);
}
