"""The tickets on which saved games are written. Their stub has a picture of the place; without one, it shows a plus."""
import json

# `drawn` shows its pictures.
import title
from ink import *
from skin import ticket

WIDTH, HEIGHT, STUB = 272, 132, 196
PICTURE = 156, 100


def saved(edge=None):
    parts = box(10, 20, WIDTH - 20, HEIGHT - 24, NIGHT[0], 14, line="none", opacity=0.8) + ticket(4, 4, WIDTH - 8, HEIGHT - 16, 16, PAPER)
    parts += path(f"M{STUB},20 V{HEIGHT-24}", line="#b59f75", width=5, gap=12)
    parts += path("M101,36 V88 M75,62 H127", line=TEAL, width=13)
    return parts + (ticket(11, 11, WIDTH - 22, HEIGHT - 30, 14, line=edge, width=6) if edge else "")


def photo(drawing):
    """A part of a chapter's picture, in a frame of ink."""
    w, h = PICTURE
    outline = f'<rect x="3" y="3" width="{w-6}" height="{h-6}" rx="9"/>'
    return cut(outline, drawing) + box(3, 3, w - 6, h - 6, "none", 9, width=5)


def chapter(number, x, y, scale):
    """The picture's point at x and y is in the middle."""
    return photo(drawn(f"title/chapter{number}", PICTURE[0] / 2 - x * scale, PICTURE[1] / 2 - y * scale, scale))


PIECES = {
    "ticket": (WIDTH, HEIGHT, saved()),
    "ticketSelected": (WIDTH, HEIGHT, saved(RUST)),
    "ticketStreet": (*PICTURE, chapter(1, 190, 130, .42)),
    "ticketWaitingRoom": (*PICTURE, chapter(2, 276, 118, .5)),
    "ticketBridge": (*PICTURE, chapter(3, 218, 150, .5)),
    "ticketLamp": (*PICTURE, chapter(4, 210, 130, .46)),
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
