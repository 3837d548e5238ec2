using Dorvane.Client.Arena;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Older;

/// <summary>A past battle with the opponent's team, and the result for the player as attacker or defender.</summary>
sealed class PrefabDefendedLog(GameHost game) : TeamRow(game)
{
    const int ResultWide = 176;

    static readonly string[] Attack = ["DEFEAT", "DRAW", "VICTORY"], Defence = ["<size=26>LOST\nDEFENSES", "DRAW", "DEFENDED"];

    /// <param name="userID">The player who reads the log. The record is written from the attacker's point of view.</param>
    public void SetData(int userID, int attackPower, BattleLog opponent)
    {
        Show(ResultWide, new(Game, opponent.opponent_profile_image, opponent.opponent_equipped_frame_id, 100, opponent.OpponentOf(userID)),
            opponent.opponent_name, opponent.opponent_level, attackPower, opponent.opponent_team);
        Widgets.Add(Points(opponent.opponent_pvp_score, TextMarkup.Plain(opponent.battle_datetime)).FromRight(24));
        if (PrefabPVPUserLog.Result(Game.Ui, userID, opponent, userID == opponent.attacker_id ? Attack : Defence, ResultWide) is { } result)
            Widgets.Add(result.At(16, 0).Middle());
    }
}
