"""What the picture fades to."""
from ink import *

save("curtain", 8, 8, ['<rect width="8" height="8" fill="#000000"/>'])
