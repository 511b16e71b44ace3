#include "game/title/ChapterJumps.h"

#include <algorithm>
#include <filesystem>

#include "engine/frame/Stream.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventTrigger.h"
#include "game/common/DevelopmentBuild.h"
#include "game/common/Show.h"
#include "game/input/VekInputBridge.h"
#include "game/title/TitleManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

using namespace Engine;

namespace {

constexpr const char* debugRoom = "9_99_DebugRoom_2";

/// The scenes in which the chapters of each episode begin, where the scene alone identifies the chapter.
const std::vector<int> scenesOfChapters[] = {{5, 6, 7, 8, 22, 15, 19, 18, 27, 30, 31, 32, 232, 39, 40, 43},
                                             {47, 50, 52, 54, 58, 61, 78, 65, 79, 69, 72, 80, 74, 75, 76},
                                             {124, 128, 131, 133, 137, 140, 150, 145, 153, 156, 157, 160},
                                             {85, 89, 92, 94, 98, 101, 106, 111, 114, 117, 118, 120},
                                             {163, 167, 170, 172, 176, 179, 184, 189, 192, 195, 196, 199},
                                             {202, 241, 205, 257, 242, 210, 215, 243, 262, 221, 225, 276, 277}};

int countEpisodes() {
    const CatchUpData* data = CatchUpData::Load();
    return data ? int(data->episodes.size()) : 0;
}

/// The names of an episode's chapters.
std::vector<std::string> sectionsOf(int episode) {
    std::vector<std::string> names;
    if (episode >= 0 && episode < countEpisodes())
        for (const CatchUpData::Chapter& chapter : CatchUpData::Load()->episodes[size_t(episode)].chapters)
            names.push_back(chapter.section);
    return names;
}

void fill(Dropdown& dropdown, const std::vector<std::string>& texts) {
    dropdown.options.clear();
    for (const std::string& text : texts) dropdown.options.push_back({text});
    dropdown.value = 0;
}

}

void ChapterJumps::Begin() {
    if (!isDevelopmentBuild) return Show(btnDebug, false);
    ConnectPanel();
    FillDropdowns();
    BuildJumps();
}

void ChapterJumps::ConnectPanel() {
    const auto isIdle = [this] { return !title.isLeaving && !IsOpen(); };
    const auto on = [this](Button* button, auto isAccepted, std::function<void()> act) {
        if (button) Stream(button->onClick).filter(isAccepted).throttle(1).listen(&title, std::move(act));
    };
    const auto always = [] { return true; };
    on(btnDebug, isIdle, [this] { ShowPanel(true); });
    on(btnDebugClose, always, [this] { ShowPanel(false); });
    on(btnDebugOpen, always, [this] { DebugClickProc(); });
    on(btnDebugOP, isIdle, [this] { title.Leave(title.btnStartProc); });
}

void ChapterJumps::ShowPanel(bool isOpen) {
    if (canvasDebug) {
        canvasDebug->alpha = isOpen ? 1 : 0;
        canvasDebug->interactable = canvasDebug->blocksPointer = isOpen;
    }
    VekInputBridge::ChangeMap(isOpen ? "Debug" : "Title", &title);
    if (isOpen && dropdownWa) dropdownWa->select();
}

void ChapterJumps::FillDropdowns() {
    if (!dropdownScene || !dropdownWa || !dropdownSyo) return;
    std::vector<std::string> scenes, episodes;
    if (title.sceneData)
        for (const Entity_SceneData::Param* row : title.sceneData->InOrder())
            if (row->debug_view == 1) scenes.push_back(row->scenename);
    for (int episode = 1; episode <= countEpisodes(); ++episode) episodes.push_back(std::to_string(episode) + "話");
    fill(*dropdownScene, scenes);
    fill(*dropdownWa, episodes);
    fill(*dropdownSyo, sectionsOf(0));
    dropdownWa->onChanged.add(&title, [this](int episode) { fill(*dropdownSyo, sectionsOf(episode)); });
}

