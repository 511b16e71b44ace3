"""What lies about to be found, and what only the glasses show."""
import items
import title
from ink import *
from skin import LINE

save("stop/ticket", 76, 60, [place(-6, -8, items.ticket("left"), scale=0.7)])
save("stop/glow", 512, 512, [glow(256, 256, 256, LAMP, 0.5), glow(256, 256, 100, GLOW, 0.7)])
save("waitingroom/clockBefore", 244, 244, [place(0, 0, title.clock(98, 24, 24 / 24 - 0.04, -0.17, number="24"))])
# Locker 25, open and empty: its place is that of the middle door.
save("waitingroom/lockerOpen", 134, 142, [
    box(6, 4, 122, 130, NIGHT[0], 6, width=5) + path("M12,100 H122", line=NIGHT[2], width=5)
    + shape([(7, 6), (44, 19), (44, 139), (7, 130)], "#22707a", width=5) + circle(35, 82, 5, LINE, width=3)])
