"""What the signs of the case say: pictures, for they are read in every language. Each is drawn about its middle."""
from ink import *


def way_out(colour=PAPER):
    runner = path("M14,-7 L5,6 L14,13 L11,24 M5,6 L-3,15 H-14 M14,-7 L24,-1 L32,-5 M14,-7 L3,-9 L-4,0", line=colour, width=5)
    return (path("M-72,0 h34 m-12,-12 l12,12 l-12,12", line=colour, width=6) + circle(19, -17, 5.5, colour, line="none")
            + runner + path("M44,-22 H66 V22 H44", line=colour, width=5))


def waiting(colour=PAPER):
    def seated(x):
        return circle(x, -17, 6.5, colour, line="none") + path(f"M{x},-4 V9 H{x+14} V24", line=colour, width=7)

    people = "".join(seated(x) for x in (-8, 38, 84))
    return (circle(-88, 0, 23, "none", line=colour, width=5) + path("M-88,-14 V0 L-78,6", line=colour, width=5) + people
            + path("M-23,-4 V24 M-23,15 H104", line=colour, width=4))


def ticket(colour=LAMP):
    return path("M-52,-20 H52 V-8 a8,8 0 0 0 0,16 V20 H-52 V8 a8,8 0 0 0 0,-16 z", colour, line="none") + path(
        "M24,-14 V16", line=INK, width=4, gap=8) + path("M-34,-7 H8 M-34,7 H-8", line=INK, width=5)


def line(number, colour):
    tram = (path("M-17,-18 h34 q7,0 7,8 v20 q0,8 -7,8 h-34 q-7,0 -7,-8 v-20 q0,-8 7,-8 z", colour, line="none")
            + box(-17, -11, 34, 14, PAPER, 3, line="none") + path("M-7,-24 h14 M-11,22 l-5,6 M11,22 l5,6", line=colour, width=4)
            + circle(-13, 11, 3, PAPER, line="none") + circle(13, 11, 3, PAPER, line="none"))
    return circle(0, -27, 22, colour, line="none") + text(0, -16, number, 31) + place(0, 27, tram)


def let_sleep():
    bell = path("M-10,6 q4,-4 4,-10 q0,-8 6,-8 q6,0 6,8 q0,6 4,10 z M-2,10 h4", INK, line=INK, width=3)
    return place(-46, 0, bell + circle(0, 0, 15, "none", line=RUST, width=4) + path("M-10.5,-10.5 L10.5,10.5", line=RUST, width=4)) + "".join(
        text(x, 10 - i * 2, "z", 22 + i * 5, INK) for i, x in enumerate((-6, 18, 46)))