Button* ChapterJumps::AddJump(const std::string& label, std::function<void()> jump) {
    SceneObject& made = debugButtonTemplate->make(&transformTitleDebug->object());
    if (auto* text = made.getBelow<Label>(true)) text->text = label;
    auto* button = made.getBelow<Button>(true);
    if (button) Stream(button->onClick).throttle(1).listen(&title, std::move(jump));
    return button;
}

void ChapterJumps::BuildJumps() {
    if (!transformTitleDebug || !debugButtonTemplate) return;
    for (int episode = 0; episode < countEpisodes(); ++episode) {
        AddJump(debugRoom, [this] { JumpToDebugRoom(); });
        const std::vector<std::string> sections = sectionsOf(episode);
        for (int chapter = 0; chapter < int(sections.size()); ++chapter) {
            const std::string label = std::to_string(episode + 1) + "話 " + sections[size_t(chapter)];
            const Button* button = AddJump(
                label, [this, episode, chapter, bound = int(sections.size())] { JumpTo(episode, chapter, bound); });
            if (!button) continue;
            SceneObject* made = &button->object();
            if (!debugFirstButton) debugFirstButton = made;
            EventTrigger::of(*made).onSelect.add(&title, [this, made] { CenterOnItem(made); });
        }
    }
}

void ChapterJumps::CenterOnItem(SceneObject* obj) {
    const auto* item = obj ? dynamic_cast<RectTransform*>(&obj->transform()) : nullptr;
    if (!item || !debugScrollRect || !debugScrollRect->content) return;
    Canvas::updateAll();
    const Transform& view = debugScrollRect->transform();
    const auto middle = [&view](const Transform& place) {
        const auto corners = static_cast<const RectTransform&>(place).worldCorners();
        return view.toLocal((corners[0] + corners[2]) * 0.5f).y;
    };
    RectTransform& content = *debugScrollRect->content;
    const Vector2 now = content.anchoredPosition();
    content.setAnchoredPosition({now.x, std::max(now.y + middle(view) - middle(*item), 0.0f)});
}

// ---- Jumps

/// `bound` is the number of chapters in the selected episode's list. On purpose it also limits the earlier
/// episodes.
void ChapterJumps::JumpTo(int episode, int chapter, int bound) {
    Vek::KickStarter::stateHandler().SetMenuSystem(true);
    for (int before = 0; before < episode; ++before)
        for (int i = 0; i < bound; ++i) title.Run(before, i, false);
    for (int i = 0; i <= chapter; ++i) title.Run(episode, i, i == chapter);
}

void ChapterJumps::DebugClickProc() {
    if (isDevelopmentBuild && dropdownWa && dropdownSyo)
        JumpTo(dropdownWa->value, dropdownSyo->value, int(dropdownSyo->options.size()));
}

void ChapterJumps::JumpToDebugRoom() {
    Vek::KickStarter::stateHandler().SetMenuSystem(true);
    constexpr int last = int(std::size(CatchUp::chapters)) - 1;
    for (int episode = 0; episode < last; ++episode)
        for (int chapter = 0; chapter < CatchUp::chapters[episode]; ++chapter) title.Run(episode, chapter, false);
    title.Run(last, 0, false);
    title.GotoScene(debugRoom);
}

std::pair<int, int> ChapterJumps::GetDropdownValuesForSceneId(int sceneId) const {
    for (int episode = 0; episode < int(std::size(scenesOfChapters)); ++episode) {
        const std::vector<int>& scenes = scenesOfChapters[episode];
        const auto found = std::ranges::find(scenes, sceneId);
        if (found != scenes.end()) return {episode, int(found - scenes.begin())};
    }
    return {-1, -1};
}

bool ChapterJumps::SetWaSyo(const std::string& path) {
    if (!title.sceneData || !dropdownWa || !dropdownSyo) return false;
    const Entity_SceneData::Param* row = title.sceneData->Find(std::filesystem::path(path).stem().string());
    const auto [episode, chapter] = row ? GetDropdownValuesForSceneId(row->ID) : std::pair(-1, -1);
    if (episode < 0 || chapter < 0) return false;
    dropdownWa->change(episode);
    dropdownSyo->value = chapter;
    return true;
}
