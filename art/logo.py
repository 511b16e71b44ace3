"""The logo's film: a board at a stop counts on to the hour that no clock has. It makes content/logo.webm."""
import math
import subprocess
import tempfile

from ink import *
from sounds import RATE, burst, chance, encoded, hertz, mixed, ring_out, rising

W, H, FPS, SECONDS = 1280, 720, 25, 4.2
CARD, TALL, TOP = 196, 272, 250  # width and height of a card, and its upper edge
GAP, COLON = 14, 66  # between cards, and what the colon needs in the middle
DIGIT, BASELINE = 258, TOP + TALL / 2 + 92  # size of the digits, and where they stand
FLIPS = [  # place, when, how long, from and to
    (3, 1.30, .20, "9", "0"), (2, 1.36, .20, "5", "0"), (1, 1.42, .20, "3", "4"), (1, 2.10, .34, "4", "5")]
LIGHT_ON, LIGHT_OFF = .35, 3.3


def ramp(time, begin, end):
    part = min(max((time - begin) / (end - begin), 0), 1)
    return part * part * (3 - 2 * part)


def face(x, digit, colour, top, bottom, shade=0.0):
    """A card from one height to another, counted from its upper edge."""
    part = f'<rect x="{x-4}" y="{TOP+top:.1f}" width="{CARD+8}" height="{max(bottom-top, 0):.1f}"/>'
    look = box(x, TOP, CARD, TALL, NIGHT[1], 16, line="#33427a", width=4) + text(x + CARD / 2, BASELINE, digit, DIGIT, colour)
    if shade:
        look += f'<rect x="{x}" y="{TOP}" width="{CARD}" height="{TALL}" rx="16" fill="{INK}" opacity="{shade:.2f}"/>'
    return cut(part, look)


def card(place, x, time, colour):
    """While it turns, its edge falls: above that is the new digit, below it the old one."""
    shown = "2359"[place]
    for at, begin, length, before, after in FLIPS:
        if at != place or time < begin:
            continue
        part = ((time - begin) / length)**1.6
        if part >= 1:
            shown = after
            continue
        edge = TALL * (1 - math.cos(part * math.pi)) / 2
        flap = (before, edge, TALL / 2) if part < .5 else (after, TALL / 2, edge)
        return (face(x, after, colour, 0, TALL / 2) + face(x, before, colour, TALL / 2, TALL) +
                face(x, flap[0], colour, *flap[1:], shade=.6 * math.sin(part * math.pi)) +
                path(f"M{x+4},{TOP+edge:.1f} h{CARD-8}", line="#070b1c", width=6))
    return face(x, shown, colour, 0, TALL)


def blend(a, b, part):
    return "#" + "".join(f"{round(int(a[i:i+2], 16) * (1 - part) + int(b[i:i+2], 16) * part):02x}" for i in (1, 3, 5))


def frame(time):
    light = ramp(time, LIGHT_ON, LIGHT_ON + .5) * (1 - ramp(time, LIGHT_OFF, LIGHT_OFF + .25))
    warmth = ramp(time, 2.3, 2.8)
    digits = ramp(time, LIGHT_ON, LIGHT_ON + .5) * (1 - ramp(time, 3.75, 4.1))
    colour = blend(PAPER, LAMP, warmth)
    left = (W - 4 * CARD - 3 * GAP - COLON) / 2
    xs = [left + i * (CARD + GAP) + (COLON if i > 1 else 0) for i in range(4)]
    board = fade("rods", "#000000", "#4a4152") + "".join(
        f'<rect x="{x}" y="60" width="12" height="{TOP-90}" fill="url(#rods)"/>' for x in (xs[0] + 54, xs[3] + CARD - 66))
    board += box(xs[0] - 34, TOP - 34, xs[3] + CARD - xs[0] + 68, TALL + 68, NIGHT[0], 30, line="#8a6a3f", width=6)
    board += "".join(card(i, x, time, colour) for i, x in enumerate(xs))
    seams = "".join(path(f"M{x-3},{TOP+TALL/2} h{CARD+6}", line="#070b1c", width=5) for x in xs)
    dots = "".join(circle(W / 2, TOP + TALL * y, 15, colour, width=0) for y in (.34, .66))
    parts = f'<rect width="{W}" height="{H}" fill="#000000"/>'  # which also lies beside the film
    light_behind = f'<g transform="translate({W / 2},{H / 2 + 10}) scale(1.8,1)">{glow(0, 0, 345, GLOW, .42)}</g>'
    parts += f'<g opacity="{light:.3f}">{light_behind}{board}{seams}{dots}</g>'
    if light < digits:  # the hour stays for a breath when the light has gone
        glimmer = "".join(text(x + CARD / 2, BASELINE, digit, DIGIT, LAMP) for x, digit in zip(xs, "2500")) + dots
        parts += f'<g opacity="{(digits - light) / (1 - light):.3f}">{glimmer}</g><g opacity="{light:.3f}">{seams}</g>'
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{W}" height="{H}">{parts}</svg>'


def sound():
    """A switch, cards that fall, and a bell for the hour."""
    chance.seed("logo")
    flap = lambda pitch: rising(ring_out([(pitch, .5, 70), (pitch * 1.7, .25, 110)], .12) + burst(.12, 70, 300, 3200))
    switch = ring_out([(1500, .5, 120), (2600, .3, 160)], .06)
    bell = rising(ring_out([(hertz("D4"), .6, 1.6), (hertz("D5"), 1, 2.2), (hertz("A5"), .2, 4), (hertz("D6"), .14, 6)], 1.9), .004)
    falls = [(begin + length * .9, flap(190 + 24 * place), .55) for place, begin, length, *_ in FLIPS]
    return mixed(SECONDS, (LIGHT_ON, switch, .3), *falls, (2.42, bell, .5), (LIGHT_OFF, switch, .22))


def film(name):
    with tempfile.NamedTemporaryFile(suffix=".raw") as heard:
        heard.write(encoded(sound(), peak=.4))
        heard.flush()
        command = (f"ffmpeg -y -loglevel error -f image2pipe -framerate {FPS} -c:v png -i - -f s16le -ar {RATE} -ac 1 -i {heard.name} "
                   f"-c:v libvpx-vp9 -pix_fmt yuv420p -crf 34 -b:v 0 -row-mt 0 -threads 1 -c:a libvorbis -q:a 2 "
                   f"-fflags +bitexact -flags:v +bitexact -flags:a +bitexact {CONTENT.parent / name}.webm")
        encoder = subprocess.Popen(command.split(), stdin=subprocess.PIPE)
        for number in range(round(SECONDS * FPS)):
            encoder.stdin.write(subprocess.run(["rsvg-convert"], input=frame(number / FPS).encode(), capture_output=True, check=True).stdout)
        encoder.communicate()
        assert encoder.returncode == 0


if __name__ == "__main__":
    film("logo")
