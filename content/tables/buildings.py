"""Buildings: what a level costs, takes, holds and needs.

A kind is one row of KINDS; the curves make its levels. Two rules keep the game going for every player: a level costs
no more than the storages can hold that the headquarters allow before it (the tests check it), and everything that a
beginner builds in the first ten minutes takes seconds.
"""
from content.curves import between, levels, nice, ramp

HOUR, DAY = 3600, 86400
TOP_HEADQUARTERS = 10


def headquarters_for(level, top, first):
    """The headquarters level that a building's level needs, when the kind comes with headquarters level `first`."""
    if top == 1:
        return first
    return first + (TOP_HEADQUARTERS - first) * (level - 1) // (top - 1)


def seconds(level, top, first, last):
    """Early levels pass quickly, so the waiting grows faster at first than the price."""
    if first == 0:
        return 0
    return nice(first * (last / first) ** (((level - 1) / max(top - 1, 1)) ** 0.75))


# category, name: levels, headquarters level, price in, price first and last, time first and last, life first and last
KINDS = {
    ("producer", "ra"): (11, 1, "rb", 150, 600000, 10, 4 * DAY, 300, 3600),
    ("producer", "rb"): (11, 1, "ra", 150, 600000, 10, 4 * DAY, 300, 3600),
    ("producer", "rc"): (6, 4, "ra", 12000, 1500000, 1200, 6 * DAY, 900, 3600),
    ("storage", "s1"): (11, 1, "ra", 300, 900000, 15, 4 * DAY, 400, 4800),
    ("storage", "s2"): (9, 4, "rb", 10000, 1500000, 1200, 5 * DAY, 900, 4800),
    ("house", "h1"): (8, 1, "ra", 250, 1200000, 15, 5 * DAY, 250, 2600),
    ("barracks", "b1"): (10, 1, "ra", 200, 1400000, 20, 5 * DAY, 300, 3200),
    ("barracks", "b2"): (6, 7, "rb", 350000, 2000000, 8 * HOUR, 7 * DAY, 1400, 3400),
    ("techcenter", "tc1"): (10, 2, "rb", 700, 1500000, 40, 5 * DAY, 300, 3200),
    ("bastion", "b1"): (6, 3, "ra", 4000, 1800000, 300, 6 * DAY, 900, 5200),
    ("missilebase", "m1"): (5, 5, "rb", 60000, 1500000, 2 * HOUR, 6 * DAY, 900, 3000),
    ("herohall", "h1"): (1, 4, "rc", 200, 200, HOUR, HOUR, 1800, 1800),
    ("herohall", "h2"): (1, 6, "rc", 1500, 1500, 4 * HOUR, 4 * HOUR, 2400, 2400),
    ("commandCenter", "cc"): (5, 6, "rb", 120000, 2000000, 4 * HOUR, 7 * DAY, 1800, 4400),
    ("tower", "t1"): (11, 1, "ra", 250, 1000000, 20, 5 * DAY, 400, 3000),
    ("tower", "t2"): (10, 2, "ra", 900, 1100000, 60, 5 * DAY, 420, 2900),
    ("tower", "t3"): (9, 3, "ra", 5000, 1300000, 600, 6 * DAY, 450, 2400),
    ("tower", "t4"): (9, 4, "ra", 15000, 1400000, 1800, 6 * DAY, 600, 2900),
    ("tower", "t5"): (8, 5, "ra", 50000, 1600000, 2 * HOUR, 6 * DAY, 800, 3200),
    ("tower", "t6"): (7, 6, "ra", 120000, 1800000, 4 * HOUR, 7 * DAY, 1000, 3400),
    ("tower", "t7"): (5, 8, "ra", 600000, 2400000, 12 * HOUR, 8 * DAY, 2200, 4200),
    ("tower", "t8"): (4, 9, "ra", 1200000, 2800000, DAY, 9 * DAY, 2800, 4600),
    ("defense", "d1"): (11, 1, "ra", 50, 500000, 0, 0, 300, 9000),
    ("landmine", "l1"): (8, 2, "ra", 300, 300000, 0, 0, 1, 1),
    ("landmine", "l2"): (1, 3, "ra", 1500, 1500, 0, 0, 1, 1),
    ("landmine", "l3"): (7, 5, "ra", 12000, 500000, 0, 0, 1, 1),
    ("landmine", "l4"): (7, 4, "ra", 4000, 400000, 0, 0, 1, 1),
    ("landmine", "l5"): (6, 6, "ra", 30000, 600000, 0, 0, 1, 1),
}

