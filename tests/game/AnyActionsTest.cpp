/*
 * Runs randomly written action lists in a headless game and checks that normal play returns once
 * they are stopped. One Author serves all rounds, so each draw it makes shapes what it draws
 * later. A round fills a new Cutscene, starts or skips it, lets frames pass and sometimes ends,
 * pauses or reloads lists in the middle. After every tenth round all lists are killed, blocking
 * menus are closed and the game state is compared with Normal.
 */
#include <random>

#include "TestGame.h"
#include "engine/core/Reader.h"
#include "engine/files/Assets.h"
#include "game/Classes.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"

using namespace Engine;

namespace {

/// Writes actions as the worst of authors would: any class, and anything in any field.
class Author {
public:
    explicit Author(unsigned seed) : numbers(seed) {}

    // Gives 0 to limit - 1. The limit must be above zero, as nothing can be divided by it
    // otherwise.
    int below(int limit) { return int(numbers() % unsigned(limit)); }
    // A value listed twice comes twice as often, which is how 0 and 1 are favoured among the
    // integers.
    template <class T>
    T oneOf(std::initializer_list<T> all) {
        return all.begin()[below(int(all.size()))];
    }

    void fill(Vek::Cutscene& list) {
        const auto& types = Vek::KickStarter::actionsManager()->AllActions;
        for (int i = 0, count = 1 + below(6); i < count; ++i) {
            const auto made = Vek::Action::CreateNew(types[size_t(below(int(types.size())))].fileName);
            // The fields belong to the made class, not to Action, so they are written through the
            // pointer that its own type casts to.
            write(made->type().cast(made.get()), made->type().fields());
            made->Upgrade();
            for (Vek::ActionEnd& ending : made->endings) {  // no loops: ten thousand items a frame take their time
                // Leads forward only: action 0 goes on with 1, 2 or 3, action 4 with 5, 6 or 7.
                // The number may lie past the last action. It is set after Upgrade(), so nothing
                // done there can replace it.
                ending.skipAction = i + 1 + below(3);
                ending.skipActionActual = nullptr;
                // A list that starts itself again would be a loop as well. Links to other lists
                // stay.
                if (ending.linkedCutscene == &list) ending.linkedCutscene = nullptr;
            }
            list.actions.push_back(made);
        }
    }

private:
    void write(void* object, const Fields& fields) {
        // About half of the fields keep what the class gives them, so odd values also meet
        // ordinary ones.
        for (const Field& field : fields)
            if (below(2)) write(field.in(object), *field.type());
    }
    void write(void* value, const FieldType& type) {
        using Kind = FieldType::Kind;
        switch (type.kind) {
            case Kind::Bool:
                *static_cast<bool*>(value) = below(2);
                break;
            case Kind::Int:
                *static_cast<int*>(value) = oneOf({-7, -1, 0, 0, 1, 1, 2, 3, 5, 12, 101});
                break;
            case Kind::Enumeration:  // files and parameters can't give it any other value
                // Draws 0 to 7. A number without a label leaves the old value in place.
                if (const int any = below(8); !labelOfValue(type.name, any).empty()) *static_cast<int*>(value) = any;
                break;
            case Kind::Float:
                *static_cast<float*>(value) = oneOf({-1.0f, 0.0f, 0.01f, 0.05f, 1.0f, 1e9f});
                break;
            case Kind::Text:
                *static_cast<std::string*>(value) =
                    oneOf({"", "1_1_LastTram", "[var:101]", "[param:0]", "2 % 0", "|:"});
                break;
            case Kind::Record:
                write(value, type.fields());
                break;
            case Kind::List:
                // Gives the list 0 to 3 items and then writes each of them. Records among them
                // again skip about half of their fields.
                type.resize(value, size_t(below(4)));
                for (size_t i = 0; i < type.count(value); ++i) write(type.at(value, i), *type.item());
                break;
            case Kind::Reference:
                refer(value, type);
                break;
            default:
                break;
        }
    }
    void refer(void* reference, const FieldType& type) {
        const Class* target = Classes::all().find(*type.target);
        // Null is the first choice, so the draw below has at least one entry even if nothing fits
        // or the class is unknown.
        std::vector<Object*> fitting{nullptr};
        if (target && target->isAsset) {
            for (Asset* asset : Assets::allLoaded())
                if (target->cast(asset)) fitting.push_back(asset);
        } else if (target) {
            // Goes through the Transforms to reach the objects, and asks each object for the
            // wanted class.
            for (const Transform* place : Scenes::findAll<Transform>(true))
                if (Object* found = place->object().get(*target)) fitting.push_back(found);
        }
        Object* chosen = fitting[size_t(below(int(fitting.size())))];
        // Only a known target adds anything but null to the choices, so target can be used
        // whenever something was chosen.
        type.set(reference, chosen, chosen ? target->cast(chosen) : nullptr);
    }

