#pragma once

namespace Engine {
class Classes;
}

/// Makes the game's own classes known, and fills in what the framework leaves to the game. Once, before the engine
/// starts.
void registerGame();

// Each folder with a table of its own lists its classes in its Classes.cpp.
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
