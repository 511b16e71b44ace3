"""The ring that shows for a moment where Mara is going."""
from ink import *

save("mark", 96, 48, [glow(48, 24, 24, strength=0.35),
                      f'<ellipse cx="48" cy="24" rx="38" ry="15" {style(line=INK, width=9, opacity=0.6)}/>',
                      f'<ellipse cx="48" cy="24" rx="38" ry="15" {style(line=GLOW, width=5)}/>'])
