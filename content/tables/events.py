"""Achievements, daily tasks, sign-in gifts, and the computer's bases of the campaign."""
from content.curves import levels, nice, ramp

DAY = 86400

# Targets of the three stages; a text for the description where it names a grade.
ACHIEVEMENTS = {
    1: (2, 6, 9),                    # level of the headquarters
    2: (1, 2, 3),                    # troops of the barracks unlocked: its levels 2, 3 and 5
    3: (3, 6, 9),                    # level of a depot or vault
    4: (3, 6, 9),                    # level of the training centre
    5: (1, 2, 3),                    # grade of a transformed troop
    6: (1, 2, 3),                    # quality of a piece of equipment at level 5
    7: (1, 2, 3),                    # gem of level 3, 5 and 7
    8: (10, 30, 50),                 # player level
    9: (30, 90, 150),                # stars in the campaign
    10: (50000, 1000000, 10000000),  # metal looted
    11: (5, 30, 100),                # obstacles cleared
    12: (50000, 1000000, 10000000),  # oil looted
    13: (1, 50, 500),                # attacks on players won
    14: (10, 100, 1000),             # headquarters of players destroyed
    15: (400, 1200, 2400),           # war points
    16: (10, 100, 1000),             # attacks on the base repelled
    17: (1, 3, 5),                   # level of the alliance bastion
    18: (20, 200, 2000),             # times that troops were given to allies
    19: (5, 50, 500),                # revenge attacks won
    20: (1, 2, 3),                   # quality of a recruited hero
    21: (1, 4, 8),                   # friends who play
}
GRADES = {1: "C", 2: "A", 3: "S"}


def achievement(number):
    def stage(n):
        need = {"v": ACHIEVEMENTS[number][n - 1]}
        if number == 5:
            need["q"] = GRADES[n]
        return {"need": need, "r": {"c": (50, 300, 1000)[n - 1], "g": (5, 15, 40)[n - 1]}}

    return levels(3, stage)


# A task: the headquarters level from which it can be done, its target at level 1, the target's growth a level, and the
# gold that skips it.
TASKS = {
    "a1": (1, 1000, 2.0, 5),   # resources collected, one building at a time
    "a2": (1, 1, 1, 5),        # mines or wells upgraded
    "a3": (1, 400, 1.9, 8),    # metal looted
    "a4": (1, 400, 1.9, 8),    # oil looted
    "b1": (3, 1, 1, 3),        # calls for troops to the alliance
    "b2": (3, 2, 1.1, 5),      # troops given to allies
    "b3": (3, 1, 1, 5),        # goods bought in the shop
    "b4": (1, 20, 1.2, 5),     # troops trained
    "c1": (3, 1, 1.1, 5),      # equipment strengthened
    "c2": (2, 1, 1, 8),        # research begun in the training centre
    "c3": (1, 1, 1, 8),        # barracks upgraded
    "c4": (4, 1, 1, 5),        # heroes recruited
    "c5": (4, 1, 1, 5),        # heroes trained
    "d1": (2, 2, 1.1, 3),      # mines set
    "d2": (4, 1, 1, 5),        # gems combined
    "d3": (1, 1, 1, 8),        # towers upgraded
    "d4": (1, 5, 0.9, 5),      # walls upgraded: dearer with each level, they soon cost more than a day brings
    "e1": (1, 3, 1.1, 8),      # players attacked
    "e2": (1, 1, 1.1, 8),      # attacks on players won
    "e3": (1, 2, 1.1, 8),      # campaign stages attacked
    "e4": (1, 1, 1, 10),       # battles won with three stars
}


def daily(level):
    """The window has pictures and names for merit, for gold, and for metal with oil."""
    supplies = [(f"resource.{resource}", nice(200 * 1.9 ** level)) for resource in ("ra", "rb")]
    prizes = ([("user.credit", 20 + 10 * level)], supplies, [("user.credit", 40 + 20 * level)], supplies,
              [("user.gold", 3 + level)])
    return {str(number): {
        "r": {str(n): {"name": name, "num": count} for n, (name, count) in enumerate(prizes[number - 1], 1)},
        "_need": {task: {"n": nice(first * growth ** (level - 1)), "g": gold}
                  for task, (opens, first, growth, gold) in TASKS.items() if task[0] == letter and opens <= level},
    } for number, letter in enumerate("abcde", 1)}


STAGES = 50


def stage(number):
    """A base of the campaign; the server lays it out and keeps count of the loot that is left in it."""
    loot = ramp(700, 600000, number, STAGES)
    return {"uid": 100000 + number, "m": 1 + number // 10, "blevel": 1 + (number - 1) // 5,
            "loot": {"ra": loot, "rb": loot, "c": 8 + 2 * number}}


# Elite stages have numbers of their own, by which the server knows them, and the strength of every tenth stage.
ELITE = {str(100 + n): stage(10 * n) | {"uid": 100100 + n, "loot": {}} for n in range(1, 6)}


def tip(picture, kind, name, jump):
    return {"pic": f"{picture}={kind}", "title": f"dailyTip_{name}_title", "content": f"dailyTip_{name}_content",
            "jump": jump}


TIPS = {
    "attack": tip("UI/soilders/c1_l.png", 1, "attack", "ui_BattlefieldUICtrl"),
    "shop": tip("UI/items/gold.g1.png", 1, "shop", "shopui_0_gold"),
    "build": tip("UI/buildings/tower.t1_1.png", 1, "build", "shopui_5_tower"),
    "train": tip("UI/soilders/c2_l.png", 1, "train", "buildingtips_barracks_b1"),
    "collect": tip("UI/buildings/producer.ra_1.png", 1, "collect", "buildingtips_producer_ra"),
    "smith": tip("UI/equipment/equipment.sd11.png", 1, "smith", "smithui_0"),
    "tasks": tip("achievementIcon.png", 0, "tasks", "ui_AchievementLayer"),
    "alliance": tip("UI/buildings/bastion.b1_1.png", 1, "alliance", "buildingtips_bastion_b1"),
}

SECTIONS = {
    "achievements": {f"a{number}": achievement(number) for number in ACHIEVEMENTS},
    "dailyTask": levels(10, daily),
    "dailySign": {str(day): {"t": (day - 1) * DAY, "r": {"1": {"name": name, "num": count}}}
                  for day, (name, count) in enumerate((("soilders.c1", 10), ("soilders.c2", 10), ("soilders.c4", 3),
                                                       ("soilders.c6", 3), ("equipment.sd13", 1)), 1)},
    "attackBarrier": levels(STAGES, stage) | ELITE,
    "box": {"b1": {"1": {"_data": {"life": 200}, "repairTime": 1}}},  # the chests of the chest event
    # Loot by the difference of the headquarters levels, attacker less defender: no honour in robbing the weak.
    "robResourceRate": {str(difference): rate for difference, rate in zip(
        range(-3, 5), (1.0, 1.0, 1.0, 1.0, 0.8, 0.5, 0.25, 0.1))},
    "rankPointFix": 1.6,
}

FILES = {"dailyReward.json": {"dailytips": {
    "cate1": [TIPS["collect"], TIPS["build"]], "cate2": [TIPS["train"], TIPS["attack"], TIPS["tasks"]],
    "cate3": [TIPS["build"], TIPS["attack"], TIPS["shop"]], "cate4": [TIPS["alliance"], TIPS["smith"]],
    "cate5": [TIPS["smith"], TIPS["shop"]]}}}
