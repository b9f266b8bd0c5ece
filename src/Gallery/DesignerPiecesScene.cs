namespace Moxaris.Gallery;

/// <summary>The same with a jacket, which is made of pieces: first the dice, then one piece after the other.</summary>
public sealed class DesignerPiecesScene : DesignerScene
{
    public override string Steps => """
        tap Dice
        see Randomize
        step 1.2
        fingers
        tap Randomize
        step 0.6
        tap Randomize
        step 0.6
        tap Undo
        tap DiceButtons/Edit
        see jacket-0001_s01e02
        tap jacket-0001_s01e02
        tap Piece 2
        see jacket-0001_s02e02
        tap jacket-0001_s02e02
        step 0.5
        tap Undo
        tap Undo
        see jacket-0001_s01e01
        tap jacket-0001_s01e01
        see Gallery/List
        """;

    protected override string Template => "jacket-0001_template";
}
