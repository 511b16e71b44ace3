"""The title, the chapters' pictures, the notice before it and the clock at the end."""
import random

# `drawn` shows pictures of these scripts.
import items
import mara
import people
import stop
import waitingroom
from ink import *
from skin import LINE
from tram import from_afar

W, H, GROUND = 2400, 1080, 900  # what a narrower window shows is the middle


def clock(r, marks, hour, minute, rim="#8a4f5c", face=PAPER, number=None):
    """The waiting room's, at any size; the hands are given in turns."""
    middle = r * 1.24
    parts = circle(middle, middle, r * 1.2, rim, width=r * .07) + circle(middle, middle, r, face, width=r * .05)
    for i in range(marks):
        inner, colour, width = (.74, RUST, r * .07) if i == 0 else (.84, INK, r * .04)
        parts += spoke(middle, middle, i / marks, r * inner, r * .92, line=colour, width=width)
    if number:
        parts += text(middle, middle + r * .62, number, r * .34, RUST)
    for turn, long, width in ((hour, .54, .085), (minute, .76, .055)):
        parts += place(middle, middle, path(f"M0,{r*.1:.1f} V{-r*long:.1f}", width=r * width), turn * 360)
    return parts + circle(middle, middle, r * .06, INK, width=2)


def tram(x, y):
    """Far away, with its light about it. Its rails are at y."""
    return glow(x, y - 24, 170, LAMP, .5) + from_afar(x, y)


def bridge(x, y, length):
    parts = path(f"M{x-40},{y} H{x+length+40}", line="#0c1330", width=20)
    for post in range(x, x + length + 1, 110):
        parts += path(f"M{post},{y+6} v70", line="#0c1330", width=16) + path(f"M{post+8},{y+52} q47,-58 94,0", line="#0c1330", width=9)
    return parts


def night():
    random.seed(7)
    parts = [fade("night", "#0a1029", "#2b3d78"), f'<rect width="{W}" height="{H}" fill="url(#night)"/>']
    for _ in range(170):
        x, y = random.randrange(W), random.randrange(700)
        size, light = random.choice([1.5, 2, 3]), random.uniform(.25, .9)
        if x > 1320 or not 40 < y < 560:  # none twinkle between the letters of the name
            parts.append(f'<circle cx="{x}" cy="{y}" r="{size}" fill="{GLOW}" opacity="{light:.2f}"/>')
    parts.append(path(f"M-10,770 C400,690 700,690 1100,760 S1800,640 {W+10},760 V{GROUND} H-10 z", "#1d2a5c", line="#16214c", width=5))
    parts.append(f'<path d="M800,{GROUND} V842 H1420 V{GROUND} z" fill="#16214c"/>')
    parts.append(bridge(830, 772, 540))
    parts.append(path(f"M-10,{GROUND} V770 C300,730 660,760 800,806 Q850,830 880,{GROUND} z M1300,{GROUND} Q1330,800 1420,770 "
                      f"C1640,720 1940,740 {W+10},790 V{GROUND} z", "#1d2a5c", line="#16214c", width=5))
    return parts


def street():
    """The shelter, whose hook is empty; all else is to be seen through. Mara and the cat come before it."""
    parts = [f'<rect y="{GROUND}" width="{W}" height="{H-GROUND}" fill="#1b2450"/>',
             f'<rect y="{GROUND+2}" width="{W}" height="52" fill="#3c4a7d"/>', path(f"M-10,{GROUND} H{W+10} M-10,{GROUND+54} H{W+10}", width=8)]
    parts += [path(f"M{x},{GROUND+6} l-18,44", line="#2a3563", width=5) for x in range(60, W, 190)]
    for y in (GROUND + 108, GROUND + 158):
        parts.append(path(f"M-10,{y} H{W+10}", line="#8d9cc9", width=8) + path(f"M-10,{y+9} H{W+10}", width=6))
    shelter = '<rect x="1690" y="500" width="400" height="320" fill="#223668"/>' + "".join(stop.shelter() + stop.sign())
    parts.append(place(1390 - 1690 * 1.24, GROUND - stop.GROUND * 1.24, shelter, scale=1.24))
    parts.append(f'<ellipse cx="1640" cy="{GROUND+36}" rx="330" ry="26" fill="{LAMP}" opacity="0.2"/>')
    return parts


def room():
    """The waiting room's wall, behind the clock at the end."""
    parts = [f'<rect width="{W}" height="{H}" fill="#4a2c42"/>', f'<rect y="850" width="{W}" height="240" fill="#472a47"/>']
    parts += [path(f"M-10,{y} H{W+10}", line="#623a4b", width=4) for y in range(70, 840, 96)] + [box(-10, 838, W + 20, 34, "#74475a", width=7)]
    return parts + [box(x, 912, 190, 240, "#52304c", 14, width=6) for x in range(20, W, 240)]


