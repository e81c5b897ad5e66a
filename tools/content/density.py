"""Pixels a point of the pictures; the painter and the engine follow it."""

DENSITY = 2
# What the game only shows at half its size or less needs no more pixels than points; nor does the ground, which is
# soft, and would hold up the loading with four times as many.
DENSITIES = {"mainui/mapBg": 1, "buildings/": 1, "UI/soldierres/": 1, "buildings/magic/": 2, "buildings/box/box_colect_icon.png": 2}


def density(name):
    return max(((len(folder), value) for folder, value in DENSITIES.items() if name.startswith(folder)), default=(0, DENSITY))[1]
