#include "game/documents/research/DocResearchDetail.h"

void DocResearchDetail::ShowDetail() {
    SwingIn(0.2f);
    SetUsable(true);
}
