"""Where the land's files lie."""
import os

ROOT = os.path.abspath(os.path.dirname(__file__) + '/../../..')
ASSETS = ROOT + '/assets'
SHEETS = os.environ.get('SHEETS') or '/tmp/sheets'                         # large pictures for our own looking; the kept ones lie in docs/art
os.makedirs(SHEETS, exist_ok=True)
