"""In the last tram a daughter lets go of her kite and runs, and her mother kneels down to her. They hold each other, and stay hand in
hand.

Drawn as if the mother looked to the right; in the tram it is the other way round."""
from people import *

COAT, DARK, TROUSERS, FAR = "#6b3a5b", "#522a49", "#262b52", "#1a1f3f"
SMALL, TOP = .73, 110  # how the girl's own measures become these
RUN = dict(stride=270, ground=.42, reach=52, heel=8, toe=-50, lift=30)
HANDS = 174, 248  # where they hold each other's

# Poses at their seconds, in pixels and degrees. In between they are eased from one into the next.
MOTHER = dict(
    kneels=[(.2, 0), (.9, 1), (4.3, 1), (5.1, 0)],
    leans=[(.2, 0), (.6, 10), (.95, 5), (1.18, 7), (1.36, -6), (1.8, 8), (2.4, 3), (3.1, 9), (3.7, 6), (4.05, 2),
           (4.35, 4), (4.7, 7), (5.2, 0)],
    nods=[(.1, 0), (.45, 12), (.95, 8), (1.18, 10), (1.36, 8), (1.8, 0), (3.7, 2), (4.05, 12), (4.4, 12), (5, 20), (5.4, 14)],
    near=[(0, (152, 220)), (.2, (94, 234)), (.28, (94, 234)), (.6, (150, 236)), (.92, (198, 234)), (1.15, (200, 226)), (1.36, (194, 240)),
          (1.8, (208, 212)), (2.45, (196, 246)), (2.75, (208, 214)), (3.4, (196, 246)), (3.7, (200, 238)), (4.05, (222, 196)),
          (4.25, (219, 203)), (4.4, (222, 196)), (4.75, (184, 244)), (5.1, HANDS)],
    far=[(0, (141, 235)), (.28, (141, 235)), (.6, (166, 216)), (.92, (206, 176)), (1.15, (206, 184)), (1.36, (186, 230)), (3.7, (186, 230)),
         (4.1, (200, 244)), (4.4, (198, 246)), (4.75, (166, 250)), (5.1, (141, 235))],
    shuts=[(1.26, 0), (1.3, 1), (3.85, 1), (3.9, 0)])
GIRL = dict(  # how far her hands are before her, and how high
    x=[(1.28, 184), (1.6, 178), (3.7, 178), (4.1, 224)],
    leans=[(.5, 0), (.75, 11), (1.15, 12), (1.36, 5), (1.8, 10), (2.4, 13), (3.1, 8), (3.75, 11), (4.1, 2), (4.6, 0)],
    nods=[(.1, 0), (.5, 8), (1.2, 12), (1.5, -8), (3.8, -8), (4.1, 12), (4.4, 12), (5.1, 18), (5.4, 14)],
    sinks=[(1.2, 0), (1.5, 22), (3.8, 22), (4.1, 0)],
    near=[(.4, (7, 304)), (.6, (30, 270)), (.85, (84, 218)), (1.2, (88, 212)), (1.45, (88, 232)), (3.7, (88, 232)), (4.1, (64, 244)),
          (4.4, (60, 250)), (5.1, (224 - HANDS[0], HANDS[1]))],
    far=[(.4, (-18, 302)), (.6, (-6, 284)), (.85, (84, 202)), (1.2, (88, 196)), (1.45, (78, 226)), (3.7, (78, 226)), (4.1, (20, 280)),
         (4.5, (-18, 302))],
    plait=[(.65, 0), (.85, 44), (1.15, 52), (1.4, -24), (1.65, 8), (1.9, 0)],
    shuts=[(1.2, 0), (1.25, 1), (3.9, 1), (3.95, 0)])


def runs(at, start=.65, fast=.8, slows=1.14, ends=1.28):
    """How much of her way lies behind her."""
    def gone(at):
        speeding, full, braking = (max(0, min(at, end) - begin) for begin, end in ((start, fast), (fast, slows), (slows, ends)))
        return speeding**2 / 2 / (fast - start) + full + braking - braking**2 / 2 / (ends - slows)
    return gone(at) / gone(ends)


def posed(person, at):
    """The pose at this second."""
    def now(keys):
        for (start, first), (end, second) in zip(keys, keys[1:]):
            if at < end:
                part = eased(max(0, (at - start) / (end - start)))
                mixed = [a + (b - a) * part for a, b in zip(*(pose if isinstance(pose, tuple) else (pose,) for pose in (first, second)))]
                return tuple(mixed) if len(mixed) > 1 else mixed[0]
        return keys[-1][1]
    return {name: now(keys) for name, keys in person.items()}


class Body:
    """Turns about the hip, with all that is drawn on it."""

    def __init__(self, x, y, degrees, hip, scale=(1, 1)):
        self.x, self.y, self.degrees, self.hip, self.scale = x, y, degrees, hip, scale

    def holds(self, parts):
        return (f'<g transform="translate({self.x:.1f},{self.y:.1f}) scale({self.scale[0]},{self.scale[1]}) rotate({self.degrees:.1f}) '
                f'translate({-self.hip[0]},{-self.hip[1]})">{parts}</g>')

    def inside(self, place):
        """Where that is, as the body is drawn."""
        turn, x, y = math.radians(self.degrees), (place[0] - self.x) / self.scale[0], (place[1] - self.y) / self.scale[1]
        return self.hip[0] + x * math.cos(turn) + y * math.sin(turn), self.hip[1] - x * math.sin(turn) + y * math.cos(turn)


