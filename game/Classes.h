#pragma once

namespace Engine {
class Classes;
}

/// Registers the game's own classes and fills in the hooks that the framework leaves to the game. Call it once,
/// before the engine starts.
void registerGame();

// Each of these is defined in the Classes.cpp of its folder, which lists the folder's classes.
void registerGameActions(Engine::Classes& classes);
void registerGameSpeech(Engine::Classes& classes);
void registerTexts(Engine::Classes& classes);
void registerEffects(Engine::Classes& classes);
void registerUi(Engine::Classes& classes);
void registerHud(Engine::Classes& classes);
void registerGlasses(Engine::Classes& classes);
void registerFinds(Engine::Classes& classes);
void registerPlayer(Engine::Classes& classes);
void registerQuests(Engine::Classes& classes);
void registerGameInput(Engine::Classes& classes);
void registerConversation(Engine::Classes& classes);
void registerSNS(Engine::Classes& classes);
void registerDocuments(Engine::Classes& classes);
void registerOptions(Engine::Classes& classes);
void registerTitle(Engine::Classes& classes);
void registerDebug(Engine::Classes& classes);
