/*
 * Fills a TeamRow with a found opponent, their points and a button that hands the opponent to the
 * list through onFight.
 */
using Dorvane.Rules.Messages;

namespace Dorvane.Client.Workshop.Older;

/// <summary>An opponent in the list, who can be fought once until the list is refreshed.</summary>
sealed class PrefabOpponentTeam(GameHost game, Action<FindMatchResponse> onFight) : TeamRow(game)
{
    public void SetData(int attackPower, FindMatchResponse opponent, bool isAlreadyFight)
    {
        // Show clears the row, so the points and the button have to be added after it.
        Show(0, new(Game, opponent.opponent_user_profile_pic, opponent.equipped_frame_id, 100, opponent.opponent_user_id),
            opponent.opponent_user_name, opponent.opponent_user_lv, attackPower, opponent.fighters);
        var fight = Game.Ui.Button(isAlreadyFight ? "FOUGHT" : "FIGHT!", () => onFight(opponent), width: 220).FromRight(24).Middle();
        fight.Enabled = !isAlreadyFight;
        this.With(Points(opponent.opponent_pvp_score, "points").FromRight(280), fight);
    }
}
