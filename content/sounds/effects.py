"""Short sounds of the interface, the base and the battle."""
from content.synth import (band, bell, bass, brass, flute, marimba, melody, mix, noise, pitch, pluck, room, shape, strings,
                           sweep)


def chime(notes, gap=0.07, instrument=bell, ring=0.5, wet=0.2):
    """Notes one after another, all ringing on."""
    return room(mix(*((n * gap, 0.7, instrument(pitch(note), ring)) for n, note in enumerate(notes.split()))), 0.5, wet)


def click(note, wood=0.4):
    return mix((0, 1, marimba(pitch(note), 0.12)), (0, wood, noise(0.02, 800, 4000) * shape(0.02, 0.001, 4, 0.005)))


def thud(low=70, seconds=0.25, grit=0.5):
    return mix((0, 1, sweep(low * 2.2, low, seconds) * shape(seconds, 0.003, 5)),
               (0, grit, noise(seconds * 0.6, 100, 900) * shape(seconds * 0.6, 0.002, 6)))


def boom(low=45, seconds=0.8, bright=2500, seed=3):
    """An explosion: a falling rumble under crackling air."""
    crackle = noise(seconds, 60, bright, seed) * shape(seconds, 0.004, 6)
    return room(mix((0, 1, sweep(low * 3, low, seconds) * shape(seconds, 0.004, 5)), (0, 0.8, crackle),
                    (0, 0.3, noise(0.05, 1000, 7000, seed + 1) * shape(0.05, 0.001, 5, 0.01))), 0.6, 0.25)


def shot(seconds=0.09, bright=5000, low=180, seed=5):
    return room(mix((0, 0.7, noise(seconds, 400, bright, seed) * shape(seconds, 0.001, 7, 0.01)),
                    (0, 0.8, sweep(low * 2, low, seconds) * shape(seconds, 0.001, 5, 0.01))), 0.25, 0.12)


def burst(count, gap, **how):
    return mix(*((n * gap, 0.9, shot(seed=5 + n, **how)) for n in range(count)))


def whoosh(seconds=0.4, low=300, high=2500, seed=9):
    air = noise(seconds, low, high, seed)
    rise = shape(seconds, seconds * 0.4, 2, seconds * 0.4)
    return air * rise


def rocket(seconds=0.5):
    return mix((0, 0.8, whoosh(seconds)), (0, 0.4, sweep(500, 160, seconds) * shape(seconds, 0.02, 4)),
               (0, 0.6, shot(0.06, 2500, 120)))


def zap(start, end, seconds=0.2):
    glide = sweep(start, end, seconds) + 0.4 * sweep(start * 1.51, end * 1.51, seconds)
    return room(band(glide, 150, 7000) * shape(seconds, 0.004, 4), 0.3, 0.15)


def engine(low, seconds=0.45, rough=0.5):
    growl = sum(sweep(low * n * 0.8, low * n * 1.2, seconds) / n for n in (1, 2, 3, 4))
    return mix((0, 0.4, growl * shape(seconds, 0.06, 2, 0.15)), (0, rough, whoosh(seconds, 80, 700)))


def boots(count=3):
    return mix(*((n * 0.11, 0.8, thud(90 + 12 * (n % 2), 0.09, 0.9)) for n in range(count)))


def clank(note="E5"):
    return room(mix((0, 0.6, bell(pitch(note), 0.25)), (0, 0.5, thud(140, 0.12))), 0.3, 0.2)


def fanfare(text, beat, low):
    return room(mix((0, 0.8, melody(brass, text, beat)), (0, 0.5, melody(strings, low, beat)),
                    (0, 0.5, thud(60, 0.4))), 0.9, 0.3)


