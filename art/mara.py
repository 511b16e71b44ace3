"""Mara, who asks the questions, from the side: walking, standing and talking."""
import math

from ink import *

COAT, DARK, SCARF, HAIR, TROUSERS = "#c9a44c", "#a5823a", RUST, "#2b1c2a", "#27335c"


def figure(phase=0.0, walking=False, breath=0, mouth=None, hand=None):
    """Phase runs from 0 to 1 through two steps. Breath lowers what is above the hips; a hand that talks is lifted."""
    swing = math.sin(phase * 2 * math.pi) * (30 if walking else 0)
    lift = abs(math.cos(phase * 2 * math.pi)) * (7 if walking else 0)
    hip_x, hip_y = 120, 268 - lift
    lift -= breath
    parts = []
    for angle, colour in ((-swing, "#1d2747"), (swing, TROUSERS)):
        parts.append(leg(hip_x, hip_y, angle, colour, bend=max(0.0, -angle) * 1.1 + (6 if walking else 0)))
    parts.insert(0, arm(118, 162 - lift, swing * 0.9 + 4, DARK))
    top = 138 - lift
    parts.append(path(f"M92,{top} q28,-16 54,0 l10,{96-breath} q8,44 14,66 q-50,16 -98,0 q8,-40 10,-66 z", COAT))
    parts.append(path(f"M124,{top+20} l4,{140-breath}", width=4))
    parts.append(circle(138, top + 62, 4, INK, width=1) + circle(140, top + 98, 4, INK, width=1))
    parts.append(arm(118, 162 - lift, *((-swing * 0.9 + 4, COAT) if hand is None else (hand, COAT, 70))))
    # head, looking to the right
    head = 92 - lift
    parts.append(path(f"M84,{head} q-8,-58 40,-58 q44,0 44,48 q0,14 -6,22 l-64,12 q-16,-4 -14,-24 z", HAIR))
    parts.append(path(f"M112,{head-8} q0,-24 26,-24 q26,0 26,30 l6,12 l-8,4 q0,22 -22,22 q-26,0 -28,-20 z", SKIN))
    parts.append(path(f"M106,{head-10} q20,4 38,-20 q16,6 22,14 q-4,-34 -40,-36 q-34,0 -36,34 z", HAIR))
    parts.append(f'<ellipse cx="150" cy="{head+2:.1f}" rx="4" ry="6" fill="{INK}"/>')
    parts.append(mouths(151, head + 23)[mouth] if mouth else path(f"M144,{head+22} q8,4 12,-2", width=4))
    parts.append(path(f"M92,{top-2} q30,20 62,-2 l2,16 q-32,18 -66,2 z", SCARF))
    parts.append(path(f"M96,{top+10} q-30,8 -{40 if walking else 26},{30 if not walking else 14} l14,10 q16,-18 32,-20 z", SCARF))
    return "".join(parts)


save("mara/stand", 240, 420, [figure()])
save("mara/stand2", 240, 420, [figure(breath=3)])
for i, (mouth, hand) in enumerate(TALK):
    save(f"mara/talk{i + 1}", 240, 420, [figure(mouth=mouth, hand=hand)])
for i in range(8):
    save(f"mara/walk{i + 1}", 240, 420, [figure(i / 8, True)])
