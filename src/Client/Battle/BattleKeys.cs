/*
 * Turns key presses into calls on the battle's buttons, skill panel and team. Listen runs through
 * its checks in order: a popup blocks all keys, a guided choice lets only skill keys through, and
 * a held Shift swallows the rest. Z, X and the arrows work even while no target choice is open.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Battle;

sealed class BattleKeys(GameHost game, BattleStatus status, AutoPlay play, SkillPanel panel, Targeting targets)
{
    /// <summary>
    /// The position in this array is the number handed to panel.Press, so Q presses 0 and G presses
    /// 7.
    /// </summary>
    static readonly Keys[] Skills = [Keys.Q, Keys.W, Keys.E, Keys.D, Keys.R, Keys.T, Keys.F, Keys.G];

    public void Listen()
    {
        var input = game.Input;
        if (game.Screen.HasPopup) return;
        if (panel.Choice.IsGuided)
        {
            // The lesson itself listens to Space.
            if (!panel.IsAtRest) PressSkills();
            return;
        }
        if (input.IsKeyDown(Keys.LeftShift) || input.IsKeyDown(Keys.RightShift))
        {
            // Not in battles that the server knows: those must be won by fighting.
            if (game.Options.Workshop && game.Battle is { Token: "", Live: null } && input.IsKeyDown(Keys.S) && input.WasKeyPressed(Keys.P)) FillSpirit();
            return;
        }
        if (input.WasKeyPressed(Keys.Z)) status.PressAuto();
        if (input.WasKeyPressed(Keys.X)) status.PressFast();
        // Left wins if both arrows are pressed in the same frame.
        var step = input.WasKeyPressed(Keys.Left) ? -1 : input.WasKeyPressed(Keys.Right) ? 1 : 0;
        if (step != 0) play.SendTeamOn(step);
        if (!targets.IsOpen) return;
        PressSkills();
        if (input.WasKeyPressed(Keys.S)) panel.PressMove();
        if (step != 0) panel.Choice.AimNext(step);
        // Asks for IsOpen again, because a key handled above may have ended the choice.
        if (input.WasKeyPressed(Keys.A)) panel.PressPass();
        else if (input.WantsToGoOn && targets.IsOpen) panel.PressSpace();
    }

    void PressSkills()
    {
        // Stops as soon as a press closes the choice.
        for (var at = 0; targets.IsOpen && at < Skills.Length; at++)
            if (game.Input.WasKeyPressed(Skills[at])) panel.Press(at);
    }

    /// <summary>Fills the team's spirit, to try expensive skills in the workshop.</summary>
    void FillSpirit()
    {
        foreach (var fighter in play.Own.fighterList) fighter.IncreaseFS(fighter.maxSP);
        if (targets.IsOpen) panel.Open(play.Own, panel.Choice.Fighter);
    }
}
