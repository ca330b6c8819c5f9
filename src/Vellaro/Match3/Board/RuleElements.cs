namespace Vellaro.Match3;

// Rule elements of battle modes and special elements of the board, by their ids in the battle's start record.

public enum UnusualType
{
    None, Crown = 501, Vine, Monster, Treasure, Bean, Crystal, DoubleScore, Rainbow, Bullseye, Arrow, ExtraMove,
    Diamond, Butterfly,
}
