#include "vekworks/core/Ids.h"

namespace Vek {

int newID(std::vector<int> taken, int id) {
    std::ranges::sort(taken);
    for (const int other : taken) id += other == id;
    return id;
}

}
