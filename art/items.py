"""What Mara carries and what she finds out, as small pictures for slots and notes."""
from ink import *

BRASS, OLD = "#e0b765", "#d9c9a3"


def turned(degrees, parts):
    return f'<g transform="rotate({degrees} 64 64)">{parts}</g>'


def rows(x, y, lengths, gap=10, colour="#8f8674", width=4):
    return "".join(path(f"M{x},{y+i*gap} h{length}", line=colour, width=width) for i, length in enumerate(lengths))


def token():
    return (circle(64, 66, 46, BRASS) + circle(64, 66, 34, "none", line="#a87f3a", width=4)
            + text(64, 82, "25", 44, INK) + path("M34,44 q10,-16 28,-18", line=GLOW, width=6))


def string(token=False):
    """A ball of it, whose end hangs loose or has a token."""
    strands = "".join(path(d, line="#b59f75", width=4) for d in (
        "M10,44 q36,-28 80,-14", "M10,60 q36,-28 86,-12", "M10,78 q36,-28 86,-14", "M34,92 q-10,-44 24,-80", "M56,92 q-4,-40 26,-76"))
    loose = strokes("M54,76 q-4,40 44,16" if token else "M66,84 q6,22 26,12 q16,-8 22,8", 5)
    weight = circle(102, 86, 21, BRASS) + text(102, 94, "25", 21, INK) if token else ""
    ball = circle(54, 50, 38, PAPER) + cut(circle(54, 50, 35, PAPER), strands) + circle(54, 50, 38, "none")
    return loose + ball + weight


def matches():
    """A box, half open."""
    inside = cut(box(8, 42, 70, 46, OLD), "".join(
        path(f"M24,{y} H90", line="#f0dfb4", width=8) + path(f"M24,{y+4} H90", line="#a8926a", width=2)
        + f'<ellipse cx="24" cy="{y}" rx="9" ry="6.5" {style(RUST, width=3)}/>' for y in (52, 65, 78)))
    label = circle(87, 60, 15, PAPER, width=4) + path("M87,49 q10,11 0,20 q-10,-9 0,-20 z", RUST, width=3)
    return turned(-16, box(8, 42, 70, 46, "#7c6a50", 3) + inside + box(8, 42, 70, 46, "none", 3)
                  + box(54, 36, 66, 58, TEAL, 4) + box(54, 82, 66, 12, "#5b3b33", 2) + label)


def lamp(lit=False, in_bag=True):
    glass = GLOW if lit else "#6f8cc0"
    flame = path("M64,58 q14,16 0,28 q-14,-12 0,-28 z", RUST, width=4) if lit else path("M64,76 v12", width=5)
    roof = [(32, 46), (44, 28), (84, 28), (96, 46)]
    # A paler edge in the bag, as the ink would vanish before the night.
    pale = NIGHT[4]
    edge = glow(64, 70, 62, LAMP, .8) if lit else "".join(
        (path("M40,34 q24,-34 48,0", line=pale, width=17), box(38, 44, 52, 52, pale, 8, line=pale, width=12),
         shape(roof, pale, line=pale, width=12), box(30, 94, 68, 18, pale, 5, line=pale, width=12)) if in_bag else ())
    return (edge + path("M40,34 q24,-34 48,0", width=9) + box(38, 44, 52, 52, glass, 8) + flame
            + shape(roof, "#b04a44") + box(30, 94, 68, 18, "#b04a44", 5))


TICKET = "M14,40 H114 V58 a8,8 0 0 0 0,16 V92 H14 V74 a8,8 0 0 0 0,-16 z"


def ticket(part="whole", lies=False):
    """The whole one or a half. A half fills its picture, or lies where it is in the whole."""
    words = text(40, 72, "25", 26, INK) + rows(66, 56, (34, 34, 22)) + path("M14,48 H114", line=RUST, width=4)
    if part == "whole":
        seam = path("M60,40 l10,10 l-12,12 l10,12 l-8,18", line="#b59f75", width=4)
        # Above the number and below it, torn off at both ends
        strip = "M-15,-5 H15 l-3,3 l3,2 l-3,2 l3,3 H-15 l3,-3 l-3,-2 l3,-2 z"
        tape = path(strip, LAMP, line="#a87f3a", width=2, opacity=.85)
        return turned(-14, path(TICKET, PAPER) + words + seam + path(TICKET) + place(66, 45, tape, 8) + place(64, 83, tape, -10))
    edge = "60,40 70,50 58,62 68,74 60,92"
    outline = ("M14,40 L" if part == "left" else "M114,40 L") + edge.replace(" ", " L")
    outline += " H14 V74 a8,8 0 0 0 0,-16 z" if part == "left" else " H114 V74 a8,8 0 0 1 0,-16 z"
    half = path(outline, PAPER) + cut(path(outline), words) + path(outline)
    if lies:
        return turned(-14, half)
    shift = 22 if part == "left" else -24
    larger = f'<g transform="translate(64 66) scale(1.3) translate({shift-64} -66)">{half}</g>'
    return turned(-14 if part == "left" else 10, larger)


def pencil():
    return turned(45, box(54, 6, 20, 14, "#d98a8a", 4) + box(54, 18, 20, 10, "#9aa6c4") + box(54, 28, 20, 62, LAMP)
                  + path("M64,28 v62", width=3) + shape([(54, 90), (74, 90), (64, 116)], OLD)
                  + shape([(60, 106), (68, 106), (64, 116)], INK, width=3))


def sheet(x, y, w, h, fill=PAPER):
    return path(f"M{x},{y} h{w-18} l18,18 v{h-18} h{-w} z", fill) + path(f"M{x+w-18},{y} v18 h18", OLD)


def paper():
    return turned(-8, sheet(38, 12, 66, 92, OLD)) + turned(5, sheet(26, 18, 72, 96))


def rubbing():
    strokes = "".join(path(f"M{28+i*7},{98-i%2*5} l11,{-54+i%3*4}", line="#66708f", width=9) for i in range(9))
    return turned(4, sheet(22, 10, 84, 108) + strokes + text(63, 73, "25:00", 23, PAPER) + rows(40, 84, (44, 26), 9, PAPER))


def rumour():
    return (path("M14,20 h100 v66 h-52 l-22,24 v-24 h-26 z", NIGHT[3]) + circle(64, 53, 25, PAPER, width=5)
            + path("M64,53 V37 M64,53 l11,8", width=5) + path("M64,30 v-9", line=RUST, width=6))


def line():
    stops = "".join(circle(x, y, 7, PAPER, width=4) for x, y in ((30, 92), (56, 92), (74, 68)))
    return (box(12, 16, 104, 96, "#274b52", 8) + path("M24,92 H56 L84,54", line=LAMP, width=8)
            + path("M90,46 l14,-18", line=LAMP, width=6) + stops + box(20, 24, 40, 30, RUST, 4, width=4)
            + text(40, 47, "25", 22))


def notes():
    return (turned(-6, sheet(26, 14, 74, 98)) + turned(-6, rows(40, 46, (46, 46, 30, 46, 22), 12))
            + box(50, 6, 28, 14, BRASS, 5, width=4))


for name, parts in {
    "token": token(), "matches": matches(), "lamp": lamp(), "lampLit": lamp(True), "ticketLeft": ticket("left"),
    "ticketRight": ticket("right"), "ticket": ticket(), "pencil": pencil(), "paper": paper(), "rubbing": rubbing(),
    "rumour": rumour(), "line": line(), "notes": notes(), "string": string(), "kiteString": string(token=True),
}.items():
    save(f"items/{name}", 128, 128, [parts])
