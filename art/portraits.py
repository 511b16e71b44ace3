"""The people in the speech window, with six expressions each, and their mouths while they speak.

A body is drawn where it is in the picture, and cut off by its lower edge. A head (`faces.py`) is placed on the neck, where it tilts
and sinks a little with the expression (`turn` in degrees, `dy`). Each person's parts come in the order in which they lie over each
other."""
from faces import face, shaded, tone
from ink import *
from people import ribbon

W, H = 440, 512
EXPRESSIONS = ("normal", "warm", "smile", "surprise", "serious", "moved")


def mara(expression, lids="open", speaks=0):
    """A yellow coat, a scarf, and a pencil behind her ear."""
    coat, hair = "#c9a44c", "#2b1c2a"
    turn, dy = {"normal": (0, 0), "warm": (-1, 0), "smile": (-3, 0), "surprise": (-4, -8), "serious": (3, 8), "moved": (-3, 6)}[expression]
    back = place(
        226, 214 + dy,
        path(
            "M-100,-30 C-110,-140 -50,-152 4,-150 C70,-150 112,-110 104,-20 C104,40 100,70 86,92 L-84,104 C-112,70 -104,10 -100,-30 z",
            hair), turn)
    body = shaded("M36,512 C40,412 78,370 150,352 H296 C366,372 400,420 404,512 z", coat,
                  tone("M0,512 V300 H150 Q96,400 128,512 z") + tone("M150,340 H330 Q240,420 130,380 z"))
    lapels = path("M232,400 L222,512 M150,356 L120,430 L170,424 L222,490 M296,354 L330,426 L284,424 L226,486", width=6)
    scarf = (shaded("M118,396 q-26,50 -22,104 l44,6 q-2,-54 26,-92 z", RUST, tone("M80,380 h34 v140 h-40 z"))
             + path("M98,482 l42,6", line=PAPER, width=6, opacity=.7)
             + shaded("M120,334 Q220,392 316,330 Q338,364 322,396 Q220,446 116,398 Q100,366 120,334 z", RUST,
                      tone("M90,320 H150 Q140,380 170,440 H90 z") + tone("M120,320 H320 V346 Q220,396 120,356 z")))
    fringe = path(
        "M-92,-6 C-100,-90 -70,-136 4,-138 C62,-138 100,-104 100,-38 C90,-52 66,-70 46,-88 "
        "C22,-56 -34,-36 -70,-40 C-78,-30 -80,-14 -80,4 z", hair)
    shine = path("M-52,-104 Q-20,-124 16,-122", line="#6a4a68", width=9)
    pencil = place(
        -72, -38,
        path("M-36,20 L34,-19", line=INK, width=19) + path("M-34,19 L24,-13", line=LAMP, width=9)
        + path("M-35,20 L-28,16", line=RUST, width=9) + path("M22,-12 L34,-19", line=PAPER, width=6), 6)
    neck = path("M176,300 h92 v70 q-46,30 -92,0 z", "#b97f62")
    head = face(SKIN, expression, "#5b3a2b", hair, lids=lids, speaks=speaks)
    return back + neck + body + lapels + scarf + place(226, 214 + dy, head + fringe + shine + pencil, turn)


