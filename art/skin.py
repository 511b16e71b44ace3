"""What screens are made of: enamel signs, paper tickets and a rail to slide along. One sheet holds all that stretches,
with a sprite file for each piece; icons and the mouse pointer are pictures of their own."""
import json
import math

from ink import *

WIDTH, HEIGHT, GAP = 512, 504, 4
FACE, LIT, LINE = "#1b2956", "#ffe9b8", "#e0b765"
ENAMEL = {"": TEAL, "Highlighted": "#3aa3a6", "Pressed": "#22707a", "Selected": "#2d8c93", "Disabled": "#46527c"}


def ticket(x, y, w, h, notch, fill="none", **more):
    """A rectangle with its corners bitten out."""
    a = f"a{notch},{notch} 0 0 0"
    return path(
        f"M{x+notch},{y} H{x+w-notch} {a} {notch},{notch} V{y+h-notch} {a} -{notch},{notch} H{x+notch} "
        f"{a} -{notch},-{notch} V{y+notch} {a} {notch},-{notch} z", fill, **more)


def panel():
    rivets = "".join(circle(x, y, 3, LINE, line=INK, width=2) for x in (17, 111) for y in (17, 111))
    return box(3, 3, 122, 122, NIGHT[0], 16) + ticket(15, 15, 98, 98, 14, FACE, line=LINE, width=3) + rivets


def speech():
    return ticket(3, 3, 122, 122, 20, PAPER) + ticket(15, 15, 98, 98, 18, line="#d3bf98", width=3)


def tail():
    """Hangs from the lower edge of the speech window and hides a piece of its outline."""
    return (path("M6,0 H66 V8 C52,10 34,26 10,52 C14,32 14,18 6,8 z", PAPER, line="none")
            + path("M6,5 q10,14 4,46 C34,26 52,10 66,5"))


def button(state):
    colour = ENAMEL[state]
    down = 7 if state == "Pressed" else 0
    parts = [box(3, 13, 90, 88, NIGHT[0], 18), box(3, 3 + down, 90, 88, colour, 18)]
    parts.append(path(f"M20,{12+down} H76", line="#ffffff", width=4, opacity=0.12 if state == "Disabled" else 0.3))
    if state == "Selected":
        parts.append(box(11, 11, 74, 72, "none", 11, line=LAMP, width=4))
    return "".join(parts)


def round_button(selected=False):
    return (circle(60, 66, 55, NIGHT[0]) + circle(60, 58, 55, TEAL if selected else FACE)
            + circle(60, 58, 46, "none", line=LAMP if selected else LINE, width=6 if selected else 3))


def window(lit, selected=False):
    """A toggle is a window: somebody is at home, or not."""
    light = box(10, 10, 52, 52, LAMP if lit else NIGHT[1], 4, width=5) + path("M36,10 v52 M10,32 h52", width=4)
    if lit:
        light += path("M21,37 l11,12 l21,-28", line=INK, width=15) + path("M21,37 l11,12 l21,-28", line=PAPER, width=7)
    return light if lit else box(3, 3, 66, 66, LAMP if selected else "#a86b45", 8) + light


def rail(colour):
    """Along a slider; the filled part is lit."""
    return box(3, 5, 42, 14, colour, 7, width=5)


def tram(selected=False):
    """The handle that runs on it; its headlights are on while it is selected."""
    lights = glow(23, 60, 22, GLOW, 1) + glow(49, 60, 22, GLOW, 1) if selected else ""
    return (box(9, 14, 54, 60, "#e0764a" if selected else RUST, 14) + path("M26,14 L36,3 L46,14", width=5)
            + box(17, 24, 38, 22, LIT, 5, width=5) + path("M36,24 v22", width=4) + circle(23, 60, 5, LIT, width=4)
            + circle(49, 60, 5, LIT, width=4) + path("M30,60 h12", line=PAPER, width=5) + lights)


def bar(colour, line):
    return box(3, 3, 26, 58, colour, 13, line=line)


def name_tag(colour):
    return (box(3, 3, 74, 58, colour, 12) + box(10, 10, 60, 44, "none", 7, line=PAPER, width=3, opacity=0.75))


def field(selected=False):
    return (box(3, 3, 58, 58, "#0f1738", 10) + path("M14,12 H50", line="#000000", width=5, opacity=0.35) +
            (box(8, 8, 48, 48, "none", 6, line=LAMP, width=4) if selected else ""))


