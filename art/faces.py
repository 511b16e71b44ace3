"""Faces from the front, for `portraits.py`: half turned to the right, where the lamp is, and whoever they talk to. They are drawn about
the middle of the head."""
from ink import *

EYES = ((-20, 17), (48, 15))  # the middle and half the width of each, on the height 0; the left one is nearer
MOUTH = (18, 70)  # its middle
HEAD = "M-86,-30 C-92,34 -66,88 -22,110 Q6,124 32,110 C74,88 94,34 90,-30 C88,-92 42,-118 0,-118 C-46,-118 -82,-90 -86,-30 z"


def shaded(outline, colour, shadow, **more):
    """A shape in two flat tones: its shadow, made of `tone`s, lies on its left and is cut off at the outline."""
    return path(outline, colour, line="none") + cut(path(outline), shadow) + path(outline, **more)


def tone(d, colour="#1a1440", opacity=0.28):
    """A piece of shadow."""
    return f'<path d="{d}" fill="{colour}" opacity="{opacity}"/>'


def eyes(expression, iris, open_eyes=1.0, lids="open"):
    """Happy eyes are arcs, as shut ones are. `open_eyes` below 1 is for people with heavy lids."""
    parts = []
    for x, w in EYES:
        if expression == "smile" or lids == "shut":
            corner, middle = (6, -16) if expression == "smile" else (4, 15)
            parts.append(path(f"M{x-w},{corner} Q{x},{middle} {x+w},{corner}", width=8))
            continue
        high, low = {
            "normal": (15 * open_eyes, 15),
            "warm": (15 * open_eyes, 9),
            "surprise": (22, 20),
            "serious": (7, 14),
            "moved": (12, 14)
        }[expression]
        lid = f"M{x-w},-1 C{x-w*.7:.0f},{-high*1.25:.0f} {x+w*.7:.0f},{-high*1.25:.0f} {x+w},-1"
        white = f"{lid} C{x+w*.6:.0f},{low*1.2:.0f} {x-w*.6:.0f},{low*1.2:.0f} {x-w},-1 z"
        r = 8 if expression == "surprise" else 11
        tears, gleam = "", 3
        if expression == "moved":  # not shed
            tears, gleam = path(f"M{x-w},6 Q{x},13 {x+w},5", line="#e4f6ff", width=5), 4
        parts.append(
            f'<path d="{white}" fill="{PAPER}"/>'
            + cut(path(white),
                      f'<circle cx="{x+4}" cy="1" r="{r}" fill="{iris}"/><circle cx="{x+4}" cy="1" r="{r*.55:.1f}" fill="{INK}"/>' + tears)
            + f'<circle cx="{x+8}" cy="-3" r="{gleam}" fill="{PAPER}"/>')
        parts.append(path(lid, width=7))
    return "".join(parts)


def brows(expression, colour, width=9):
    """The surprised ones rise, the serious ones meet above the nose, and the moved ones rise there."""
    left, right = {
        "normal": ("M-42,-34 Q-22,-44 0,-35", "M34,-36 Q52,-44 68,-32"),
        "warm": ("M-42,-34 Q-22,-45 0,-36", "M34,-39 Q52,-49 68,-36"),
        "smile": ("M-44,-36 Q-22,-52 2,-38", "M32,-39 Q52,-52 70,-35"),
        "surprise": ("M-44,-50 Q-22,-68 2,-53", "M32,-54 Q52,-68 70,-49"),
        "serious": ("M-43,-32 Q-20,-38 2,-27", "M32,-27 Q50,-38 69,-30"),
        "moved": ("M-43,-32 Q-20,-35 -1,-46", "M33,-47 Q49,-36 68,-32")
    }[expression]
    return path(left, line=colour, width=width) + path(right, line=colour, width=width)


def mouth(expression, speaks=0):
    """It speaks open a little with 1, wide with 2."""
    x, y = MOUTH
    if speaks:
        w, low = {
            "normal": (18, 15),
            "warm": (20, 16),
            "smile": (27, 25),
            "surprise": (15, 21),
            "serious": (16, 13),
            "moved": (16, 9)
        }[expression]
        low += (speaks - 1) * 11
        w -= (speaks - 1) * 3
        outline = f"M{x-w},{y-4} Q{x+1},{y-9} {x+w+1},{y-6} C{x+w},{y+low*.9:.1f} {x-w},{y+low:.1f} {x-w},{y-4} z"
        teeth = path(f"M{x-w},{y-3} Q{x+1},{y-6} {x+w},{y-5}", line=PAPER, width=9)
        tongue = f'<ellipse cx="{x}" cy="{y+low*.75:.1f}" rx="{w*.7:.1f}" ry="{low*.32:.1f}" fill="#c2555a"/>'
        return path(outline, "#6d2431", line="none") + cut(path(outline), tongue + teeth) + path(outline, width=6)
    return {
        "normal":
        path(f"M{x-20},{y} Q{x+2},{y+7} {x+20},{y-3}", width=7),
        "warm":
        path(f"M{x-23},{y-5} Q{x+2},{y+12} {x+24},{y-9}", width=7),
        "smile":
        path(f"M{x-28},{y-7} Q{x+2},{y+2} {x+30},{y-10} Q{x+22},{y+21} {x},{y+20} Q{x-20},{y+18} {x-28},{y-7} z", "#8a2f3a",
             width=6) + path(f"M{x-20},{y-2} Q{x+2},{y+5} {x+22},{y-4}", line=PAPER, width=6),
        "surprise":
        f'<ellipse cx="{x}" cy="{y+4}" rx="12" ry="16" {style("#6d2431", width=6)}/>',
        "serious":
        path(f"M{x-19},{y+4} Q{x},{y-4} {x+20},{y+3}", width=7),
        "moved":
        path(f"M{x-13},{y} Q{x+1},{y+4} {x+14},{y-1}", width=7)
    }[expression]


def face(skin, expression, iris, brow, blush="#d0563f", open_eyes=1.0, nose=1.0, brow_width=9, lids="open", speaks=0):
    """The head without hair. 1 is the usual size of eyes and nose."""
    blushes = {"warm": 0.32, "smile": 0.45, "moved": 0.45}
    shadow = (  # on the left and under the hair, with the cheeks
        tone("M-100,-130 H-34 Q-76,-20 -40,60 Q-20,100 20,130 H-100 z")
        + tone("M-100,-130 H100 V-66 Q20,-96 -60,-40 Q-74,0 -100,0 z", opacity=0.18) + "".join(
            f'<ellipse cx="{x}" cy="38" rx="17" ry="10" fill="{blush}" opacity="{blushes.get(expression, 0.22)}"/>'
            for x in (-40, 66)))
    ear = shaded("M-80,-14 q-26,-8 -24,20 q2,26 28,24 z", skin, tone("M-120,-30 H-60 V50 H-120 z"))
    ridge = path(f"M22,2 q{16*nose:.0f},22 {10*nose:.0f},32 q-8,8 -18,2", width=6)  # of the nose
    return (ear + shaded(HEAD, skin, shadow) + ridge
            + eyes(expression, iris, open_eyes, lids) + brows(expression, brow, brow_width) + mouth(expression, speaks=speaks))