def watchman(expression, lids="open", speaks=0):
    """An old man with a cap, and whiskers that move as he smiles or speaks."""
    coat, dark, white = "#2f5d63", "#234a50", "#d5d8e2"
    turn, dy = {"normal": (0, 0), "warm": (-1, 0), "smile": (-2, 0), "surprise": (-3, -8), "serious": (2, 8), "moved": (-3, 8)}[expression]
    body = shaded("M14,512 C18,410 60,372 140,350 H306 C384,374 422,414 426,512 z", coat,
                  tone("M0,512 V300 H140 Q80,410 110,512 z") + tone("M150,340 H330 Q240,420 130,380 z"))
    lapels = (path("M150,350 L96,414 L150,470 L224,512 L292,470 L346,410 L300,350", dark)
              + "".join(circle(x, y, 9, "#e0b765", width=5) for x, y in ((118, 490), (330, 490))))
    scarf = shaded("M120,336 Q220,384 318,332 Q334,372 316,404 Q220,440 122,404 Q104,370 120,336 z", "#8a3d3f",
                   tone("M90,320 H150 Q140,380 170,440 H90 z") + tone("M120,320 H320 V350 Q220,396 120,360 z"))
    sides = path("M-92,-40 C-112,0 -108,50 -84,72 L-64,40 V-40 z", white) + path("M82,-40 L92,-36 Q100,0 88,24 L82,0 z", white)
    lines = path("M-46,36 q8,10 20,12 M72,34 q-4,8 -12,10", line="#a8654f", width=4)
    lift = {"warm": -3, "smile": -5, "surprise": -4}.get(expression, 0)
    low, tips = lift - speaks * 4, lift * 2 - speaks * 3
    whiskers = path(
        f"M16,{42+lift} C-6,{34+lift} -44,{44+lift} -58,{72+tips} C-44,{76+low} -20,{80+low} 16,{66+low} "
        f"C46,{78+low} 70,{74+low} 84,{66+tips} C72,{40+lift} 40,{34+lift} 16,{42+lift} z", white)
    cap = (path("M-104,-50 C-116,-150 -50,-172 10,-170 C80,-168 116,-130 104,-52 Q0,-96 -104,-50 z", dark)
           + path("M-104,-52 Q0,-100 104,-54 L104,-78 Q0,-122 -106,-76 z", coat)
           + path("M-66,-56 Q20,-104 110,-54 Q122,-40 116,-30 Q30,-66 -62,-42 z", INK) + circle(22, -116, 15, "#e0b765", width=6))
    head = face("#dba088", expression, "#4d6c8c", white, "#c9463a", 0.7, 1.7, 13, lids, speaks)
    return (path("M170,300 h100 v70 q-50,30 -100,0 z", "#b0735e") + body + lapels + scarf
            + place(222, 212 + dy, sides + head + lines + whiskers + cap, turn))


def conductor(expression, lids="open", speaks=0):
    """Round glasses, a cap, and the strap of the bag with the tickets."""
    coat, dark, hair, skin, brass = "#6b3a5b", "#522a49", "#1c1428", "#8f5c45", "#e0b765"
    turn, dy = {"normal": (0, 0), "warm": (-1, 0), "smile": (-2, 0), "surprise": (-3, -6), "serious": (2, 4), "moved": (-3, 5)}[expression]
    strap = path("M330,350 L152,512", line=INK, width=26) + path("M330,350 L152,512", line="#a86b45", width=14) + ribbon(196, 472, 1.6)
    body = shaded(
        "M50,512 C52,418 88,384 164,362 H280 C352,384 388,418 390,512 z", coat,
        path("M222,380 V512", width=6) + strap + tone("M0,512 V300 H160 Q110,410 136,512 z")
        + tone("M150,350 H330 Q240,420 130,392 z"))
    collar = (path("M168,336 L152,376 Q220,420 292,374 L276,336 Q222,366 168,336 z", dark)
              + "".join(circle(x, y, 8, brass, width=5) for x, y in ((246, 430), (246, 476), (176, 372), (268, 370))))
    back = "".join(circle(x, y, r, hair) for x, y, r in ((-92, 34, 30), (-104, -4, 26), (-86, -34, 30), (92, -24, 20)))
    lenses = ("".join(f'<circle cx="{x}" cy="0" r="31" fill="#bfe3e6" opacity="0.14"/>' + circle(x, 0, 31, "none", width=11)
                      + circle(x, 0, 31, "none", line=brass, width=5)
                      for x in (-20, 50)) + path("M11,-2 Q15,-8 19,-2 M-51,-4 L-82,-12", line=brass, width=6))
    cap = (path("M-100,-66 L-118,-140 Q4,-196 124,-142 L104,-66 Q0,-104 -100,-66 z", coat)
           + path("M-102,-56 Q0,-102 106,-58 L106,-86 Q0,-130 -106,-84 z", dark)
           + path("M-104,-86 Q0,-132 106,-88", line=brass, width=5)
           + path("M-60,-62 Q24,-104 110,-60 Q124,-46 118,-38 Q34,-72 -56,-48 z", INK) + circle(24, -132, 16, brass, width=6)
           + path("M17,-132 h14 M24,-139 v14", width=4))
    head = face(skin, expression, "#c98a2e", hair, "#a63c2c", 0.75, 1.0, 8, lids, speaks)
    return (path("M178,290 h88 v76 q-44,26 -88,0 z", "#6e4535") + body + collar
            + place(222, 206 + dy, back + head + lenses + cap, turn))


