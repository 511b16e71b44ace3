#pragma once
#include <functional>
#include <map>
#include <string>

namespace Engine {

class Class;

/// All classes that data can name, alphabetically.
const std::map<std::string, const Class*, std::less<>>& classNames();

}
