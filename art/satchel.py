"""Mara's bag, open: leather with a stitched edge, two straps and a clasp. What she carries lies on its lining."""
from ink import *

WIDTH, HEIGHT, TOP = 850, 930, 100
LEATHER, DARK, LIGHT, THREAD, BRASS = "#8a5138", "#643828", "#a86b45", "#e8b98a", "#e0b765"


def strap(x):
    """Goes round the bag, so that only its ends are seen."""
    ends = ((TOP - 3, 50), (HEIGHT - 61, 54))
    return "".join(box(x, y, 64, h, DARK, 8) + circle(x + 32, y + h / 2, 8, BRASS, width=4) for y, h in ends)


def clasp():
    x, y = WIDTH / 2, HEIGHT - 38
    return box(x - 70, y - 26, 140, 56, BRASS, 14) + path(f"M{x-52},{y-14} H{x+52}", line="#fff3d0", width=5, opacity=0.7) + circle(
        x, y + 2, 9, INK, width=1) + path(f"M{x},{y+4} v14", width=8)


handle = f"M230,{TOP+20} C230,-16 620,-16 620,{TOP+20}"
body = box(10, TOP, WIDTH - 20, HEIGHT - TOP - 10, LEATHER, 46, width=9)
save("ui/satchel", WIDTH, HEIGHT, [
    path(handle, line=INK, width=44) + path(handle, line=DARK, width=28) + path(handle, line=THREAD, width=3, gap=13),
    body, path(f"M52,{TOP+10} H{WIDTH-52}", line=LIGHT, width=7),
    box(24, TOP + 14, WIDTH - 48, HEIGHT - TOP - 38, "none", 34, line=THREAD, width=4, gap=13),
    box(36, TOP + 44, WIDTH - 72, HEIGHT - TOP - 94, DARK, 22, line=DARK), strap(90), strap(WIDTH - 154), clasp()
])
