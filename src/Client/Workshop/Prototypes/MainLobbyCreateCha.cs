using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Input;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A figure of each class, assembled from parts, that shows its poses with the keys 1 to 7.</summary>
sealed class MainLobbyCreateCha(GameHost game)
{
    /// <summary>In the order of the keys.</summary>
    static readonly FigurePose[] Poses =
        [FigurePose.Idle, FigurePose.Walk, FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard, FigurePose.Taunt, FigurePose.Damaged];

    /// <summary>The skin of each class. All other parts are the first of their type.</summary>
    static readonly int[] Skins = [1, 2, 3, 4, 3, 3, 3, 3];

    FighterView? _character;

    public static FigureLook? LookOf(FighterClass kind) => CharacterCore.CreateCharacter((int)kind.Id,
        $"{kind.Code}_Top_A001", $"{kind.Code}_Face_A001", $"{kind.Code}_Skin_{Skins[(int)kind.Id - 1]:000}", $"{kind.Code}_COA_A001", $"{kind.Code}_COB_A001", "");

    public Widget Create(FighterClass kind, int height)
    {
        var look = LookOf(kind)!;
        _ = game.Films.Prepare([look], Poses);
        return _character = new(game, look, height);
    }

    public void Update(GameInput input)
    {
        foreach (var (place, pose) in Poses.Index())
            if (input.WasKeyPressed(Keys.D1 + place)) _character?.Play(pose);
    }
}