    std::mt19937 numbers;
};

/// Whatever authors write, the game goes on, and is the player's again once all lists are stopped. With
/// --gtest_shuffle --gtest_random_seed=N it writes other lists.
TEST(AnyActions, NeverBreakTheGame) {
    Vek::registerClasses();
    registerGame();
    // Stands before the loop so that it is destroyed after it: the folder must last as long as the
    // game that uses it.
    const OwnFolder data;
    // The options are static and would otherwise carry the choices of an earlier test into this
    // one.
    Vek::Options::optionsData.reset();
    Loop loop(
        Settings{.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true});
    ASSERT_TRUE(Scenes::open("items"));
    loop.frames(10);
    // Without shuffling, gtest gives the seed 0, so plain runs draw the same numbers.
    Author author(unsigned(testing::UnitTest::GetInstance()->random_seed()));
    for (int round = 0; round < 300; ++round) {
        auto& list = SceneObject::make("List").add<Vek::Cutscene>();
        author.fill(list);
        // The list may be gone after some frames, as its own actions can change the scene. The Ref
        // is therefore tested before each later use.
        const Ref<Vek::Cutscene> kept = &list;
        // Three of four lists are run, the fourth is skipped from its start.
        if (author.below(4))
            list.Interact();
        else
            list.Skip();
        loop.frames(author.below(12));
        if (Vek::ActionListManager* manager = Vek::KickStarter::actionListManager()) {
            // Each of these three happens in about one round of eight, independently of the
            // others, so they can also meet in one round.
            if (author.below(8) == 0) manager->EndCutscene();
            // Loads what was saved in the same moment, while lists may still be running.
            if (author.below(8) == 0) manager->LoadData(manager->GetSaveData(nullptr));
            if (author.below(8) == 0 && kept) kept->Pause();
            loop.frames(2);
        }
        // True for rounds 9, 19 and so on up to 299, which makes 30 checks.
        if (round % 10 == 9) {
            for (const int frames : {40, 2}) {  // a scene may be changing, and the next one begins with lists too
                // What waits for the end of a conversation goes on after it.
                if (Vek::PlayerInput* input = Vek::KickStarter::playerInput()) input->EndConversation();
                if (Vek::ActionListManager* manager = Vek::KickStarter::actionListManager()) manager->KillAllLists();
                loop.frames(frames);
            }
            // Ends the test here if there is no state handler, because the comparison below goes
            // through this pointer.
            ASSERT_TRUE(Vek::KickStarter::stateHandler());
            // The player leaves what a list has opened, such as a box.
            for (Vek::Menu* menu : Vek::PlayerMenus::GetMenus())
                if (menu->IsBlocking()) menu->TurnOff(false);
            // Lets the menus that were just turned off have their effect on the state before it is
            // read.
            loop.frames(2);
            EXPECT_EQ(Vek::KickStarter::stateHandler()->gameState(), Vek::GameState::Normal) << round;
        }
        if (kept) destroy(&kept->object());
    }
    Vek::Options::optionsData.reset();  // the next test's player has chosen nothing yet
}

}
