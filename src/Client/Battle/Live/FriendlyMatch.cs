namespace Dorvane.Client.Battle.Live;

/// <summary>A battle against the team of another player, who needn't be online. It isn't reported, so it costs nothing and brings no rewards.</summary>
static class FriendlyMatch
{
    /// <summary>Asks for the opponent. After the battle, the player returns to the current scene.</summary>
    public static void Offer(GameHost game) => game.Popups.OpenInputPopup(new("Friendly match", "player1@dorvane.local", "FIGHT")
    {
        About = "Whose team do you want to fight? Players find their address in their profile, under INVITE.\nLeave it empty for a random opponent. Nothing is won or lost.",
        TakesAll = true,
    }, address => Find(game, address));

    /// <param name="game">The running game.</param>
    /// <param name="address">Empty for any opponent that the server finds.</param>
    static void Find(GameHost game, string address)
    {
        const float pause = 1.5f;
        if (!Encounter.CanGo(game, game.Backend.Teams.getCurrentTeam()?.fighters ?? [])) return;
        game.Popups.Ask(() => game.Backend.Stages.PVPFindMatch(address), opponent =>
        {
            if (opponent.fighters.Count == 0)
            {
                game.Popups.ShowWarnError($"{TextMarkup.PlainLine(opponent.opponent_user_name)} has no team right now.");
                return;
            }
            game.Session.opponentData = opponent;
            var own = Seats.ConvertToMatchData(game);
            var battle = ArenaFight.Between(own, Seats.ConvertToMatchData(opponent, own.pvp_division));
            battle = battle with { Name = opponent.opponent_user_name, Area = battle.District.AreaName, IsPractice = true };
            game.Popups.ShowNotice($"You're up against {TextMarkup.PlainLine(opponent.opponent_user_name)}");
            // Blocks clicks that would start and pay for another battle in the meantime.
            game.Screen.IsCovered = true;
            var scene = game.Scenes.Current!;
            scene.Clock.After(scene, pause, () => battle.Fight(game));
        });
    }
}
