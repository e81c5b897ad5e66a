"""Timed buffs: the three items of a group differ in how long they last; the factors are read from the first."""

DAY = 86400

FACTORS = {
    "landmineBuff": {},  # shows the mines of an enemy
    "soilderBuff": {"adm": 0.2, "adf": 0.2, "alife": 0.2, "as": 0.1, "sdm": 0.2, "sdf": 0.2, "slife": 0.2, "ss": 0.1,
                    "m": 0.2},
    "towerBuff": {"ldm": 0.3, "wlife": 0.5, "tdm": 0.2, "tdf": 0.2, "tlife": 0.3, "tfire": 0.1, "jdm": 0.2, "jdf": 0.2,
                  "jlife": 0.2, "jsd": 0.1},
    "heroBuff": {"ddm": 0.2, "dlife": 0.3, "dss": 0.15},
    "baseBuff": {"fighting": 0.2, "lra": 0.2, "lrb": 0.2, "lpra": 0.25, "lprb": 0.25},
}

SECTIONS = {group: {f"b{n}": {"t": days * DAY, "gold": gold} | factors
                    for n, (days, gold) in enumerate(((1, 30), (3, 80), (7, 160)), 1)}
            for group, factors in FACTORS.items()}
