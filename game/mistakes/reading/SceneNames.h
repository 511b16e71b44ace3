#pragma once
#include <string>

/// By its name or its address.
bool HasScene(const std::string& name);
/// Whether players are there before a game begins: before the title, on it or among the chapters.
bool IsTitle(const std::string& scene);
/// For the end of a message that there is no such scene: that its file has another ending, or is in another folder.
std::string MisplacedFileOf(const std::string& scene);
/// Where its objects stand.
std::string FileOf(const std::string& scene);
