"""The orcs of the northern ridge: ash-skinned cousins under the wolf's sign."""
from .set_orc import pieces as orc


def pieces():
    return orc('#7d6a5c', '#3c3a3e', 'wolf')
