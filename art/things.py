"""What can be looked at, cut out of the rooms' pictures: laid over its place it is not seen until it lights up."""
import base64

from ink import *


def rect(x, y, w, h, r=6):
    return (x, y, w, h), f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}"/>'


def disc(x, y, r):
    return (x - r, y - r, 2 * r, 2 * r), f'<circle cx="{x}" cy="{y}" r="{r}"/>'


def oval(x, y, rx, ry):
    return (x - rx, y - ry, 2 * rx, 2 * ry), f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}"/>'


def outline(points):
    xs, ys = [x for x, _ in points], [y for _, y in points]
    place = (min(xs), min(ys), max(xs) - min(xs), max(ys) - min(ys))
    return place, f'<polygon points="{" ".join(f"{x},{y}" for x, y in points)}"/>'


def seats(x):
    half = [(2, 645), (4, 626), (12, 613), (24, 610), (36, 613), (45, 626), (48, 645), (62, 727), (132, 727), (132, 777)]  # no pane
    return outline([(x + along, y) for along, y in half] + [(x - along, y) for along, y in reversed(half)])


ROOMS = {
    "stop/background": {
        "door": rect(1177, 443, 176, 380),
        "lamp": outline([(830, 258), (877, 302), (865, 310), (855, 369), (838, 369), (838, 758), (849, 820), (811, 820), (822, 758),
                         (822, 369), (805, 369), (795, 310), (783, 302)]),
        "lampAtStop": outline([(1610, 258), (1657, 302), (1645, 310), (1635, 369), (1618, 369), (1618, 758), (1629, 820), (1591, 820),
                               (1602, 758), (1602, 369), (1585, 369), (1575, 310), (1563, 302)]),
        "shelter": outline([(1655, 502), (1780, 470), (1890, 460), (2000, 470), (2125, 502), (2116, 530), (2096, 530), (2096, 823),
                            (1684, 823), (1684, 530), (1664, 530)]),
        "hook": rect(1937, 521, 38, 40, 10),
        "sign": disc(2190, 330, 67),
        "timetable": rect(2137, 417, 106, 136),
        "moon": disc(2330, 190, 76),
        "puddle": oval(1800, 901, 182, 18),
    },
    "waitingroom/background": {
        "door": rect(192, 297, 276, 530),
        "window": outline([(557, 193), (923, 193), (923, 489), (938, 489), (938, 519), (542, 519), (542, 489), (557, 489)]),
        "clock": disc(1105, 410, 122),
        "bench": outline([(597, 596), (1073, 596), (1073, 690), (1083, 690), (1083, 724), (1032, 724), (1032, 835), (1008, 835),
                          (1008, 724), (662, 724), (662, 835), (638, 835), (638, 724), (587, 724), (587, 690), (597, 690)]),
        "paper": outline([(906, 651), (972, 651), (983, 697), (897, 697)]),
        "tickets": outline([(1287, 167), (1813, 167), (1813, 497), (1839, 497), (1839, 539), (1813, 539), (1813, 825), (1287, 825),
                            (1287, 539), (1259, 539), (1259, 497), (1287, 497)]),
        "shadow": outline([(1640, 500), (1640, 460), (1654, 420), (1672, 402), (1656, 372), (1668, 346), (1692, 335), (1716, 346),
                           (1728, 372), (1712, 402), (1732, 420), (1744, 460), (1744, 500)]),
        "bell": outline([(1396, 500), (1404, 484), (1420, 476), (1432, 474), (1440, 462), (1448, 474), (1462, 476), (1476, 484),
                         (1484, 500)]),
        "map": rect(1927, 151, 296, 276),
        "shelf": outline([(1927, 499), (1955, 499), (1955, 471), (1981, 471), (1981, 459), (2023, 459), (2023, 471), (2051, 471),
                          (2051, 499), (2088, 499), (2108, 438), (2125, 430), (2140, 438), (2160, 499), (2165, 499), (2165, 485),
                          (2171, 485), (2171, 471), (2213, 471), (2213, 485), (2219, 485), (2223, 499), (2223, 523), (1927, 523)]),
        "stove": outline([(2297, 0), (2349, 0), (2349, 537), (2395, 537), (2395, 570), (2382, 570), (2382, 813), (2264, 813),
                          (2264, 570), (2251, 570), (2251, 537), (2297, 537)]),
    },
    "tram/inside": {
        "door": rect(105, 283, 350, 556, 14),
        "hills": rect(577, 221, 266, 78),
        "map": rect(897, 221, 646, 78),
        "coffee": rect(1597, 221, 266, 78),
        "warning": rect(1937, 221, 266, 78),
        **{f"window{i + 1}": rect(541 + 340 * i, 303, 338, 356, 40) for i in range(5)},
        **{f"seats{i + 1}": seats(x) for i, x in enumerate((730, 1410, 2090))},
        "driver": rect(2487, 293, 286, 543, 10),
    },
}

for room, things in ROOMS.items():
    picture = base64.b64encode((CONTENT / f"{room}.png").read_bytes()).decode()
    width, height = (2400, 1080) if room.startswith("waiting") else (2880, 1080)
    for name, ((x, y, w, h), clip) in things.items():
        print(f'{room.split("/")[0]}/things/{name}: position [{(x + w / 2 - width / 2) / 100:g}, '
              f'{(height / 2 - y - h / 2) / 100:g}], size [{w / 100:g}, {h / 100:g}]')
        save(f'{room.split("/")[0]}/things/{name}', w, h, [
            place(-x, -y, cut(clip, f'<image width="{width}" height="{height}" href="data:image/png;base64,{picture}"/>'))
        ])
