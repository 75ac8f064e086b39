"""Strips of clips or families of clips, and their measures, without Blender. Called by art/people/make."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import moves

if __name__ == '__main__':
    asked = sys.argv[1:]
    if asked == ['moves']:
        sys.exit(moves.sheet('docs/art/moves.jpg'))
    if not asked or any(a not in moves.FAMILY and a not in moves.FAMILIES for a in asked):
        sys.exit(3)  # not only clips: a matter for make.py
    os.makedirs('build/art', exist_ok=True)
    moves.measure(asked)
    moves.pictures(asked, 'build/art')
