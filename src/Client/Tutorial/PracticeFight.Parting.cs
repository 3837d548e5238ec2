using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// How the practice ends, and makes room for the real battle.
public sealed partial class PracticeFight
{
    /// <summary>How long everybody cheers at the end of the practice before somebody speaks, and how long the opponents take to leave the field.</summary>
    const float PartingTime = 3, LeavingTime = .5f;

    /// <summary>From the end of the practice until both teams bow to each other, and how long its result is announced.</summary>
    const float Bows = 1.8f, ResultTime = 2.4f;

    /// <summary>Ends the practice. The player's fighters get the places, HP and spirit that they have in the real battle.</summary>
    void Part()
    {
        (Phase, _untilNext) = (Phase.Parting, PartingTime);
        Panel.ClosePanelSkillAttack();
        World.Turns.Clear();
        TakePlaces();
        foreach (var fighter in _battle.player1.fighterList)
        {
            fighter.SP = fighter.characterData.SP;
            PatchUp(fighter, _battle.player2.fighterList[^1]);
        }
        foreach (var partner in _battle.player2.fighterList) PatchUp(partner, _battle.player1.fighterList[0]);
        Panel.News.Announce($"{_points.Own} : {_points.Others}  {(_points.Own > _points.Others ? "YOU WIN!" : "WELL FOUGHT!")}", ResultTime, Palette.Gold);
        World.Game.Sound.PlaySFX("GAME_FIGHT");
        World.Game.Sound.PlaySFX("GAME_CHEER");
        World.Moments.Ring();
        foreach (var body in World.Bodies)
        {
            World.After(HelpArrives + .15f * body.Slot, body.Rejoice);
            if (World.IsOwn(body.Fighter)) World.After(HelpArrives, () => World.Particles.Throw("spell", body.Head, 1.6f));
        }
        World.After(Bows, () => _battle.player2.fighterList[0].Look.Speak("You've got this, coach!"));
        World.After(HelpArrives, () =>
        {
            foreach (var body in World.Bodies) body.Fall.GetUp();
        });
        World.After(Bows, () =>
        {
            foreach (var body in World.Bodies) body.Bow();
        });
        World.After(Bows + FighterBody.BowTime, MeetFists);
    }

    /// <summary>The fists of the two in front meet: it was a good fight.</summary>
    void MeetFists()
    {
        if (World.Find(_battle.player1.fighterList[0]) is not { } own || World.Find(_battle.player2.fighterList[0]) is not { } other) return;
        own.Greet();
        other.Greet();
        World.After(FighterBody.SparTime, () =>
        {
            World.Particles.Throw("spell", (own.Hands + other.Hands) / 2, 1.4f);
            World.Game.Sound.PlaySFX("GAME_GUARD");
        });
    }

    /// <summary>Lets the fight go on to where the next page belongs.</summary>
    /// <returns>Whether it can come.</returns>
    public bool PrepareFor(Dialog? next)
    {
        switch (next)
        {
            case { show: Dialog.Show.PART }:
                BeginLastRound();
                return HasParted;
            case { show: Dialog.Show.BREAK_IN }:
                Leave();
                return Phase == Phase.Left;
            case { act: Dialog.Act.COMBINATION } when AskForMark():
                return false;
            default:
                return Panel.IsOpen || HasParted;
        }
    }

    /// <summary>The opponents make room for the real battle.</summary>
    void Leave()
    {
        if (Phase != Phase.Parted) return;
        (Phase, _untilNext) = (Phase.Leaving, LeavingTime);
        foreach (var partner in _battle.player2.fighterList) World.Find(partner)?.StepBack(Onlookers.Wall);
    }
}
