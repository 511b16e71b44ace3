#pragma once
#include <string>

/// By its name or its address.
bool HasScene(const std::string& name);
/// Whether players are there before a game begins: before the title, on it or among the chapters.
bool IsTitle(const std::string& scene);
/// Where its objects stand.
std::string FileOf(const std::string& scene);
