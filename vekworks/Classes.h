/*
 * Declares the single entry point that makes classes known by name, along with the per-folder
 * functions it calls, all of which add to the same table.
 */
#pragma once
#include "engine/core/Class.h"

namespace Vek {

/// Makes the framework's classes known to authored data. Once, before anything is loaded.
void registerClasses();

// Each folder lists its own in its Classes.cpp.
void registerCore(Engine::Classes& classes);
// Declaring a function here registers nothing by itself: registerClasses has to call it too, or
// Action::CreateNew, which looks names up in that table, returns null for the classes of that
// folder.
void registerManagers(Engine::Classes& classes);
void registerActionList(Engine::Classes& classes);
void registerActions(Engine::Classes& classes);
void registerVariables(Engine::Classes& classes);
void registerOptions(Engine::Classes& classes);
void registerDocuments(Engine::Classes& classes);
void registerInventory(Engine::Classes& classes);
void registerObjectives(Engine::Classes& classes);
void registerSave(Engine::Classes& classes);
void registerScene(Engine::Classes& classes);
void registerScenery(Engine::Classes& classes);
void registerCamera(Engine::Classes& classes);
void registerCharacter(Engine::Classes& classes);
void registerNavigation(Engine::Classes& classes);
void registerInput(Engine::Classes& classes);
void registerInteraction(Engine::Classes& classes);
void registerMenu(Engine::Classes& classes);
void registerSpeech(Engine::Classes& classes);
void registerSound(Engine::Classes& classes);
void registerMoveable(Engine::Classes& classes);

}
