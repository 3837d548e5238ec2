using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>A past battle in the player's log, with the opponent, the time, and the result for the player.</summary>
sealed class PrefabPVPUserLog : Panel
{
    public const int Wide = 1160;

    const int ResultWide = 132, Face = 76, TeamLeft = 650;

    static readonly string[] Words = ["LOSE", "DRAW", "WIN"];
    static readonly Color[] ResultColors = [Palette.Red, Palette.Indigo, Palette.DeepGreen];

    readonly GameHost _game;

    public PrefabPVPUserLog(GameHost game)
    {
        _game = game;
        (Width, Height, Background) = (Wide, 124, game.Ui.Frames.Card);
    }

    /// <param name="userID">The player who reads the log. The record is written from the attacker's point of view.</param>
    /// <param name="opponent">The battle.</param>
    public void SetData(int userID, BattleLog opponent)
    {
        var ui = _game.Ui;
        var name = opponent.opponent_name is { Length: > 0 } known ? known : "Challenger";
        var kind = userID != opponent.attacker_id ? "You defended" : opponent.defender_id == 0 ? "Bots of your rank" : "You attacked";
        Widgets.Clear();
        this.With(
            new PlayerPicture(_game, opponent.opponent_profile_image, opponent.opponent_equipped_frame_id, 100, opponent.OpponentOf(userID)).At(170, 0).Middle(),
            ui.Text($"{TextMarkup.Plain(name)}\n<size=24><color=quiet>{kind}, {TextMarkup.Plain(opponent.battle_datetime)}", TextStyles.Subtitle).At(294, 0).Middle());
        foreach (var (place, fighter) in opponent.opponent_team.Index())
            Widgets.Add(new CardView(_game, fighter, Face) { ShowsKind = true }.At(TeamLeft + place * (Face + 6), 0).Middle());
        // Only the name of bots is known.
        if (opponent.opponent_team.Count > 0)
            this.With(
                RankBadge.Crest(_game, MasterRankData.GetDivision(opponent.opponent_pvp_score), 72).FromRight(100).Middle(),
                new Panel { Width = 90 }.FromRight(12).Middle()
                    .With(ui.Text($"{opponent.opponent_pvp_score:N0}\n<size=24><color=quiet>points", TextStyles.Number with { Size = 38 }, TextAlign.Center).Centered()));
        if (Result(ui, userID, opponent, Words, ResultWide) is not { } result) return;
        var points = opponent.earn_point ?? 0;
        Widgets.Add(points == 0 ? result.At(20, 0).Middle() : result.Sized(ResultWide, 58).At(20, 12));
        if (points != 0)
            Widgets.Add(new Panel { Width = ResultWide }.At(20, 72)
                .With(ui.Text(points > 0 ? $"<color=good>+{points}" : $"<color=bad>{points}", TextStyles.Number with { Size = 30 }).Centered()));
    }

    /// <summary>The result of a battle for a player. Null if it was never finished.</summary>
    /// <param name="words">For a defeat, a draw and a victory.</param>
    public static Panel? Result(Ui ui, int userID, BattleLog battle, string[] words, int width)
    {
        if (battle.battle_result is not (>= 0 and <= 2 and var result)) return null;
        if (userID != battle.attacker_id) result = 2 - result;
        return new Panel { Background = ui.Frames.Bar(ResultColors[result]) }.Sized(width, 76)
            .With(ui.Text(words[result], TextStyles.Button, TextAlign.Center).Centered().Middle());
    }
}