def reach(shoulder, hand, colour, skin, held=""):
    """The upper arm, and the lower one: something may lie between them."""
    (x, y), (hx, hy) = shoulder, hand
    way, along = min(math.hypot(hx - x, hy - y), 89.5), math.atan2(hx - x, hy - y)
    upper, ex, ey = limb(x, y, 48, math.degrees(along - math.acos((48**2 + way**2 - 42**2) / (2 * 48 * way))), 22, colour)
    hx, hy = x + way * math.sin(along), y + way * math.cos(along)
    lower = limb(ex, ey, 42, math.degrees(math.atan2(hx - ex, hy - ey)), 20, colour)[0] + circle(hx, hy, 11, skin, width=5)
    return upper, lower + (place(f"{hx:.1f}", f"{hy:.1f}", held) if held else "")


def mother(kneels, leans, nods, near, far, shuts, mouth="smile", punch=False):
    """Body, head, upper and lower arm, from the back to the front."""
    hip = 119 - 6 * kneels, 268 + 52 * kneels
    body = Body(*hip, leans, (119, 268))
    back = "".join(reach((122, 148), body.inside(far), DARK, BROWN))
    legs = (step((hip[0] - 3, hip[1]), (44 * kneels, ANKLE, 0), FAR)
            + step((hip[0] + 3, hip[1]), (-60 * kneels, ANKLE + 4 * kneels, -74 * kneels), TROUSERS))
    head = place(128, 124, place(-128, -124, conductor_head(78, mouth, "happy" if shuts > .5 else "open")), f"{nods:.1f}")
    upper, lower = reach((118, 150), body.inside(near), COAT, BROWN, PUNCH if punch else "")
    return body.holds(back) + legs + body.holds(uniform(0)), body.holds(head), body.holds(upper), body.holds(lower)


def daughter(x, leans, nods, sinks, near, far, plait, shuts, steps=0, share=0, looks_back=False):
    """Body, head and arm, from the back to the front."""
    hip, size = (120, 268), (-SMALL, SMALL)
    body, upright = (Body(x, TOP + SMALL * hip[1], degrees, hip, size) for degrees in (leans, 0))
    feet = [(ahead * share, ANKLE + (height - ANKLE) * share, pitch * share)
            for ahead, height, pitch in (foot(at, **RUN) for at in (steps + .5, steps))]
    legs = [step((at, 268 + sinks * .3), one, colour, BOOT) for at, colour, one in ((112, DARK_BLUE, feet[0]), (122, BLUE, feet[1]))]
    behind, before = (
        "".join(reach(shoulder, body.inside((x - ahead, y)), colour, FRECKLED))
        for shoulder, (ahead, y), colour in (((112, 176), far, DARK_BLUE), ((116, 178), near, BLUE)))
    head = girl_head(96 + sinks, "open" if share and not shuts else "closed", "happy" if shuts > .5 else "open", nods, plait)
    if looks_back:
        head = f'<g transform="translate(236,0) scale(-1,1)">{head}</g>'
    return body.holds(behind) + upright.holds("".join(legs)) + body.holds(pyjamas(0)), body.holds(head), body.holds(before)


def together(at):
    pose, way = posed(GIRL, at), runs(at)
    if way < 1:
        pose["x"] = 360 - 176 * way
    mouth = "closed" if at < .2 else "open" if at < .8 else "smile"
    body, head, upper, lower = mother(**posed(MOTHER, at), mouth=mouth, punch=at < .2)
    small_body, small_head, small_arm = daughter(**pose, steps=176 * way / SMALL / RUN["stride"] + .13, share=min(1, 8 * way, 8 * (1 - way)))
    return body + small_body + head + upper + small_head + small_arm + lower


def moments():
    """When each picture begins: more of them for what is fast."""
    at = 0
    for end, rate in ((.55, 12), (1.5, 24), (3.7, 14), (4.5, 20), (5.4, 14)):
        while at < end - .5 / rate:
            yield round(at, 3)
            at += 1 / rate


def mirrored(width, *parts):
    return f'<g transform="translate({width},0) scale(-1,1)">{"".join(parts)}</g>'


def in_rows(items, count):
    return ",\n        ".join(", ".join(items[i:i + count]) for i in range(0, len(items), count))


def write_clip(times):
    frames = [f'"pictures/reunion/{i + 1}"' for i in range(len(times))]
    seconds = [f"{at:g}" for at in times] + ["10"]  # the last one stays
    (CONTENT.parent / "animations" / "tram" / "reunion.json").write_text(
        '{"class": "AnimationClip", "sprites": [{\n'
        f'    "times": [\n        {in_rows(seconds, 16)}],\n    "frames": [\n        {in_rows(frames, 6)}]}}]}}\n')


times = [*moments()]
for i, at in enumerate(times):
    save(f"reunion/{i + 1}", 400, 420, [mirrored(420, together(at))])
if __name__ == "__main__":
    write_clip(times)

# Hand in hand, for the rest of the ride: as they stand, with eyes shut, and looking elsewhere.
for name, change in ("stands", {}), ("blinks", dict(shuts=1)), ("looks", dict(nods=2)):
    save(f"conductor/{name}", 240, 420, mother(**posed(MOTHER, 9) | change))
    save(f"girl/{name}", 240, 420, [mirrored(240, *daughter(**posed(GIRL, 9) | dict(x=120) | change))])
# Over her shoulder to who gets out, with the hand that is free.
for i, hand in enumerate([(-34, 276), (-58, 236), (-67, 204), (-55, 176)]):
    wave = posed(GIRL, 9) | dict(x=120, nods=4, far=hand)
    save(f"girl/waves{i + 1}", 240, 420, [mirrored(240, *daughter(**wave, looks_back=True))])
save("girl/kite", 200, 300, [place(100, 150, KITE, scale=SMALL)])
