"""Where moves begin and end."""
from lib.people.move import arm, pose

F = 1 / 30  # a frame
stand = pose(
    hips=(0, -0.012, 0),
    hipr=(0, -6, 0),
    spine=(2, 4, 0),
    head=(2, 0, 0),
    R=arm('R', 4, 4, 26),
    L=arm('L', 8, 4, 30, 10),
    FR=(-0.032, 0, -0.06, 0, -18),
    FL=(0.036, 0, 0.05, 0, 12),
)
guard = pose(
    stand,
    hips=(0, -0.065, 0),
    hipr=(3, -24, 0),
    spine=(5, 8, 0),
    head=(3, 0, 0),
    FR=(-0.060, 0, -0.20, 0, -40),
    FL=(0.03, 0, 0.12, 0, 4),
    R=((-0.23, 1.16, 0.27), (-0.10, 0.78, 0.60), (0.1, -0.5, 0.8), (-0.8, -0.6, -0.3)),
    L=arm('L', 26, 10, 74, 30),
)


