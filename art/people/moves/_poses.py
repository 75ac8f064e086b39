"""Where moves begin and end."""
from lib.people.move import arm, palm, pose

# at ease, the sword hanging
stand = pose(
    hips=(0, -0.012, 0), hipr=(0, -6, 0), spine=(2, 4, 0), head=(2, 0, 0),
    R=arm('R', 4, 4, 26), L=arm('L', 8, 4, 30, 10),
    FR=(-0.032, 0, -0.06, 0, -18), FL=(0.036, 0, 0.05, 0, 12),
)  # fmt: skip

# sword up, left side to the foe
guard = pose(
    hips=(0, -0.075, 0), hipr=(4, -24, 0), spine=(5, 8, 0), head=(3, 0, 0),
    FR=(-0.065, 0, -0.21, 0, -42), FL=(0.03, 0, 0.14, 0, 4),
    R=((-0.33, 1.15, 0.22), (-0.36, 0.82, 0.42), (-0.75, -0.35, 0.55), (-0.6, -0.7, -0.5)), L=arm('L', 26, 10, 74, 30),
)  # fmt: skip

# low behind the shield, its arm across the chest, the blade drawn back over the hip
shield = pose(
    hips=(0.01, -0.125, 0.02), hipr=(7, -32, 0), spine=(10, 6, 0), head=(7, 2, 0),
    FR=(-0.075, 0, -0.25, 10, -46), FL=(0.04, 0, 0.20, 0, 6),
    L=((0.02, 1.30, 0.36), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.7, -0.7, -0.1)),
    R=((-0.36, 1.16, 0.02), (0.10, 0.45, 0.90), (-0.2, -0.8, 0.5), (-0.6, -0.5, -0.7)),
)  # fmt: skip

# both fists up
fists = pose(
    hips=(0, -0.09, 0), hipr=(6, -26, 0), spine=(8, 10, 0), head=(2, 0, 0),
    FR=(-0.06, 0, -0.21, 14, -40), FL=(0.03, 0, 0.15, 0, 4),
    R=((-0.13, 1.34, 0.24), (0.35, 0.9, 0.2), (0.1, 0.2, 0.9), (-0.7, -0.8, -0.2)),
    L=((0.10, 1.38, 0.36), (-0.35, 0.9, 0.2), (-0.1, 0.2, 0.9), (0.7, -0.8, -0.2)),
)  # fmt: skip

# the bow before him, an arrow's way from the string; the right hand waits beside it
archer = pose(
    guard, left=((0.24, 1.14, 0.38), (-0.42, 0.88, 0.16), (0.30, -0.10, 0.95), (0.9, -0.6, -0.2)),
    right=((-0.16, 1.08, 0.26), (0.45, 0.60, 0.50), None, (-0.9, -0.5, -0.4)),
)  # fmt: skip

# the staff aslant before him, his left hand open for a spell
sage = pose(
    guard, right=((-0.33, 1.12, 0.24), (0.02, 0.93, 0.36), None, (-0.9, -0.6, -0.2)),
    left=palm('L', (0.26, 1.16, 0.36), (-0.1, 0.5, 0.85), (-0.3, -0.4, 0.8), open=0.6),
)  # fmt: skip