def chapters():
    """660 by 442 each."""

    def at_the_stop(x, *more):
        return place(x, -440, drawn("stop/background", 0, 0)) + "".join(more)

    yield at_the_stop(-1560, drawn("stop/cat", 250, 277, pivot=(.5, .615)))
    yield drawn("waitingroom/background", -1740, -468) + drawn("girl/stand", 420, 418, 1.12, pivot=(.5, 1))
    yield ('<rect width="660" height="442" fill="#1a2652"/>' + glow(330, 190, 330, LAMP, .25) + bridge(100, 260, 460) + tram(330, 260)
           + "".join(path(f"M{x},{y} h{w}", line=LAMP, width=6, opacity=.6) for x, y, w in ((230, 356, 200), (280, 374, 130), (210, 392, 90))))
    yield at_the_stop(-1640, glow(322, 190, 420, LAMP, .6), glow(322, 190, 150, GLOW, .9),
                      drawn("items/lampLit", 316, 100, 1.5, pivot=(.5, 0)))


save("title/night", W, H, night())
save("title/clock", 1000, 1000, [glow(500, 500, 490, GLOW, .5), place(500 - 232 * 1.24, 500 - 232 * 1.24, clock(
    232, 25, 24.6 / 25, .8, "#e8cf98", GLOW))])
save("title/street", W, H, street())
save("title/tram", 360, 360, [tram(180, 204)] + [  # above what the river shows of it
    path(f"M{x},{y} h{w}", line=LAMP, width=5, opacity=.55) for x, y, w in ((115, 290, 130), (145, 304, 90), (101, 318, 60))])
save("title/tramLight", 360, 360, [glow(180, 180, 110, LAMP, .5)] + [box(106 + i * 31, 160, 23, 20, GLOW, 3, width=3) for i in range(5)])
for i, spread in enumerate((1, .35)):
    save(f"title/moth{i + 1}", 40, 32, [place(20, 18, f'<ellipse cx="{x*spread}" cy="-3" rx="{9*spread}" ry="8" fill="#5d4a70"/>'
                                              f'<ellipse cx="{x*spread*.7}" cy="6" rx="{6*spread}" ry="5" fill="#8a6f9c"/>') for x in (-9, 9)]
         + [path("M20,11 v14", line="#6d5a4c", width=4)])
save("title/lamp", 220, 150, [path("M110,-10 V50", line="#6d5a4c", width=8) + path("M68,108 q42,34 84,0 z", GLOW, width=5)
                              + path("M6,108 q6,-76 104,-76 q98,0 104,76 z", TEAL, width=8)])
save("title/room", W, H, room())
save("title/dark", 256, 8, ['<linearGradient id="dark"><stop stop-color="#0a0d1f" stop-opacity="0"/><stop offset="1" stop-color="#0a0d1f"/>'
                            '</linearGradient><rect width="256" height="8" fill="url(#dark)"/>'])
save("title/oneOClock", 680, 680, [clock(272, 24, 1 / 24, 0, number="24")])
save("title/seconds", 24, 680, [path("M12,392 V118", line=RUST, width=6) + circle(12, 340, 11, RUST, width=3)])
for i, chapter in enumerate(chapters()):
    save(f"title/chapter{i + 1}", 436, 292, [place(0, 0, chapter, scale=436 / 660)])
# Over the pictures of chapters where nobody has been yet: they lie in the dark, below a lamp that isn't lit.
save("title/unlit", 436, 292, [
    '<radialGradient id="unlit" cx=".5" cy=".5" r=".7"><stop stop-color="#17224a" stop-opacity=".87"/>'
    '<stop offset="1" stop-color="#0a1029" stop-opacity=".97"/></radialGradient><rect width="436" height="292" fill="url(#unlit)"/>'
    + "".join(f'<circle cx="{x}" cy="{y}" r="{r}" fill="{GLOW}" opacity=".5"/>' for x, y, r in (
        (40, 44, 2), (92, 96, 1.5), (132, 28, 2), (318, 36, 1.5), (366, 84, 2), (404, 30, 2.5), (60, 150, 1.5), (388, 160, 1.5)))
    + path("M218,-10 V14", line=INK, width=6) + path("M196,56 q22,20 44,0 z", NIGHT[4], width=5)
    + path("M158,56 q6,-46 60,-46 q54,0 60,46 z", NIGHT[3], width=6)])
