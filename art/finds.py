"""What Mara finds out instead of finding it, as pictures for the moment when she does."""
import items
from ink import *
from notebook import lit_tram
from people import DARK_PLUM, KITE, KITE_TAIL, PLUM

SIZE = 256


def photo():
    """Of the tram on the bridge."""
    taken = place(24, 52, cut('<rect width="208" height="138"/>', "".join(lit_tram(208, 138))))
    return box(10, 38, 236, 184, PAPER, 8, width=9) + taken + box(24, 52, 208, 138, "none", 3, width=6)


def missing_lamp():
    """The hook under the roof, and where the lamp should hang."""
    roof = path("M14,44 Q128,6 242,44 L236,66 H20 z", TEAL, width=9)
    hook = "M128,66 v18 q0,14 -12,14 q-11,0 -11,-11"
    outline = "M116,100 q0,22 -26,26 L68,152 H82 V218 H66 V242 H166 V218 H150 V152 H164 L142,126 q-26,-4 -26,-26"
    lamp = path(outline, line=PAPER, width=9, gap=17) + path("M116,176 q14,14 0,28 q-14,-14 0,-28", line=LAMP, width=8, gap=12)
    return roof + path(hook, width=17) + path(hook, line="#c4d1f2", width=7) + lamp


def cap():
    """The conductor's."""
    return (path("M-54,6 l-12,-46 q66,-36 132,0 l-12,46 q-54,18 -108,0 z", PLUM, width=8)
            + path("M-54,4 q54,18 108,0 v20 q-54,18 -108,0 z", DARK_PLUM, width=7) + path("M-50,12 q50,16 100,0", line=LAMP, width=5)
            + path("M-50,28 q50,14 100,0 q-8,22 -50,22 q-42,0 -50,-22 z", INK, width=6) + circle(0, -26, 13, LAMP, width=5))


def apart():
    """Whom the two wait for, on either side of a lamp that is out."""
    way = path("M76,132 Q76,212 108,218 M184,202 Q176,216 150,219", line=PAPER, width=7, gap=15)
    return way + place(74, 76, cap(), -8, .94) + place(194, 96, KITE.removeprefix(KITE_TAIL), 12, .96) + place(90, 164, items.lamp(), scale=.62)


save("finds/tramOnTheBridge", SIZE, SIZE, [photo()])
save("finds/noLamp", SIZE, SIZE, [missing_lamp()])
save("finds/theyWait", SIZE, SIZE, [apart()])