def frame():
    corners = "M6,29 V16 q0,-10 10,-10 H29 M67,6 H80 q10,0 10,10 V29 M90,67 V80 q0,10 -10,10 H67 M29,90 H16 q-10,0 -10,-10 V67"
    return path(corners, line=INK, width=12) + path(corners, line=LAMP, width=6)


def dot(colour, size):
    """Stands for something that can be said."""
    return circle(14, 14, size, colour, width=4)


def star():
    """Lies on what is new."""
    tips = [(22 + r * math.sin(i * math.pi / 5), 22 - r * math.cos(i * math.pi / 5)) for i, r in enumerate([18, 9] * 5)]
    return shape(tips, LAMP, width=5)


# name: width, height, drawing, borders from the left over the lower edge (none: it keeps its size), pivot
PIECES = {
    "panel": (128, 128, panel(), (34, 34, 34, 34)),
    "speech": (128, 128, speech(), (38, 38, 38, 38)),
    "speechTail": (72, 60, tail(), None),
    "nameTag": (80, 64, name_tag(NIGHT[3]), (20, 20, 20, 20)),
    "nameTagRust": (80, 64, name_tag("#b4532f"), (20, 20, 20, 20)),
    "nameTagTeal": (80, 64, name_tag("#1f727b"), (20, 20, 20, 20)),
    "nameTagPlum": (80, 64, name_tag(BRICK), (20, 20, 20, 20)),
    **{"button" + state: (96, 104, button(state), (26, 36, 26, 28)) for state in ENAMEL},
    "round": (120, 124, round_button(), None),
    "roundSelected": (120, 124, round_button(True), None),
    "toggle": (72, 72, window(False), None),
    "toggleSelected": (72, 72, window(False, True), None),
    "toggleMark": (72, 72, window(True), None),
    "rail": (48, 24, rail(NIGHT[0]), (14, 0, 14, 0)),
    "railLit": (48, 24, rail(LAMP), (14, 0, 14, 0)),
    "railTram": (72, 80, tram(), None),
    "railTramSelected": (72, 80, tram(True), None),
    "scroll": (32, 64, bar("#0f1738", INK), (0, 20, 0, 20)),
    "scrollHandle": (32, 64, bar(LINE, INK), (0, 20, 0, 20)),
    "field": (64, 64, field(), (20, 20, 20, 20)),
    "fieldSelected": (64, 64, field(True), (20, 20, 20, 20)),
    "frame": (96, 96, frame(), (36, 36, 36, 36)),
    "star": (44, 44, star(), None),
    "dot": (28, 28, dot(NIGHT[3], 7), None),
    "dotNew": (28, 28, dot(RUST, 8), None),
    "dotLit": (28, 28, dot(LAMP, 11), None),
}


def write_sheet():
    parts, x, y, row = [], 0, 0, 0
    for name, (w, h, drawing, borders) in sorted(PIECES.items(), key=lambda piece: -piece[1][1]):
        if x + w > WIDTH:
            x, y, row = 0, y + row + GAP, 0
        assert y + h <= HEIGHT, "the sheet is full"
        parts.append(f'<g transform="translate({x},{y})">{drawing}</g>')
        sprite = {"class": "Sprite", "texture": "pictures/ui/skin", "area": [x, HEIGHT - y - h, w, h]}
        if borders:
            sprite["borders"] = dict(zip(("left", "bottom", "right", "top"), borders))
        (CONTENT / "ui").mkdir(exist_ok=True)
        (CONTENT / "ui" / f"{name}.json").write_text(json.dumps(sprite) + "\n")
        x, row = x + w + GAP, max(row, h)
    save("ui/skin", WIDTH, HEIGHT, parts)


def strokes(d, width=9, colour=PAPER):
    """A line with an outline of its own."""
    return path(d, line=INK, width=width + 11) + path(d, line=colour, width=width)


def key(letters, size):
    return box(4, 16, 88, 68, "#d3bf98", 14) + box(4, 16, 88, 56, PAPER, 14) + text(48, 44 + size / 3, letters, size, INK)


