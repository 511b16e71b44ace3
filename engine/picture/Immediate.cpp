#include "engine/picture/Immediate.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Painter.h"

namespace Engine {

Event<> Immediate::onDraw;

namespace {

Painter* presentPainter = nullptr;  // set during the immediate pass
bool hasWindows = false;            // ImGui was used in this frame
Matrix fromUpperLeft{1};
std::unique_ptr<Texture> letters;
Shape shape;

constexpr std::pair<ImGuiKey_, const char*> keys[] = {
    {ImGuiKey_Tab, "tab"},
    {ImGuiKey_LeftArrow, "left"},
    {ImGuiKey_RightArrow, "right"},
    {ImGuiKey_UpArrow, "up"},
    {ImGuiKey_DownArrow, "down"},
    {ImGuiKey_Home, "home"},
    {ImGuiKey_End, "end"},
    {ImGuiKey_Delete, "delete"},
    {ImGuiKey_Backspace, "backspace"},
    {ImGuiKey_Space, "space"},
    {ImGuiKey_Enter, "return"},
    {ImGuiKey_Escape, "escape"},
    {ImGuiKey_PageUp, "pageup"},
    {ImGuiKey_PageDown, "pagedown"},
    {ImGuiKey_A, "a"},
    {ImGuiKey_C, "c"},
    {ImGuiKey_V, "v"},
    {ImGuiKey_X, "x"},
};

void beginWindows(Vector2 size) {
    if (!ImGui::GetCurrentContext()) {
        ImGui::CreateContext();
        ImGui::GetIO().IniFilename = nullptr;
        for (const auto& [key, name] : keys) ImGui::GetIO().KeyMap[key] = key;
    }
    ImGuiIO& io = ImGui::GetIO();
    if (!letters || !io.Fonts->IsBuilt()) {
        unsigned char* pixels;
        int width, height;
        io.Fonts->GetTexDataAsAlpha8(&pixels, &width, &height);
        letters = std::make_unique<Texture>(width, height, TextureFormat::Alpha, pixels);
        io.Fonts->SetTexID(letters.get());
    }
    io.DisplaySize = {size.x, size.y};
    io.DeltaTime = std::max(Time::unscaledDelta(), 1e-4f);
    const Vector2 mouse = Input::mousePosition();
    io.MousePos = {mouse.x, size.y - mouse.y};
    const Input::ForWindows& input = Input::forWindows();
    for (int button = 0; button < 3; ++button) io.MouseDown[button] = input.isMouseDown(button);
    io.MouseWheel = input.wheel.y;
    for (const auto& [key, name] : keys) io.KeysDown[key] = input.isKeyDown(name);
    io.KeyCtrl = input.isKeyDown("left ctrl") || input.isKeyDown("right ctrl");
    io.KeyShift = input.isKeyDown("left shift") || input.isKeyDown("right shift");
    io.AddInputCharactersUTF8(input.text.c_str());
    ImGui::NewFrame();
}

void paint(const ImDrawList& list) {
    std::vector<Vertex> vertices;
    for (const ImDrawVert& from : list.VtxBuffer) {
        const auto part = [&](int shift) { return float(from.col >> shift & 255) / 255; };
        const Colour colour{part(IM_COL32_R_SHIFT), part(IM_COL32_G_SHIFT), part(IM_COL32_B_SHIFT),
                            part(IM_COL32_A_SHIFT)};
        vertices.push_back({{from.pos.x, from.pos.y, 0}, {from.uv.x, from.uv.y}, packed(colour)});
    }
    for (const ImDrawCmd& command : list.CmdBuffer) {
        if (command.UserCallback) continue;
        const ImDrawIdx* first = list.IdxBuffer.Data + command.IdxOffset;
        const std::vector<uint32_t> indices(first, first + command.ElemCount);
        shape.clear();
        shape.triangles(static_cast<const Texture*>(command.GetTexID()), vertices, indices);
        const ImVec4 clip = command.ClipRect;
        presentPainter->pushClip(fromUpperLeft, {clip.x, clip.y, clip.z - clip.x, clip.w - clip.y});
        presentPainter->draw(shape, fromUpperLeft);
        presentPainter->pop();
    }
}

}

void Immediate::draw(Painter& to) {
    hasWindows = !onDraw.isEmpty();
    if (!hasWindows) return;
    presentPainter = &to;
    const Vector2 size = presentPainter->targetSize();
    fromUpperLeft = Matrix(1);
    fromUpperLeft[1][1] = -1;
    fromUpperLeft[3][1] = size.y;
    beginWindows(size);
    onDraw.raise();
    ImGui::ErrorCheckEndFrameRecover(nullptr);  // closes what a listener has left open as it threw
    ImGui::Render();
    for (const ImDrawList* list :
         std::span(ImGui::GetDrawData()->CmdLists, size_t(ImGui::GetDrawData()->CmdListsCount)))
        paint(*list);
    presentPainter = nullptr;
}

Painter* Immediate::painter() {
    return presentPainter;
}

void Immediate::end() {
    onDraw.clear();
    letters.reset();
    hasWindows = false;
    if (ImGui::GetCurrentContext()) ImGui::DestroyContext();
}

void Immediate::picture(Rect place, const Sprite& sprite, Colour tint) {
    const Texture* texture = sprite.picture();
    if (!presentPainter || !texture) return;
    const Rect uv = sprite.uv();
    const float uvRight = uv.x + uv.width, uvTop = uv.y + uv.height;
    const float right = place.x + place.width, bottom = place.y + place.height;
    const PackedColour colour = packed(tint);
    presentPainter->draw(texture,
                         {{{place.x, bottom, 0}, {uv.x, uv.y}, colour},
                          {{place.x, place.y, 0}, {uv.x, uvTop}, colour},
                          {{right, place.y, 0}, {uvRight, uvTop}, colour},
                          {{right, bottom, 0}, {uvRight, uv.y}, colour}},
                         fromUpperLeft);
}

void Immediate::fill(Rect place, Colour colour) {
    picture(place, GraphicsDevice::white(), colour);
}

void Immediate::line(Vector2 from, Vector2 to, Colour colour, float width) {
    const Vector2 way = to - from;
    const float length = glm::length(way);
    if (!presentPainter || length <= 0) return;
    const Vector2 side = Vector2(-way.y, way.x) * (width / 2 / length);
    const PackedColour ink = packed(colour);
    const auto corner = [&](Vector2 at) { return Vertex{{at, 0}, {0, 0}, ink}; };
    presentPainter->draw(nullptr, {corner(from - side), corner(from + side), corner(to + side), corner(to - side)},
                         fromUpperLeft);
}

bool Immediate::covers(Vector2 position) {
    if (!hasWindows) return false;
    const ImVec2 place(position.x, ImGui::GetIO().DisplaySize.y - position.y);
    return std::ranges::any_of(ImGui::GetCurrentContext()->Windows, [&](const ImGuiWindow* window) {
        return window->Active && !window->Hidden && !(window->Flags & ImGuiWindowFlags_NoMouseInputs) &&
               window->Rect().Contains(place);
    });
}
bool Immediate::hasKeyboard() {
    return hasWindows && ImGui::GetIO().WantCaptureKeyboard;
}

}
