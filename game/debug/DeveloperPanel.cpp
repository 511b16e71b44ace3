/*
 * Splits the work between onFrame, which toggles the window and runs a stored button, and Draw,
 * which the listener added by Show calls. Switches and numbers are read afresh at each drawing and
 * written as soon as they are changed, while a button goes through pressed.
 */
#include "game/debug/DeveloperPanel.h"

#include <imgui.h>

#include <algorithm>
#include <filesystem>

#include "engine/input/Input.h"
#include "engine/picture/Immediate.h"
#include "engine/text/Font.h"
#include "game/common/DevelopmentBuild.h"

using namespace Engine;

namespace {

using Options = DeveloperOptions;

// Returns the first existing path of the font file marked "ja", in the order of the folders, or ""
// if there is none.
std::string japaneseFile() {
    const Font& font = Font::standard();
    const auto named = std::ranges::find(font.files, "ja", &FontFile::language);
    if (named == font.files.end()) return "";
    for (const std::string& folder : font.folders)
        if (std::filesystem::exists(folder + "/" + named->file)) return folder + "/" + named->file;
    return "";
}

/// The window's own font has only Latin letters, so this adds those that the entries need.
void addLettersFor(const std::vector<Options::Entry>& entries) {
    ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
    constexpr int latinAlone = 1;
    // The first opening finds one font and adds a second, so later openings stop here.
    if (fonts.Fonts.Size > latinAlone) return;
    static ImVector<ImWchar> ranges;  // must exist until the font has been built
    ranges.clear();
    ImFontGlyphRangesBuilder needed;
    // The Latin letters are included because the file becomes a font of its own and isn't merged
    // into the first one.
    needed.AddRanges(fonts.GetGlyphRangesDefault());
    for (const Options::Entry& entry : entries)
        for (const std::string_view text : {entry.category, entry.name})
            needed.AddText(text.data(), text.data() + text.size());
    needed.BuildRanges(&ranges);
    const std::string file = japaneseFile();
    if (!file.empty()) fonts.AddFontFromFileTTF(file.c_str(), 18, nullptr, ranges.Data);
}

}

void DeveloperPanel::onFrame() {
    // Emptied before the call, so that one press runs the button once.
    if (const Options::Button due = std::exchange(pressed, nullptr)) due();
    if (isDevelopmentBuild && Input::isKeyPressed("f10")) Show(!drawing);
}

void DeveloperPanel::Show(bool isShown) {
    // Lets onDisabled call Show(false) on a closed window, and prevents a second listener on an
    // open one.
    if (isShown == (drawing != 0)) return;
    if (isShown) {
        // GetIO, which addLettersFor uses, needs a context.
        if (ImGui::GetCurrentContext()) addLettersFor(Options::Current().Entries());
        drawing = Immediate::onDraw.add(this, [this] { Draw(); });
    } else {
        Immediate::onDraw.remove(std::exchange(drawing, 0));
    }
}

void DeveloperPanel::Draw() {
    const std::vector<Options::Entry>& entries = Options::Current().Entries();
    // The last font is the one that addLettersFor added, or the Latin one if no file was found.
    ImGui::PushFont(ImGui::GetIO().Fonts->Fonts.back());
    ImGui::SetNextWindowPos({20, 20}, ImGuiCond_FirstUseEver);
    ImGui::SetNextWindowSize({460, 560}, ImGuiCond_FirstUseEver);
    if (ImGui::Begin("Developer")) {
        // A list instead of a set, to keep the order of the table rather than sort the names.
        std::vector<std::string_view> categories;
        for (const Options::Entry& entry : entries)
            if (std::ranges::find(categories, entry.category) == categories.end())
                categories.push_back(entry.category);
        for (const std::string_view category : categories) {
            // ImGui identifies a widget by its label, so the empty category needs a text.
            if (!ImGui::CollapsingHeader(category.empty() ? "Default" : category.data(),
                                         ImGuiTreeNodeFlags_DefaultOpen))
                continue;
            // Null results aren't stored, or the entries drawn after a pressed button would erase
            // it.
            for (const Options::Entry& entry : entries)
                if (entry.category == category)
                    if (const Options::Button button = DrawEntry(entry)) pressed = button;
        }
    }
    // ImGui wants End even when Begin has returned false for a collapsed window.
    ImGui::End();
    ImGui::PopFont();
}

/// Returns the entry if it is a button that was pressed.
Options::Button DeveloperPanel::DrawEntry(const Options::Entry& entry) {
    // The name also identifies the widget, so two entries with the same name would clash within
    // the window.
    const char* name = entry.name.data();
    if (const auto* button = std::get_if<Options::Button>(&entry.does))
        return ImGui::Button(name) ? *button : nullptr;
    if (const auto* flag = std::get_if<Options::Switch>(&entry.does)) {
        bool isOn = flag->get();
        if (ImGui::Checkbox(name, &isOn)) flag->set(isOn);
    } else if (const auto* number = std::get_if<Options::Number>(&entry.does)) {
        int value = number->get();
        ImGui::SetNextItemWidth(120);
        // Writes after a change alone, so a value that hundredthsOf has cut off isn't stored
        // merely by being shown.
        if (ImGui::InputInt(name, &value)) number->set(value);
    }
    return nullptr;
}
