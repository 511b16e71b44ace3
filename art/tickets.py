"""The tickets on which saved games are written. Their stub has a picture of the place; without one, it shows a plus."""
import json

# `drawn` shows their pictures.
import items
import puzzles
import title
from finds import cap
from ink import *
from people import KITE, KITE_TAIL
from skin import glasses, ticket, tram

WIDTH, HEIGHT, STUB = 272, 132, 196
PICTURE = 156, 100
FIND = 72


def saved(edge=None):
    parts = box(10, 20, WIDTH - 20, HEIGHT - 24, NIGHT[0], 14, line="none", opacity=0.8) + ticket(4, 4, WIDTH - 8, HEIGHT - 16, 16, PAPER)
    parts += path(f"M{STUB},20 V{HEIGHT-24}", line="#b59f75", width=5, gap=12)
    parts += path("M101,36 V88 M75,62 H127", line=TEAL, width=13)
    return parts + (ticket(11, 11, WIDTH - 22, HEIGHT - 30, 14, line=edge, width=6) if edge else "")


def unused(fill=NIGHT[1], edge="#33437a"):
    """Where another one will lie."""
    return ticket(6, 6, WIDTH - 12, HEIGHT - 20, 16, fill, line=edge, width=4)


def photo(drawing):
    """A part of a chapter's picture, in a frame of ink."""
    w, h = PICTURE
    outline = f'<rect x="3" y="3" width="{w-6}" height="{h-6}" rx="9"/>'
    return cut(outline, drawing) + box(3, 3, w - 6, h - 6, "none", 9, width=5)


def chapter(number, x, y, scale):
    """The picture's point at x and y is in the middle."""
    return photo(drawn(f"title/chapter{number}", PICTURE[0] / 2 - x * scale, PICTURE[1] / 2 - y * scale, scale))


def thing(name, scale=.6):
    return drawn(f"items/{name}", FIND / 2, FIND / 2, scale, pivot=(.5, .5))


def clock():
    """With the hour that is put back."""
    return (circle(39, 41, 27, PAPER) + path("M39,41 V25 M39,41 L29,47", width=7)
            + path("M38,8 Q22,8 12,22 M9,9 V24 H24", width=12) + path("M38,8 Q22,8 12,22 M9,9 V24 H24", line=RUST, width=5))


def no_lamp():
    lamp = "M16,64 H56 M22,64 V36 M50,64 V36 M14,36 L24,24 H48 L58,36 z"
    hook = "M38,4 v9 q0,8 -9,7"
    return (path(lamp, NIGHT[2], width=12) + path(lamp, NIGHT[2], line="#c4d1f2", width=5) + path(hook, width=11) + path(hook, line="#c4d1f2", width=5))


def apart():
    return place(25, 26, cap(), -8, .36) + place(50, 44, KITE.removeprefix(KITE_TAIL), 12, .36)


# The latest find lies on the picture.
FINDS = {
    "Ticket": thing("ticketLeft", .68),
    "Rubbing": thing("rubbing"),
    "Glasses": place(0, 0, glasses("#3f5f8a"), scale=.75),
    "Tag": thing("tag", .68),
    "OtherHalf": thing("ticketRight", .68),
    "Hour": clock(),
    "Lamp": thing("lamp"),
    "Tram": place(0, -2, tram()),
    "NoLamp": no_lamp(),
    "Apart": apart(),
    "Light": thing("lampLit"),
}

PIECES = {
    "ticket": (WIDTH, HEIGHT, saved()),
    "ticketSelected": (WIDTH, HEIGHT, saved(RUST)),
    "ticketUnused": (WIDTH, HEIGHT, unused()),
    "ticketUnusedLit": (WIDTH, HEIGHT, unused(NIGHT[2], LAMP)),
    "ticketStreet": (*PICTURE, chapter(1, 190, 130, .42)),
    "ticketWaitingRoom": (*PICTURE, chapter(2, 276, 118, .5)),
    "ticketBridge": (*PICTURE, chapter(3, 218, 150, .5)),
    "ticketLamp": (*PICTURE, chapter(4, 210, 130, .46)),
    **{f"ticketFind{name}": (FIND, FIND, drawing) for name, drawing in FINDS.items()},
}

if __name__ == "__main__":
    across, parts = 0, []
    for name, (width, height, drawing) in PIECES.items():
        parts.append(f'<svg x="{across}" width="{width}" height="{height}">{drawing}</svg>')
        sprite = {"class": "Sprite", "texture": "pictures/ui/tickets", "area": [across, HEIGHT - height, width, height]}
        if width == WIDTH:
            sprite["borders"] = {"left": STUB + 8, "bottom": 44, "right": 36, "top": 36}
        (CONTENT / "ui" / f"{name}.json").write_text(json.dumps(sprite) + "\n")
        across += width + 4
    save("ui/tickets", across - 4, HEIGHT, parts)
