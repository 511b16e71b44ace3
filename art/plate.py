"""A plate on a door, to be tapped."""
from ink import *

save("plate", 128, 54, [box(3, 3, 122, 48, RUST, 14, width=5)])
