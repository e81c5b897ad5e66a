"""Achievements, daily tasks, sign-in gifts, and the computer's bases of the campaign."""
from content.curves import levels, nice, ramp

DAY = 86400

# Targets of the three stages; a text for the description where it names a grade.
ACHIEVEMENTS = {
    1: (2, 6, 9), 2: (1, 2, 3), 3: (3, 6, 9), 4: (3, 6, 9), 5: (1, 2, 3), 6: (1, 2, 3), 7: (1, 2, 3), 8: (10, 30, 50),
    9: (30, 90, 150), 10: (50000, 1000000, 10000000), 11: (5, 30, 100), 12: (50000, 1000000, 10000000), 13: (1, 50, 500),
    14: (10, 100, 1000), 15: (400, 1200, 2400), 16: (10, 100, 1000), 17: (1, 3, 5), 18: (20, 200, 2000), 19: (5, 50, 500),
    20: (1, 2, 3), 21: (1, 4, 8),
}
GRADES = {1: "C", 2: "A", 3: "S"}


def achievement(number):
    def stage(n):
        need = {"v": ACHIEVEMENTS[number][n - 1]}
        if number == 5:
            need["q"] = GRADES[n]
        return {"need": need, "r": {"c": (50, 300, 1000)[n - 1], "g": (5, 15, 40)[n - 1]}}

    return levels(3, stage)


# The headquarters level from which it can be done, target at level 1, growth a level, gold to skip it.
TASKS = {
    "a1": (1, 1000, 2.0, 5), "a2": (1, 1, 1, 5), "a3": (1, 400, 1.9, 8), "a4": (1, 400, 1.9, 8),
    "b1": (3, 1, 1, 3), "b2": (3, 2, 1.1, 5), "b3": (3, 1, 1, 5), "b4": (1, 20, 1.2, 5),
    "c1": (3, 1, 1.1, 5), "c2": (2, 1, 1, 8), "c3": (1, 1, 1, 8), "c4": (4, 1, 1, 5), "c5": (4, 1, 1, 5),
    "d1": (2, 2, 1.1, 3), "d2": (4, 1, 1, 5), "d3": (1, 1, 1, 8), "d4": (1, 5, 1.15, 5),
    "e1": (1, 3, 1.1, 8), "e2": (1, 1, 1.1, 8), "e3": (1, 2, 1.1, 8), "e4": (1, 1, 1, 10),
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
