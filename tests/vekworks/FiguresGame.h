/*
 * Builds a room from JSON with Ida and optional others, and gives tests their NPC components and
 * the distances between them. The base class takes the content first. Then the initializer of
 * `ida` opens the room, so the body of a test finds a running scene.
 */
#pragma once
#include "ListGame.h"
#include "engine/frame/Time.h"
#include "vekworks/character/Player.h"

namespace Vek {

/// A room with a character, "Ida", and optional other objects.
class FiguresGame : public VekGame {
public:
    /// `fields` belong to the NPC component.
    static std::string figure(const std::string& name, const std::string& fields = "",
                              const std::string& more = "") {
        return filled(R"({"name": "$1", "components": [{"class": "NPC", $2}, $3]})", name, fields, more);
    }
    explicit FiguresGame(const std::string& fields = "", const std::string& objects = "", const Content& more = {},
                         const std::string& settings = "")
        : VekGame(with(more, listed({figure("Ida", fields), objects})), settings) {}
    // The time scale is static and would otherwise carry over to the next test in the process.
    ~FiguresGame() { Engine::Time::setScale(1); }

    NPC& the(const char* name) { return *Engine::Scenes::findObject(name)->get<NPC>(); }
    NPC& ida = begin();

    static Engine::Vector3 place(const Engine::Component& one) { return one.transform().position(); }
    static float between(const Engine::Component& one, const Engine::Component& other) {
        return glm::distance(place(one), place(other));
    }

private:
    // Clears both records after the first three frames, so that what start-up logged doesn't count
    // in the test.
    NPC& begin() {
        open("Room");
        frames(3);
        messages.clear();
        complaints.clear();
        return the("Ida");
    }
    static Content with(Content content, const std::string& objects) {
        content.emplace_back("scenes/Room.json", scene(objects));
        return content;
    }
};

}