def girl(expression, lids="open", speaks=0):
    """In pyjamas, with plaits and freckles, and a kite behind her."""
    pyjamas, hair, skin = "#8fb7d6", "#b5562c", "#eeb18c"
    turn, dy = {"normal": (0, 0), "warm": (-3, 0), "smile": (-5, 0), "surprise": (-4, -8), "serious": (4, 6), "moved": (-5, 4)}[expression]
    kite = place(
        98, 150,
        shape([(0, -130), (88, -20), (0, 170), (-88, -20)], PAPER) + shape([(0, -130), (88, -20), (0, -20)], RUST)
        + shape([(0, -20), (0, 170), (-88, -20)], TEAL) + path("M0,-130 V170 M-88,-20 H88", width=6), -16)
    body = shaded("M84,512 C86,440 116,412 176,398 H272 C330,412 358,440 360,512 z", pyjamas,
                  tone("M0,512 V380 H170 Q130,440 150,512 z") + tone("M160,390 H300 Q240,440 150,412 z"))
    stars = "".join(
        shape([(x, y - 10), (x + 4, y - 3), (x + 10, y), (x + 4, y + 3), (x, y + 10), (x - 4, y + 3), (x - 10, y), (x - 4, y - 3)], LAMP,
              line="none")
        for x, y in ((132, 470), (186, 494), (300, 448), (330, 490)))
    collar = path("M178,392 L150,424 L206,446 L224,418 L246,446 L300,420 L268,392 Q222,414 178,392 z", "#c9dfee") + path(
        "M226,430 V512", width=6)
    plaits = "".join(
        path(
            f"M{x},60 q{-14*s},20 {-4*s},40 q{-14*s},18 0,38 l{10*s},22 l{18*s},-22 q{14*s},-18 {2*s},-38 q{12*s},-20 {-4*s},-42 z",
            hair) + path(f"M{x-4*s},138 h{26*s}", line=TEAL, width=9) for x, s in ((-92, 1), (92, -1)))
    back = path("M-98,10 C-112,-120 -60,-146 2,-146 C70,-146 110,-116 100,10 L80,70 L-84,76 z", hair)
    freckles = "".join(f'<circle cx="{x}" cy="{y}" r="3.4" fill="#b5562c" opacity="0.8"/>'
                       for x, y in ((-48, 32), (-36, 40), (-26, 30), (58, 32), (68, 40), (74, 28), (2, 34)))
    gap = path("M22,66 v8", line="#8a2f3a", width=6) if expression == "smile" and not speaks else ""
    fringe = path(
        "M-92,0 C-104,-92 -70,-134 4,-136 C66,-136 102,-100 94,-10 C88,-40 78,-60 62,-76 L50,-56 L30,-82 L10,-54 L-12,-82 L-38,-46 "
        "L-56,-66 C-76,-46 -80,-24 -82,2 z", hair) + path("M4,-136 q-10,-24 10,-36 q-2,22 12,36", hair)
    head = face(skin, expression, "#2d8c93", hair, "#d0563f", 1.1, 0.6, 8, lids, speaks)
    return (kite + path("M188,350 h76 v58 q-38,24 -76,0 z", "#c48463") + body + stars + collar
            + place(226, 264 + dy, back + plaits + head + freckles + gap + fringe, turn, 0.94))


PEOPLE = {"mara": mara, "watchman": watchman, "conductor": conductor, "girl": girl}


def save_mouth(name, expression, speaks):
    """The part of the face that moves lies over it, in the middle half of its width; `menus/speech/portrait` knows where. What is
    above stays free for the eyes."""
    left, top, right, bottom = W / 4, 240, W * 3 / 4, H * 3 / 4
    eyes_end = 290 if name == "girl" else top
    shown = f'<rect x="{left}" y="{eyes_end}" width="{right-left}" height="{bottom-eyes_end}"/>'
    save(f"portraits/{name}_{expression}_speaks{speaks}", int(right - left), int(bottom - top),
         [place(-left, -top, cut(shown, PEOPLE[name](expression, speaks=speaks)))])


for name, portrait in PEOPLE.items():
    for expression in EXPRESSIONS:
        save(f"portraits/{name}_{expression}", W, H, [portrait(expression)])
        if expression != "smile":  # whose eyes are shut as it is
            save(f"portraits/{name}_{expression}_blink", W, H, [portrait(expression, "shut")])
        for speaks in (1, 2):
            save_mouth(name, expression, speaks)