SOUNDS = {
    # interface
    "Button": lambda: click("G5"),
    "T_atk1": lambda: click("C5", 0.7),
    "Buy": lambda: chime("E5 B5 E6", 0.06),
    "getFail": lambda: chime("E4 C4", 0.13, marimba, 0.3),
    "star": lambda: chime("C6 E6 G6 C7", 0.05, bell, 0.6, 0.35),
    "userLvUp": lambda: fanfare("C4:.5 E4:.5 G4:.5 C5:2", 0.2, "C3:3.5"),
    "win": lambda: fanfare("G4:.5 G4:.5 G4:.5 C5:1.5 B4:.5 C5:.5 E5:3", 0.22, "C3:3 F3:1 C3:3"),
    "lose": lambda: room(mix((0, 0.6, melody(strings, "E4:1 D4:1 C4:1 B3:3", 0.35)),
                             (0, 0.6, melody(bass, "A2:3 E2:3", 0.35))), 1.0, 0.35),
    "lose_Arabic": lambda: room(mix((0, 0.7, melody(flute, "F4:1 E4:1 C#4:1 D4:.5 C#4:2.5", 0.33)),
                                    (0, 0.5, melody(bass, "D2:3 C#2:3", 0.33))), 1.0, 0.35),
    # base
    "building_place": lambda: room(mix((0, 1, thud(65, 0.3, 0.9)), (0.07, 0.3, clank("G4"))), 0.3, 0.15),
    "buildcomplete": lambda: mix((0, 0.5, thud(80, 0.2)), (0.05, 1, chime("G4 C5 E5", 0.09, marimba, 0.5))),
    "buildLvUp": lambda: chime("C5 E5 G5 C6", 0.08, pluck, 0.6, 0.3),
    "buildLvUp_Arabic": lambda: chime("D5 Eb5 F#5 G5 A5", 0.08, pluck, 0.6, 0.3),
    "collection1": lambda: room(mix((0, 0.7, clank("A5")), (0.06, 0.6, clank("C6")), (0.12, 0.5, clank("E6"))), 0.3, 0.1),
    "collection2": lambda: room(mix(*((n * 0.07, 0.7, sweep(260 + 70 * n, 620 + 90 * n, 0.09) * shape(0.09, 0.01, 2))
                                      for n in range(4))), 0.3, 0.15),
    "compose": lambda: mix((0, 0.8, clank("D5")), (0.22, 0.8, clank("D5")), (0.44, 0.9, chime("D5 F#5 A5 D6", 0.05))),
    "sound_c_train": lambda: mix((0, 0.8, boots(4)), (0.44, 0.6, click("C5"))),
    "sound_c_complete": lambda: mix((0, 0.6, boots(2)), (0.16, 0.8, chime("G4 D5", 0.1, brass, 0.25))),
    # buildings under fire
    "building_damage": lambda: mix((0, 1, thud(75, 0.3, 1.2)), (0.05, 0.5, noise(0.35, 300, 2500, 4) * shape(0.35))),
    "building_destroy": lambda: mix((0, 1, boom(40, 0.9)), (0.12, 0.6, boom(55, 0.6, 1800, 6))),
    "sound_hit1": lambda: thud(110, 0.14, 0.9),
    "sound_l1": lambda: boom(55, 0.6),
    "sound_l2": lambda: mix((0, 0.8, sweep(500, 70, 0.45) * shape(0.45, 0.01, 2)), (0.4, 1, thud(50, 0.3, 1))),
    "sound_l3": lambda: mix((0, 0.4, rocket(0.3)), (0.18, 1, boom(42, 0.8))),
    # troops: the shot, then what it does
    "sound_c1": lambda: burst(3, 0.06),
    "sound_c1-1": lambda: shot(0.05, 3000, 300),
    "sound_c2": lambda: mix((0, 0.7, whoosh(0.25, 400, 1800)), (0, 0.5, click("C4"))),
    "sound_c2-1": lambda: boom(70, 0.4),
    "sound_c3": lambda: burst(2, 0.1, bright=3500, low=150),
    "sound_c3-1": lambda: clank("C5"),
    "sound_c4": lambda: shot(0.2, 2500, 80),
    "sound_c4-1": lambda: boom(65, 0.4, 2000),
    "sound_c5": lambda: mix((0, 0.5, sweep(400, 900, 0.18) * shape(0.18, 0.01, 1)), (0.16, 1, boom(50, 0.7))),
    "sound_c5-1": lambda: boom(48, 0.7, 3000, 8),
    "sound_c6": lambda: burst(4, 0.045, bright=4000, low=200),
    "sound_c6-1": lambda: boom(80, 0.3),
    "sound_c7": lambda: rocket(0.55),
    "sound_c7-1": lambda: boom(52, 0.6),
    "sound_c8": lambda: chime("E5 G#5 B5", 0.06, flute, 0.3, 0.4),
    "sound_c8-1": lambda: chime("B5 E6", 0.05, bell, 0.4, 0.4),
    "sound_c9": lambda: mix((0, 0.7, sweep(1200, 350, 0.5) * shape(0.5, 0.1, 3)), (0, 0.3, whoosh(0.5))),
    "sound_c9-1": lambda: boom(40, 0.9, 2200, 11),
    "sound_c10": lambda: mix((0, 1, shot(0.3, 1800, 55)), (0, 0.4, thud(45, 0.4))),
    "sound_c10-1": lambda: boom(44, 0.7, 1800, 12),
    # troops landing
    "sound_deployC1": lambda: boots(3),
    "sound_deployC2": lambda: mix((0, 0.9, boots(2)), (0.2, 0.4, click("E4"))),
    "sound_deployC3": lambda: mix((0, 0.9, boots(4)), (0, 0.2, whoosh(0.3))),
    "sound_deployC4": lambda: engine(60),
    "sound_deployC5": lambda: mix((0, 0.9, boots(3)), (0.25, 0.4, click("A5")), (0.35, 0.4, click("A5"))),
    "sound_deployC6": lambda: mix(*((n * 0.07, 0.8, whoosh(0.1, 120, 900, 20 + n)) for n in range(6))),
    "sound_deployC7": lambda: engine(48, 0.55, 0.7),
    "sound_deployC8": lambda: mix((0, 0.8, SOUNDS["sound_deployC6"]()), (0.2, 0.4, bell(pitch("E5"), 0.4))),
    "sound_deployC9": lambda: mix((0, 0.6, engine(110, 0.7, 0.9)), (0, 0.6, whoosh(0.7, 200, 3000))),
    "sound_deployC10": lambda: mix((0, 1, engine(36, 0.8, 0.8)), (0.1, 0.7, thud(40, 0.4))),
    "sound_deployH1": lambda: fanfare("C4:.5 G4:1.5", 0.2, "C3:2"),
    # towers: the shot, then the hit
    "sound_t1": lambda: burst(4, 0.05, bright=5500, low=190),
    "sound_t1-1": lambda: shot(0.04, 4000, 350),
    "sound_t2": lambda: rocket(0.4),
    "sound_t2-1": lambda: boom(72, 0.35),
    "sound_t3": lambda: mix((0, 1, thud(55, 0.3, 0.8)), (0.02, 0.4, whoosh(0.4, 200, 1200))),
    "sound_t3-1": lambda: boom(48, 0.7),
    "sound_t4": lambda: burst(2, 0.09, bright=3000, low=110),
    "sound_t4-1": lambda: boom(85, 0.3, 3500),
    "sound_t5": lambda: mix((0, 0.7, zap(900, 2600, 0.12)), (0.08, 0.7, noise(0.25, 1500, 7000, 2) * shape(0.25))),
    "sound_t5-1": lambda: noise(0.2, 1200, 6000, 14) * shape(0.2, 0.002, 5),
    "sound_t6": lambda: zap(2200, 500, 0.25),
    "sound_t6-1": lambda: mix((0, 0.5, zap(700, 250, 0.15)), (0, 0.5, thud(90, 0.15))),
    "sound_t7": lambda: burst(6, 0.035, bright=4500, low=130),
}
