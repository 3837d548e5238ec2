using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One past battle in the player's log: against whom, when, and how it ended for the player.</summary>
sealed class PrefabPVPUserLog : Panel
{
    public const int Wide = 1160;

    static readonly string[] Words = ["LOSE", "DRAW", "WIN"];
    static readonly Color[] ResultColors = [Palette.Red, Palette.Indigo, Palette.DeepGreen];

    readonly GameHost _game;

    public PrefabPVPUserLog(GameHost game)
    {
        _game = game;
        (Width, Height, Background) = (Wide, 124, game.Ui.Frames.Card);
    }

    /// <param name="userID">Who reads it. The record tells everything from the attacker's side.</param>
    /// <param name="opponent">The battle.</param>
    public void SetData(int userID, BattleLog opponent)
    {
        var ui = _game.Ui;
        var name = opponent.opponent_name is { Length: > 0 } known ? known : "Challenger";
        Widgets.Clear();
        this.With(
            new PlayerPicture(_game, opponent.opponent_profile_image, opponent.opponent_equipped_frame_id, 100).At(170, 0).Middle(),
            ui.Text($"{TextMarkup.Plain(name)}\n<size=24><color=quiet>{(userID == opponent.attacker_id ? "You attacked" : "You defended")}, {TextMarkup.Plain(opponent.battle_datetime)}", TextStyles.Subtitle).At(294, 0).Middle());
        // Bots have none.
        if (opponent.opponent_pvp_score > 0)
            Widgets.Add(ui.Text($"{opponent.opponent_pvp_score:N0}\n<size=24><color=quiet>points", TextStyles.Number with { Size = 38 }, TextAlign.Right).FromRight(30).Middle());
        if (opponent.earn_point is { } points and not 0)
            Widgets.Add(ui.Text(points > 0 ? $"<color=good>+{points}" : $"<color=bad>{points}", TextStyles.Number with { Size = 38 }).FromRight(220).Middle());
        if (Result(ui, userID, opponent, Words, 132) is { } result) Widgets.Add(result.At(20, 0).Middle());
    }

    /// <summary>How a battle has ended for a player. Null for one that nobody has finished.</summary>
    /// <param name="words">For a defeat, a draw and a victory.</param>
    public static Panel? Result(Ui ui, int userID, BattleLog battle, string[] words, int width)
    {
        if (battle.battle_result is not (>= 0 and <= 2 and var result)) return null;
        if (userID != battle.attacker_id) result = 2 - result;
        return new Panel { Background = ui.Frames.Bar(ResultColors[result]) }.Sized(width, 76).With(ui.Text(words[result], TextStyles.Button, TextAlign.Center).Centered().Middle());
    }
}