ICONS = {
    "look":
    path("M8,50 Q48,8 88,50 Q48,88 8,50 z", PAPER) + circle(48, 49, 16, TEAL) + circle(48, 49, 6, INK, width=1)
    + circle(54, 43, 3, PAPER, line="none"),
    "use":
    path(
        "M30,88 C24,74 10,62 8,52 C8,44 16,43 22,49 L30,57 V17 C30,7 43,7 43,17 V41 C43,33 55,33 55,42 C56,35 67,36 67,45 "
        "C69,39 79,41 79,49 V66 C79,78 74,82 72,88 z", PAPER) + path("M43,41 V53 M55,43 V54 M67,46 V55", width=5),
    "talk":
    path("M12,12 H84 Q90,12 90,18 V58 Q90,64 84,64 H50 L28,86 V64 H12 Q6,64 6,58 V18 Q6,12 12,12 z", PAPER)
    + "".join(circle(x, 39, 5, RUST, line="none") for x in (28, 48, 68)),
    "door":
    box(20, 6, 56, 82, "#8a5a3c", 3) + shape([(28, 14), (62, 22), (62, 88), (28, 88)], TEAL, width=5)
    + circle(54, 56, 4, LAMP, width=3) + path("M8,88 H88", width=7),
    "document":
    path("M18,6 H60 L78,24 V90 H18 z", PAPER) + path("M60,6 V24 H78", "#d3bf98", width=5)
    + path("M30,40 H66 M30,54 H66 M30,68 H52", line=RUST, width=5),
    "back":
    strokes("M34,18 L14,38 L34,58 M16,38 H58 Q82,38 82,58 Q82,78 58,78 H40"),
    "arrow":
    path("M26,10 L74,48 L26,86 Q36,48 26,10 z", LAMP),
    "next":
    path("M12,26 Q48,38 84,26 L48,78 z", RUST),
    "skip":
    path("M10,16 L46,48 L10,80 z M48,16 L84,48 L48,80 z", PAPER),
    "auto":
    strokes("M76,30 A34,34 0 1 0 82,52") + path("M84,8 V38 H56 z", PAPER) + path("M40,34 L62,48 L40,62 z", LAMP, width=5),
    "log":
    path("M8,10 H88 V70 H40 L22,88 V70 H8 z", PAPER) + path("M22,28 H74 M22,41 H74 M22,54 H56", line=TEAL, width=5),
    "pause":
    box(22, 12, 18, 72, PAPER, 5) + box(56, 12, 18, 72, PAPER, 5),
    "bag":
    path("M32,34 Q32,10 48,10 Q64,10 64,34", line=INK, width=18) + path("M32,34 Q32,10 48,10 Q64,10 64,34", line=PAPER, width=7)
    + path("M12,34 H84 L78,84 Q77,90 70,90 H26 Q19,90 18,84 z", RUST) + path("M13,40 H83 L81,58 Q48,72 15,58 z", "#8a5a3c", width=5)
    + circle(48, 64, 5, LAMP, width=3),
    "close":
    strokes("M20,20 L76,76 M76,20 L20,76", 11),
    # Keys and the buttons of pads
    "keyEscape": key("esc", 36),
    "keyB": key("B", 44),
    "keyP": key("P", 44),
    "padStart":
    box(8, 26, 80, 46, NIGHT[2], 23) + path("M34,40 H62 M34,49 H62 M34,58 H62", line=PAPER, width=5),
    "padB":
    circle(48, 48, 42, RUST) + text(48, 68, "B", 56),
    "padCircle":
    circle(48, 48, 42, NIGHT[2]) + circle(48, 48, 20, "none", line="#f08a7c", width=9),
}


def answer(w, h, face, line):
    """A sign that keeps its size, for answers to a question."""
    return box(3, 9, w - 6, h - 12, NIGHT[0], 20) + box(3, 3, w - 6, h - 14, face, 20) + ticket(
        14, 13, w - 28, h - 34, 12, line=line, width=3)


write_sheet()
save("ui/answer", 780, 108, [answer(780, 108, FACE, LINE)])
save("ui/answerSelected", 860, 120, [answer(860, 120, TEAL, LIT)])
save("ui/right", 240, 240, [
    circle(120, 126, 104, NIGHT[0]) + circle(120, 116, 104, TEAL) + circle(120, 116, 86, "none", line=LAMP, width=5)
    + path("M72,118 L108,156 L172,80", line=INK, width=42) + path("M72,118 L108,156 L172,80", line=PAPER, width=24)])
for icon, drawing in ICONS.items():
    save(f"ui/{icon}", 96, 96, [drawing])
save("ui/pointer", 48, 48, [
    path("M3,3 L34,14 L27,27 L14,34 z", PAPER, width=4) + path("M3,3 L18,18", width=3) + circle(20, 20, 2.5, INK, width=1)
    + path("M31,18 L43,30 Q46,43 44,44 Q43,46 30,43 L18,31 z", RUST, width=4)
])
