"""How buildings look: the descriptions buildings/CATEGORY_NAME.json, and with them the names of the pictures.

The middle of a picture is the middle of the footprint; the game shows the pictures at half their size. KIND is
CATEGORY_NAME, except for the headquarters, whose pictures are called basic0:
  KIND_LEVEL_body.png, KIND_LEVEL_damagedbody.png, KIND_1_destroyedbody.png: files in buildings/CATEGORY/, or frames
  of the kind's sheet for towers, mines, walls, obstacles and ornaments. Only the levels of STAGES have pictures;
  those between show the ones before.
  KIND_anim_%d.png: the moving part, frames of the sheet. Towers have KIND_gun_%d.png instead, the weapon's directions.
Frames of all sheets share one space of names, so each carries its kind.
"""
import buildings

# Categories without a sheet.
STILL = ("basement", "bastion", "commandCenter", "abasement", "abattlebase", "acreditbase", "aherobase", "ahouse",
         "amissilebase", "aproducer")
# Sheets that several kinds or the fight share; any other kind has KIND.plist.
SHARED_SHEETS = {"obstacle": "obstacle.plist", "ornament": "ornament.plist", "box": "box_disappear.plist",
                 "defense": "defense_d1_1.plist"}

ODD = tuple(range(1, 12, 2))
STAGES = {
    "basement.basement": tuple(range(1, 11)), "defense.d1": tuple(range(1, 12)), "house.h1": ODD[:4],
    "producer.ra": ODD, "producer.rb": ODD, "producer.rc": ODD[:3], "techcenter.tc1": ODD[:4],
    "barracks.b1": ODD[:3], "barracks.b2": ODD[:3], "storage.s1": ODD, "storage.s2": ODD[:5],
}

# Cells along one side of the footprint.
SIDES = {"basement": 4, "bastion": 3, "commandCenter": 4, "barracks": 3, "techcenter": 3, "missilebase": 3, "herohall": 3,
         "producer": 3, "storage": 3, "house": 2, "tower": 2, "defense": 1, "landmine": 1, "ornament": 2, "obstacle": 2,
         "box": 2, "abasement": 5}
SMALL_OBSTACLES = ("o1", "o2", "o3", "o4")
FLAGS_AND_PLANTS = ("d1", "d2", "d3", "d4", "d5", "d6", *buildings.FLAGS)

# Frames and seconds a frame of the moving part.
MOVING = {"house": (8, 0.12), "storage": (8, 0.12), "producer": (12, 0.1), "barracks": (10, 0.1),
          "techcenter": (10, 0.1), "missilebase": (10, 0.1), "herohall": (10, 0.1)}
# The game hides the still picture of these ornaments: each frame is the whole of one.
SPARKLING, SPARKLE = ("d14", "d15", "d16", "d17"), (8, 0.15)
# Where the middle of the bubble that collects stands, so that its point touches the building's top.
BUBBLE_HEIGHTS = {"producer": 88, "box": 68}
# Where bars and tips stand that would cover, or lie under, what is shown on a building's top.
BAR_HEIGHTS = {"bastion": 118}  # above the alliance's shield
WEAPON_DIRECTIONS = 32
TWO_WEAPONS = [name for name, tower in buildings.TOWERS.items() if tower.ammunition]


def side(category, name):
    if name in SMALL_OBSTACLES or (category == "ornament" and name in FLAGS_AND_PLANTS):
        return 1
    return SIDES.get(category, 3)


def sparkles(category, name):
    return category == "ornament" and name in SPARKLING


def sheet(category, name):
    if category == "landmine":  # with the frames of the explosion
        return f"landmine{min(int(name[1:]), 4)}_res.plist"
    return SHARED_SHEETS.get(category, f"{category}_{name}.plist")


def pictures(category, name):
    """The still pictures by look: level-normal, then damaged and destroyed."""
    stem = "basic0" if category == "basement" else f"{category}_{name}"
    if category == "landmine":
        return {"1-normal": f"landmine{name[1:]}_1_animBody.png"}
    levels = STAGES.get(f"{category}.{name}", (1,))
    looks = {f"{level}-normal": f"{stem}_{level}_body.png" for level in levels}
    if category not in ("obstacle", "ornament", "box"):
        looks |= {f"{level}-damaged": f"{stem}_{level}_damagedbody.png" for level in levels}
        looks["1-destroyed"] = f"{stem}_1_destroyedbody.png"
    return looks


def moving(category, name, frames, delay, part="anim"):
    return {"0": {"fileName": f"{category}_{name}_{part}_%d.png", "delay": delay, "frameCount": frames, "x": 0, "y": 0}}


def look(category, name, state, picture):
    cells = side(category, name)
    height = 28 * cells + (20 if category in ("tower", "basement") else 0)
    result = {
        "DVSprite": {"0": picture},
        "boundingBox": {"0": {"x": 0, "y": height / 4, "w": 44 * cells, "h": 14 * cells + height / 2}},
        "ProgressBar": {"x": 0, "y": BAR_HEIGHTS.get(category, height)},
        # The place of a tower's badges, or of a bubble.
        "Stamp": {"x": 26, "y": 0} if category == "tower" else {"x": 0, "y": BUBBLE_HEIGHTS.get(category, 0)},
    }
    if state == "destroyed":
        return result
    if category == "tower":
        result["DVAnimSprite"] = moving(category, name, WEAPON_DIRECTIONS, 0.1, "gun")
        if name in TWO_WEAPONS:  # one weapon a way of fighting, and one without ammunition
            result["DVAnimSprite2"] = moving(category, name, WEAPON_DIRECTIONS, 0.1, "gun2")
            result["DVSpriteEmpty"] = {"0": f"tower_{name}_empty.png"}
        if name == "t5":  # the coil that lights up
            result["DVSprite"]["1"] = "tower_t5_coil.png"
    elif category == "box":  # the glint of a chest that cannot be opened yet
        result["DVAnimSprite"] = moving(category, name, 8, 0.15)
    elif sparkles(category, name):
        result["DVAnimSprite"] = moving(category, name, *SPARKLE)
    elif category in MOVING and state == "normal":
        result["DVAnimSprite"] = moving(category, name, *MOVING[category])
    return result


def description(category, name):
    cells = side(category, name)
    result = {"row": cells, "col": cells,
              "repForCreate": category in ("producer", "herohall", "box") or sparkles(category, name)}
    if category not in STILL:
        result["plistFile"] = sheet(category, name)
    for state, picture in pictures(category, name).items():
        result[state] = look(category, name, state.split("-")[1], picture)
    return result


KINDS = [(category, name) for category, names in buildings.SECTIONS.items() for name in names] + [("box", "b1")]
FILES = {f"buildings/{category}_{name}.json": description(category, name) for category, name in KINDS}
# The computer's bases have a headquarters and houses of their own, which need no look of their own.
FILES |= {f"buildings/{kind}_npc.json": FILES[f"buildings/{kind}.json"] for kind in ("basement_basement", "house_h1")}