# How many buildings of a kind the headquarters levels 1 to 10 allow.
LIMITS = {
    "producer.ra": (2, 3, 3, 4, 5, 5, 6, 6, 7, 7),
    "producer.rb": (2, 3, 3, 4, 5, 5, 6, 6, 7, 7),
    "producer.rc": (0, 0, 0, 1, 1, 2, 2, 2, 3, 3),
    "storage.s1": (1, 2, 2, 2, 2, 3, 3, 3, 4, 4),
    "storage.s2": (0, 0, 0, 1, 1, 1, 1, 1, 1, 1),
    "house.h1": (1, 2, 2, 3, 3, 4, 4, 4, 5, 5),
    "barracks.b1": (1, 2, 2, 3, 3, 3, 3, 4, 4, 4),
    "barracks.b2": (0, 0, 0, 0, 0, 0, 1, 1, 2, 2),
    "techcenter.tc1": (0, 1, 1, 1, 1, 1, 1, 1, 1, 1),
    "bastion.b1": (0, 0, 1, 1, 1, 1, 1, 1, 1, 1),
    "missilebase.m1": (0, 0, 0, 0, 1, 1, 1, 1, 1, 1),
    "herohall.h1": (0, 0, 0, 1, 1, 1, 1, 1, 1, 1),
    "herohall.h2": (0, 0, 0, 0, 0, 1, 1, 1, 1, 1),
    "commandCenter.cc": (0, 0, 0, 0, 0, 1, 1, 1, 1, 1),
    "tower.t1": (2, 2, 2, 3, 3, 4, 4, 5, 5, 6),
    "tower.t2": (0, 1, 2, 2, 3, 3, 4, 4, 5, 6),
    "tower.t3": (0, 0, 1, 1, 2, 2, 3, 3, 4, 4),
    "tower.t4": (0, 0, 0, 1, 2, 2, 3, 3, 4, 4),
    "tower.t5": (0, 0, 0, 0, 1, 2, 2, 3, 3, 4),
    "tower.t6": (0, 0, 0, 0, 0, 1, 2, 2, 3, 3),
    "tower.t7": (0, 0, 0, 0, 0, 0, 0, 1, 2, 2),
    "tower.t8": (0, 0, 0, 0, 0, 0, 0, 0, 1, 1),
    "defense.d1": (20, 50, 75, 100, 125, 150, 175, 200, 225, 250),
    "landmine.l1": (0, 2, 3, 4, 5, 6, 6, 6, 7, 8),
    "landmine.l2": (0, 0, 2, 2, 3, 3, 4, 4, 5, 6),
    "landmine.l3": (0, 0, 0, 0, 1, 2, 2, 3, 3, 4),
    "landmine.l4": (0, 0, 0, 2, 2, 3, 3, 4, 4, 5),
    "landmine.l5": (0, 0, 0, 0, 0, 1, 2, 2, 3, 4),
}

# Damage a second first and last, shot interval (ms), range, blast radius, targets (0 ground, 1 air, 2 both).
TOWERS = {
    "t1": (12, 90, 500, 430, 0, 0),
    "t2": (14, 110, 900, 470, 0, 2),
    "t3": (8, 55, 4000, 620, 60, 0),
    "t4": (30, 160, 1000, 500, 0, 1),
    "t5": (14, 70, 1500, 400, 70, 0),
    "t6": (45, 190, 1200, 400, 0, 2),
    "t7": (120, 240, 250, 420, 0, 2),
    "t8": (60, 130, 300, 460, 0, 2),
}

