"""Mara, who asks the questions: seven frames from the side, standing and walking."""
import math

from ink import *

COAT, DARK, SCARF, HAIR, TROUSERS = "#c9a44c", "#a5823a", RUST, "#2b1c2a", "#27335c"


def figure(phase, walking):
    """Phase runs from 0 to 1 through two steps."""
    swing = math.sin(phase * 2 * math.pi) * (30 if walking else 0)
    lift = abs(math.cos(phase * 2 * math.pi)) * (7 if walking else 0)
    hip_x, hip_y = 120, 268 - lift
    parts = []

    def leg(angle, colour):
        bend = max(0.0, -angle) * 1.1 + (6 if walking else 0)
        thigh, kx, ky = limb(hip_x, hip_y, 62, angle, 26, colour)
        shin, fx, fy = limb(kx, ky, 58, angle - bend, 22, colour)
        shoe = path(f"M{fx-12:.1f},{fy-4:.1f} q0,20 6,20 h30 q2,-14 -16,-18 z", INK)
        return thigh + shin + shoe

    def arm(angle, colour):
        upper, ex, ey = limb(118, 162 - lift, 48, angle, 22, colour)
        lower, hx, hy = limb(ex, ey, 42, angle + 18, 20, colour)
        return upper + lower + circle(hx, hy, 11, SKIN, width=5)

    parts.append(arm(swing * 0.9 + 4, DARK))
    parts.append(leg(-swing, "#1d2747"))
    parts.append(leg(swing, TROUSERS))
    top = 138 - lift
    parts.append(path(f"M92,{top} q28,-16 54,0 l10,96 q8,44 14,66 q-50,16 -98,0 q8,-40 10,-66 z", COAT))
    parts.append(path(f"M124,{top+20} l4,140", width=4))
    parts.append(circle(138, top + 62, 4, INK, width=1) + circle(140, top + 98, 4, INK, width=1))
    parts.append(arm(-swing * 0.9 + 4, COAT))
    # head, looking to the right
    head = 92 - lift
    parts.append(path(f"M84,{head} q-8,-58 40,-58 q44,0 44,48 q0,14 -6,22 l-64,12 q-16,-4 -14,-24 z", HAIR))
    parts.append(path(f"M112,{head-8} q0,-24 26,-24 q26,0 26,30 l6,12 l-8,4 q0,22 -22,22 q-26,0 -28,-20 z", SKIN))
    parts.append(path(f"M106,{head-10} q20,4 38,-20 q16,6 22,14 q-4,-34 -40,-36 q-34,0 -36,34 z", HAIR))
    parts.append(f'<ellipse cx="150" cy="{head+2:.1f}" rx="4" ry="6" fill="{INK}"/>')
    parts.append(path(f"M144,{head+22} q8,4 12,-2", width=4))
    parts.append(path(f"M92,{top-2} q30,20 62,-2 l2,16 q-32,18 -66,2 z", SCARF))
    parts.append(path(f"M96,{top+10} q-30,8 -{40 if walking else 26},{30 if not walking else 14} l14,10 q16,-18 32,-20 z", SCARF))
    return "".join(parts)


save("mara/stand", 240, 420, [figure(0, False)])
for i in range(8):
    save(f"mara/walk{i + 1}", 240, 420, [figure(i / 8, True)])
