"""All beasts that there are."""
import bear, boar, fox, panther, wolf

# file below assets/: its page, coat, and how much larger than its brother in the first coat the game draws it
BEASTS = {
    'wolf': (wolf, wolf.GREY, 1),
    'monsters/wolf_white': (wolf, wolf.WHITE, 1),
    'monsters/fox': (fox, fox.RED, 1),
    'monsters/boar': (boar, boar.BRISTLE, 1),
    'monsters/bear': (bear, bear.BROWN, 1),
    'monsters/pbear': (bear, bear.ICE, 0.70 / 0.62),
    'monsters/panther': (panther, panther.NIGHT, 1),
}