# Damage first and last, radius that sets it off, blast radius, waits for flyers.
MINES = {
    "l1": (100, 800, 60, 90, False),
    "l2": (9999, 9999, 50, 70, False),  # buries whoever steps on it
    "l3": (350, 1600, 70, 130, False),
    "l4": (120, 700, 130, 100, True),
    "l5": (500, 1800, 130, 60, True),
}


def capacity(level):
    """What one storage holds of ra and of rb."""
    return ramp(1500, 1300000, level, 11)


def special(category, name, level, top):
    """What only some kinds have: the members beside price, time and life."""
    data, row = {}, {}
    if category == "producer":
        hourly = ramp(1500, 9000, level, 11) if name != "rc" else ramp(60, 200, level, top)
        data = {"ps": round(hourly / HOUR, 5), "mp": nice(hourly * between(1 if name != "rc" else 4, 14, level, top))}
    elif category == "storage":
        holds = {"ra": capacity(level), "rb": capacity(level)} if name == "s1" else {
            "rc": ramp(4000, 60000, level, top)}
        row = {"storage": {"ra": 0, "rb": 0, "rc": 0} | holds}
    elif category == "house":
        row = {"population": (20, 28, 36, 44, 50, 56, 60, 64)[level - 1]}
    elif category == "barracks":
        data = {"population": 20 + 10 * level}
    elif category == "missilebase":
        row = {"population": level}
    elif category == "bastion":
        row = {"population": 5 + 5 * level, "r": 200 + 10 * level,
               "storage": {"ra": capacity(level + 2) // 4, "rb": capacity(level + 2) // 4, "rc": 500 * level}}
    elif category == "tower":
        first, last, interval, reach, blast, air = TOWERS[name]
        damage = nice(ramp(first, last, level, top) * interval / 1000)
        data = {"dm": damage, "df": 20 + 12 * level, "ls": interval, "r": reach, "an": 1, "br": blast, "air": air}
        row = {"reloadPrice": {}, "ammoSize": 9999}
        if name == "t7":
            data["radd"] = 120
            row = {"reloadPrice": {"rb": 4000 * level}, "ammoSize": 1000 + 100 * level}
        elif name == "t8":
            # The beam grows by the factor "dmadd" with each hit on one target; in the other mode it splits.
            data |= {"dmadd": 1.04, "addMax": 12, "damageHurt": nice(damage * 0.6), "damageNum": 4 + (level >= 3)}
            row = {"reloadPrice": {"rc": 100 * level}, "ammoSize": 800 + 100 * level}
    elif category == "landmine":
        first, last, trigger, blast, air = MINES[name]
        data = {"dm": ramp(first, last, level, top), "sr": trigger, "br": blast, "air": air}
        row = {"rebuildResource": {"ra": nice(price(category, name, level) * 0.4)}}
    return data, row


def price(category, name, level):
    top, _, _, first, last = KINDS[category, name][:5]
    return ramp(first, last, level, top)


def building(category, name):
    top, start, resource, _, _, quick, slow, weak, strong = KINDS[category, name]

    def level_row(level):
        data, row = special(category, name, level, top)
        life = ramp(weak, strong, level, top)
        return {
            "_data": {"life": life} | data,
            "resource": {"ra": 0, "rb": 0, "rc": 0} | {resource: price(category, name, level)},
            "time": seconds(level, top, quick, slow),
            "repairTime": nice(between(10, 900, level, top)),
            "_need": {"basement.basement": [headquarters_for(level, top, start)]},
        } | row

    return levels(top, level_row)


def headquarters(level):
    cost = 0 if level == 1 else ramp(1200, 2400000, level - 1, TOP_HEADQUARTERS - 1)
    times = (0, 60, 300, HOUR, 8 * HOUR, DAY, 2 * DAY, 4 * DAY, 6 * DAY, 9 * DAY)
    row = {
        "_data": {"life": ramp(1200, 9000, level, TOP_HEADQUARTERS)},
        "resource": {"ra": cost, "rb": 0, "rc": 0},
        "time": times[level - 1],
        "repairTime": nice(between(20, 1200, level, TOP_HEADQUARTERS)),
        "_need": {"basement.basement": [max(level - 1, 1)]},
        "res": {"ra": ramp(10, 1200, level, TOP_HEADQUARTERS)},  # the search for an opponent
        "unlock": {kind: counts[level - 1] for kind, counts in LIMITS.items()},
    }
    if level >= 4:
        row["heroLevel"] = 5 * (level - 3)
    return row


# Removed for a fee: level-1 price and time; some hide gold.
OBSTACLES = {f"o{n}": ("ra" if n % 2 else "rb", (50, 100, 200, 400, 800, 1500)[(n - 1) // 2], 10 + 15 * (n - 1), 2 + n // 3)
             for n in range(1, 13)}

FLAGS = ("jp", "gb", "de", "fr", "nl", "be", "ro", "se", "dk", "au", "ch")
VIP_ORNAMENTS = (13, 14, 15, 16, 17, 28, 29, 30, 31, 32)  # each VIP level opens one


def ornament(name):
    """Flags and the plain pieces cost resources, the finer ones gold, the finest come with a VIP level."""
    number = 0 if name in FLAGS else int(name[1:])
    gold = 0 if number < 4 else 50 + 25 * (number % 8) if number < 14 else 200 + 50 * (number % 8)
    resource = {"ra": 0 if gold else 500 + 500 * number, "rb": 0, "rc": 0}
    vip = VIP_ORNAMENTS.index(number) + 1 if number in VIP_ORNAMENTS else 0
    return {"1": {"_data": {"life": 100}, "resource": resource, "gold": gold, "time": 0, "repairTime": 1,
                  "num": 1 if number >= 14 else 3, "needVipLevel": vip, "_need": {"basement.basement": [1]}}}


def obstacle(name):
    resource, cost, time, gold = OBSTACLES[name]
    return {"1": {"_data": {"life": 100}, "resource": {"ra": 0, "rb": 0, "rc": 0} | {resource: cost}, "time": time,
                  "repairTime": 1, "r": {"gold": gold}}}


# The alliance's base: paid with its own currency (csv). The skill that a building's levels open stands beside it.
ALLIANCE = {
    ("aproducer", "aproducer"): ("s1", "s2", "s3"),
    ("amissilebase", "amissilebase"): ("s4",),
    ("acreditbase", "acreditbase"): ("s5",),
    ("aherobase", "aherobase"): ("s6",),
    ("ahouse", "ahouse"): ("s7",),
    ("abattlebase", "abattlebase"): ("s8",),
}
ALLIANCE_LEVELS = 10


def alliance_building(category, name):
    skills = ALLIANCE.get((category, name), ())

    def row(level):
        result = {
            "_data": {"life": ramp(2000, 12000, level, ALLIANCE_LEVELS)},
            "resource": {"ra": 0, "rb": 0, "rc": 0},
            "csv": 0 if level == 1 else ramp(2000, 800000, level, ALLIANCE_LEVELS),
            "time": seconds(level, ALLIANCE_LEVELS, 600, 5 * DAY),
            "repairTime": 60,
            "_need": {"abasement.abasement": [max(level - 1, 1) if category == "abasement" else level]},
            "unlock": {skill: level for skill in skills},
        }
        if category == "abasement":
            result["unlock"] = {f"{kind}.{kind}": 1 for kind, _ in ALLIANCE}
            result["population"] = 20 + 3 * level
        return result

    return levels(ALLIANCE_LEVELS, row)


ORNAMENTS = [f"d{n}" for n in (*range(1, 18), *range(28, 33))] + list(FLAGS)

SECTIONS = {"basement": {"basement": levels(TOP_HEADQUARTERS, headquarters)},
            "abasement": {"abasement": alliance_building("abasement", "abasement")},
            "obstacle": {name: obstacle(name) for name in OBSTACLES},
            "ornament": {name: ornament(name) for name in ORNAMENTS}}
for _category, _name in KINDS:
    SECTIONS.setdefault(_category, {})[_name] = building(_category, _name)
for _category, _name in ALLIANCE:
    SECTIONS[_category] = {_name: alliance_building(_category, _name)}
