/*
 * Writes the gallery's figures as models, with Cast supplying both the figures and their moves.
 * Soldier and enemy share one set of moves, and the boxer is written without any.
 */
namespace Ostra.Player.Art;

/// <summary>The figures that the gallery lets walk, strike and fall.</summary>
sealed class FigureModels : Generator
{
    const string Folder = "gallery/figures/";

    public override void Run(GeneratorOutput output)
    {
        Cast.Soldier().Write(output, Folder + "soldier", Cast.SoldierMoves);
        Cast.Enemy().Write(output, Folder + "enemy", Cast.SoldierMoves);
        Cast.Boss().Write(output, Folder + "boss", Cast.BossMoves);
        Cast.King().Write(output, Folder + "king", Cast.KingMoves);
        Cast.Boxer().Write(output, Folder + "boxer");
        // The index becomes part of the name, from rider0 upwards.
        for (int i = 0; i < Cast.RiderCount; i++) Cast.Rider(i).Write(output, Folder + "rider" + i, Cast.RiderMoves);
    }
}
