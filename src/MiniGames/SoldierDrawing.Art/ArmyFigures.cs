namespace TraxenEnter.Art;

/// <summary>All who fight. The game knows a second set of figures, by other names of their parts.</summary>
sealed class ArmyFigures : Generator
{
    public override void Run(GeneratorOutput output)
    {
        Save("soldier", Cast.Soldier(), Cast.SoldierMoves);
        Save("enemy", Cast.Enemy(), Cast.SoldierMoves);
        Save("soldier112", Renamed(Cast.Soldier()), Cast.SoldierMoves);
        Save("enemy112", Renamed(Cast.Enemy()), Cast.SoldierMoves);
        Move[] boss = Cast.BossMoves;
        boss[1].Call(0.6f, "Play"); // its sound
        Save("boss", Cast.Boss(), boss);
        Save("king", Cast.King(), Cast.KingMoves);

        void Save(string name, Doll doll, Move[] moves)
        {
            doll.BodyLayer = "Fallen"; // sixty may lie about at once: they meet the ground only
            doll.Write(output, Kit.Folder + "figures/" + name, moves);
        }

        static Doll Renamed(Doll doll)
        {
            doll.SkinName = "EnemyBodyMesh";
            doll.Names[BodyPart.Head] = "Bip001_Neck";
            return doll;
        }
    }
}
