"""The card that an episode begins with: its back, the side with the title, and the line below the number."""
from ink import *

W, H = 420, 640
LINE = "#e0b765"


def card(parts):
    return [box(4, 4, W - 8, H - 8, NIGHT[0], 26), box(20, 20, W - 40, H - 40, NIGHT[1], 14, line=LINE, width=4), *parts]


def rails(y):
    """Towards the horizon, with their sleepers."""
    sleepers = [path(f"M{210-w},{y+d} H{210+w}", line=BRICK, width=t) for d, w, t in ((30, 22, 5), (62, 38, 7), (108, 62, 10))]
    return "".join(sleepers) + path(f"M202,{y} L146,{y+140} M218,{y} L274,{y+140}", line=LINE, width=6)


marks = [spoke(210, 270, hour / 25, 104, 118, line=LINE, width=5) for hour in range(25)]
save("card/back", W, H, card([
    glow(210, 270, 190, strength=0.35), circle(210, 270, 134, NIGHT[0], line=LINE), *marks,
    text(210, 302, "25", 92, LAMP, font="Noto Serif"), rails(440)]))
stars = [circle(x, y, r, GLOW, line="none") for x, y, r in
         ((70, 90, 2), (130, 60, 3), (330, 80, 2), (300, 130, 3), (90, 170, 2), (360, 190, 2), (210, 50, 2), (60, 260, 2), (350, 300, 2))]
save("card/face", W, H, card([*stars, glow(210, 600, 210, strength=0.25), rails(462)]))
save("card/line", 600, 8, ['<linearGradient id="out"><stop offset="0" stop-color="#ffd27a" stop-opacity="0.02"/><stop offset="0.5" '
                           'stop-color="#ffd27a"/><stop offset="1" stop-color="#ffd27a" stop-opacity="0.02"/></linearGradient>'
                           '<rect width="600" height="8" fill="url(#out)"/>'])
