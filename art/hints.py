"""What a hint at the edge of a room is about, so small that it has to be told by its outline."""
from ink import *
from skin import tram

HAIR, BRASS, STEEL, PANE = "#d0622f", "#e0b765", "#9aa6c4", "#ffe9b8"


def eraser():
    """It has gone over a line."""
    block = box(-19, -33, 38, 66, PAPER, 7, width=7) + path("M-19,-2 H19 V26 q0,7 -7,7 H-12 q-7,0 -7,-7 z", "#e58a8a", width=7)
    return strokes("M10,82 H34", 7, BRASS) + strokes("M74,82 H86", 7, BRASS) + place(54, 42, block, 28)


def half_ticket():
    torn = "M8,28 H62 L54,40 L66,50 L54,60 L62,72 H8 V58 a8,8 0 0 0 0,-16 z"
    return place(50, 46, place(-42, -50, path(torn, PAPER, width=8) + text(32, 59, "25", 27, INK)), -14, 1.22)


def cat():
    head = path("M22,44 L20,14 L38,28 Q48,24 58,28 L76,14 L74,44 Q70,70 48,70 Q26,70 22,44 z", "#1b2350", width=6)
    eyes = "".join(f'<ellipse cx="{x}" cy="46" rx="8" ry="9" fill="{LAMP}"/><ellipse cx="{x}" cy="46" rx="2.6" ry="7" fill="{INK}"/>'
                   for x in (36, 60))
    return circle(48, 48, 42, BRASS, width=7) + place(0, 6, head + eyes + path("M44,60 l4,4 l4,-4", line=RUST, width=4))


def padlock():
    return (path("M28,48 V32 a20,20 0 0 1 40,0 V48", line=INK, width=22) + path("M28,48 V32 a20,20 0 0 1 40,0 V48", line=STEEL, width=9)
            + box(14, 42, 68, 46, BRASS, 8, width=7) + circle(48, 60, 6, INK) + path("M48,62 V74", width=8))


def girl():
    return (path("M22,56 q-18,4 -14,30 q18,0 24,-20 z", HAIR, width=7) + circle(50, 48, 35, HAIR, width=7)
            + path("M28,52 q18,-4 26,-18 q10,14 26,14 q2,34 -26,34 q-24,0 -26,-30 z", SKIN, width=6)
            + circle(46, 58, 4, INK, width=1) + circle(66, 58, 4, INK, width=1) + path("M51,70 q5,5 10,0", width=5))


def clock():
    return (circle(48, 48, 40, RUST, width=7) + circle(48, 48, 29, PAPER, width=5)
            + path("M48,50 V29 M48,50 L60,57", width=8))


def kite():
    """In the girl's colours, and upright: a mark may lie on either of its upper corners."""
    corners = [(48, 6), (80, 36), (48, 76), (16, 36)]
    (top, right, foot, left), middle = corners, (48, 36)
    tail = strokes("M48,76 q2,14 14,10 q12,-6 20,2", 5)
    return (tail + shape([top, right, middle], TEAL, width=5) + shape([right, foot, middle], PAPER, width=5)
            + shape([foot, left, middle], TEAL, width=5) + shape([left, top, middle], RUST, width=5) + shape(corners, "none", width=8))


def stop_sign():
    """Of the line that nobody comes with."""
    return strokes("M48,64 V90", 8, STEEL) + circle(48, 38, 33, PAPER, width=7) + circle(48, 38, 25, "none", line=RUST, width=7) + text(48, 48, "25", 27, INK)


def lamp():
    roof = [(22, 36), (34, 20), (62, 20), (74, 36)]
    return (path("M32,24 q16,-26 32,0", line=INK, width=16) + path("M32,24 q16,-26 32,0", line=BRASS, width=5)
            + box(26, 34, 44, 44, PANE, 5, width=7) + path("M48,42 q14,16 0,28 q-14,-12 0,-28 z", RUST, width=4)
            + shape(roof, RUST, width=7) + box(20, 76, 56, 14, RUST, 5, width=7))


def door():
    """Open, and somebody has gone out by it."""
    return (box(16, 8, 52, 80, PANE, 5, width=7) + path("M16,12 L42,20 V92 L16,84 z", TEAL, width=7) + circle(34, 56, 3.5, LAMP, width=3)
            + strokes("M56,50 H84 M74,38 L86,50 L74,62", 7))


for name, parts in {
    "eraser": eraser(), "halfTicket": half_ticket(), "cat": cat(), "padlock": padlock(), "girl": girl(), "clock": clock(), "kite": kite(),
    "stopSign": stop_sign(), "lamp": lamp(), "tram": place(5, 1, tram(), scale=1.2), "door": door(),
}.items():
    save(f"hints/{name}", 96, 96, [parts])
