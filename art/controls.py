"""What buttons, boxes and bars are made of: white, for a control's own colour. content/controls/shapes/ cuts it up."""
from ink import *

WHITE, SHADE = "#ffffff", "#cdcdd7"


def mark(points):
    """Thick, and without an outline of its own."""
    return path("M" + " L".join(f"{x},{y}" for x, y in points), line=WHITE, width=9)


save("controls", 236, 116, [
    box(2.5, 2.5, 59, 59, WHITE, 16, width=5),                                     # panel
    box(68.5, 2.5, 59, 59, SHADE, 16, width=5),                                    # button, with a foot to press it down to
    f'<rect x="71" y="5" width="54" height="47" rx="13" fill="{WHITE}"/>',
    box(134, 2, 28, 28, WHITE, 14, width=4),                                       # track
    circle(198, 32, 25.5, WHITE, width=5),                                         # knob
    mark([(10, 91), (20, 101), (38, 79)]),                                         # check
    mark([(62, 84), (74, 96), (86, 84)]),                                          # arrow
])
