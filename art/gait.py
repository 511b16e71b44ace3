"""Legs that walk: feet stay where they are set down, and the knees follow. Lengths are in pixels."""
import math

from ink import *

ANKLE, HEEL, BALL = 16, 7, 21  # the ankle's height above the sole; how far heel and ball lie behind and before it

# One sets off and arrives with a share of a step: pictures of the clip, counted from 0, with that share. The last foot comes down
# beside the one that stands, first the near one and then the far one.
STARTS = (0, .3), (1, .55), (2, .8)
ENDS = (13, .7), (14, .4), (15, .12), (5, .7), (6, .4), (7, .12)


def phases(stride, reach, count=16, **_):
    """The phase of each picture in a clip of two steps, which begins as one foot passes the other."""
    return [reach / stride + (i + .5) / count for i in range(count)]


def eased(part):
    return (1 - math.cos(math.pi * part)) / 2


def through_door(part, figure, ground, rise=26):
    """Away from us, over a door's step: smaller and higher up, until part is 1."""
    scale = 1 - .16 * part
    return place(f"{120*(1-scale):.1f}", f"{ground*(1-scale)-rise*part:.1f}", figure, scale=f"{scale:.3f}")


def about(x, y, pitch):
    """Where the ankle is once the foot has turned about a point of its sole. A positive pitch lifts the toes."""
    turn = math.radians(pitch)
    return x * math.cos(turn) - y * math.sin(turn), x * math.sin(turn) + y * math.cos(turn)


def foot(phase, stride, ground, reach, heel=18, toe=-52, lift=15):
    """Where the ankle is before the hip and above the ground, and the foot's pitch. The phase runs from one heel's touch to
    the next; for a part of it, `ground`, the foot stands still while the figure passes over it, from `reach` on."""

    def standing(at):
        x = reach - stride * at
        down, up = ground * .16, ground * .6
        if at < down:
            pitch = heel * (1 - at / down)
            dx, y = about(HEEL, ANKLE, pitch)
            return x - HEEL + dx, y, pitch
        if at < up:
            return x, ANKLE, 0
        pitch = toe * eased((at - up) / (ground - up))
        dx, y = about(-BALL, ANKLE, pitch)
        return x + BALL + dx, y, pitch

    phase %= 1
    if phase < ground:
        return standing(phase)
    part = (phase - ground) / (1 - ground)
    (x1, y1, pitch1), (x2, y2, pitch2) = standing(ground - 1e-6), standing(0)
    return (x1 + (x2 - x1) * eased(part), y1 + (y2 - y1) * part + lift * math.sin(math.pi * part)**.8,
            pitch1 + (pitch2 - pitch1) * eased(min(1, part * 1.25)))


def both_feet(phase, feet, share=1.0):
    """The far one and the near one, which touches the ground at phase 0. A share of a step is how one sets off and arrives."""
    for at in phase + .5, phase:
        x, height, pitch = foot(at, **feet)
        standing = at % 1 < feet["ground"]
        yield (x, height, pitch) if standing else (x * share, ANKLE + (height - ANKLE) * share, pitch * share)


def knee(hip, ankle, thigh=62, shin=58):
    """The thigh's angle for a knee that bends forward, and the ankle, which is pulled closer if the leg can't reach it."""
    (x, y), (ax, ay) = hip, ankle
    way = min(math.hypot(ax - x, ay - y), thigh + shin - .5)
    along = math.atan2(ax - x, ay - y)
    bend = math.acos((thigh**2 + way**2 - shin**2) / (2 * thigh * way))
    return along + bend, (x + way * math.sin(along), y + way * math.cos(along))


SHOE = path("M-12,-4 q0,20 6,20 h30 q2,-14 -16,-18 z", INK)


def step(hip, foot, colour, shoe=SHOE, floor=404, thigh=62, shin=58):
    """A leg from the hip to its foot, which is a result of `foot`. The ankle is the shoe's origin."""
    x, height, pitch = foot
    angle, (ax, ay) = knee(hip, (hip[0] + x, floor - height), thigh, shin)
    upper, kx, ky = limb(*hip, thigh, math.degrees(angle), 26, colour)
    lower, ax, ay = limb(kx, ky, shin, math.degrees(math.atan2(ax - kx, ay - ky)), 22, colour)
    return upper + lower + place(f"{ax:.1f}", f"{ay:.1f}", shoe, f"{-pitch:.1f}")
