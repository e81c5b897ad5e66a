"""Pixels a point of the pictures; the painter and the engine follow it."""

DENSITY = 2
# What the game only shows at half its size or less needs no more pixels than points. The ground is sharp enough
# with half as many again: at two pixels a point it would take 42 MB. So are the landscapes of the attack menu, which
# the player waits for when it opens first, and fire and smoke.
DENSITIES = {"mainui/mapBg": 1.5, "UI/battlefield/battlefield_bg": 1.5, "buildings/": 1, "UI/soldierres/": 1,
             "buildings/magic/": 1.5, "UI/soldierEffect/": 1.5, "buildings/box/box_colect_icon.png": 2}


def density(name):
    return max(((len(folder), value) for folder, value in DENSITIES.items() if name.startswith(folder)),
               default=(0, DENSITY))[1]
