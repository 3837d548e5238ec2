using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the team does for a fighter who is to show an expensive move: it marks an opponent, and gives spirit. Both are seen before the move is asked for.
public sealed partial class PracticeFight
{
    /// <summary>How long a team-mate says whom it has marked, and then gives spirit, before the fighter's turn goes on.</summary>
    const float MarkTime = 2.6f, SpiritTime = 1.6f;

    /// <summary>The team has helped in this turn, and the player has used the last one for something else than the words ask for.</summary>
    bool _isHelped, _goesOwnWay;

    Character? FindMate(Character fighter) => _battle.player1.fighterList.Find(one => one != fighter);

    /// <summary>Lets the team help a fighter whose turn begins.</summary>
    /// <returns>Whether there was something to do. The turn goes on after that.</returns>
    bool Help(Character fighter)
    {
        if (_isHelped || Wanted == Dialog.Act.NONE || !CanDo(fighter) || FindMate(fighter) is not { } mate) return false;
        _isHelped = true;
        var cost = Wanted switch
        {
            Dialog.Act.ULTIMATE => fighter.maxSP,
            Dialog.Act.COMBINATION => (int)FindCombination(fighter)!.magnitue4,
            _ => 0,
        };
        if (Wanted == Dialog.Act.COMBINATION) ShowMark(mate);
        else if (Wanted == Dialog.Act.MOVE && _goesOwnWay) mate.Look.Speak("Swap places with me!");
        var (start, lacksSpirit) = (Wanted == Dialog.Act.COMBINATION ? MarkTime : 0, fighter.SP < cost);
        if (lacksSpirit) World.After(start, () => GiveSpirit(fighter, mate, cost - fighter.SP));
        _pause = start + (lacksSpirit ? SpiritTime : 0);
        return _pause > 0;
    }

    /// <summary>A team-mate says whom it has marked. Only then there is a use for the mark.</summary>
    void ShowMark(Character mate)
    {
        var target = FindMarked(mate) ?? Feint(mate);
        World.EndSpeech();
        mate.Look.Speak($"I've marked {World.NameOf(target)}{(FindTeacher(mate) is null ? "" : " with a borrowed trick")}: strike there, and I strike too!");
    }

    /// <summary>Says what a page asks for, to whoever has clicked elsewhere.</summary>
    public string SayWhatIsMeant(Dialog task) => task.target == "enemy" ? "The arrow shows whom to strike." : PartOf(task).Length == 0 ? TutorialController.HowToStrike
        : Wanted == Dialog.Act.MOVE ? "First the MOVE button: swap places."
        : $"Try {(_asked is not null ? FindWanted(_asked)?.name : null) ?? "the skill with the arrow"}, or strike an opponent.";

    SkillCore.Skill? FindWanted(Character fighter) => Wanted == Dialog.Act.ULTIMATE ? fighter.ultimateSkill
        : Wanted == Dialog.Act.COMBINATION ? FindCombination(fighter) : fighter.skillList.Find(skill => IsFor(Wanted, fighter, skill));

    /// <summary>The opponent who can really mark, and lends that to a team-mate for the practice. Null if the team-mate can do it.</summary>
    Character? FindTeacher(Character marker) => CanMark(marker) ? null : _battle.player2.fighterList.Find(CanMark);

    static bool CanMark(Character fighter) => fighter.skillList.Exists(static skill => skill.useOnSide == SkillCore.SideName.Enemy && skill.Lists(Buff.BuffType.Weakened));

    /// <summary>The team-mate only strikes along if the mark is its own.</summary>
    static bool IsMarked(Character target, Character marker) => target.buffList.Exists(buff => buff.buffType == Buff.BuffType.Weakened && buff.fromCharacterID == marker.ID);

    Character? FindMarked(Character marker) => _battle.player2.fighterList.Find(one => one.HP > 0 && IsMarked(one, marker));

    /// <summary>Marks the opponent in front with a blow that only hits the air.</summary>
    /// <returns>Whom it marks.</returns>
    Character Feint(Character marker)
    {
        var target = _battle.player2.fighterList.Find(static one => one.HP > 0) ?? _battle.player2.fighterList[0];
        World.Find(marker)?.Greet();
        World.After(FighterBody.SparTime, () =>
        {
            World.Find(target)?.Flinch();
            Mark(target, marker);
        });
        return target;
    }

    void Mark(Character target, Character marker)
    {
        target.RemoveBuff(Buff.BuffType.Weakened);
        target.AddBuff(Buff.BuffType.Weakened, 2, marker.ID);
        target.Look.Refresh();
        // Nobody should look for that in the marker's own cards later.
        if (FindTeacher(marker) is { } teacher && World.Find(teacher) is { } from && World.Find(marker) is { } to) World.ThrowLight(from, to, HelpArrives);
    }

    /// <summary>Spirit that is spent is gone, so somebody has to give some. The team-mate comes first; if that isn't enough, the opponents are friends, too.</summary>
    void GiveSpirit(Character fighter, Character mate, int lacking)
    {
        if (World.Find(fighter) is not { } to) return;
        World.EndSpeech();
        mate.Look.Speak("Take my spirit!");
        var rest = lacking;
        foreach (var giver in _battle.player2.fighterList.Prepend(mate))
        {
            if (rest <= 0) break;
            var given = Math.Min(rest, giver.SP);
            rest -= given;
            giver.DecreaseFS(100 * given / giver.maxSP);
            if (World.Find(giver) is { } from) World.ThrowLight(from, to, HelpArrives);
        }
        World.After(HelpArrives, () =>
        {
            fighter.IncreaseFS(lacking);
            fighter.Look.ShowNote($"+{lacking / FighterWords.SpiritStep:0} SPIRIT");
            World.Particles.Throw("spell", to.SpiritPlace.Center.ToVector2(), 1.2f);
        });
    }
}
