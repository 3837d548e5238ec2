using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// How a fighter gets what an expensive move takes: the player marks an opponent with the team-mate, and whoever lacks spirit is given some.
// Both are seen before the move is asked for.
public sealed partial class PracticeFight
{
    /// <summary>
    /// How long a team-mate gives spirit, learns how to mark somebody, or marks somebody alone, before the fighter's turn goes on.
    /// And how long the effects of the player's mark are read before that is announced.
    /// </summary>
    const float SpiritTime = 2.6f, LendingTime = 2.4f, MarkTime = 3.6f, MarkStart = 1.2f;

    /// <summary>How long the mark is announced, and seen from near.</summary>
    const float MarkNews = 1.8f;

    /// <summary>The skill with which the player marks somebody. It belongs to an opponent, and the team-mate only has it for that.</summary>
    SkillCore.Skill? _lent;

    /// <summary>"Show Time! is Jinx's again": what the player's fighter had only borrowed. Empty if that was nothing.</summary>
    public string Returned { get; private set; } = "";

    /// <summary>The other one of the two.</summary>
    static Character FindMate(Character fighter) => fighter.player.fighterList.Find(one => one != fighter)!;

    static SkillCore.Skill? FindCombination(Character fighter) => fighter.cardSkillList.Find(static card => card.skillProcess.isTeamCombo);

    /// <summary>Lets the team help a fighter whose turn begins.</summary>
    /// <returns>Whether there was something to do. The turn goes on after that.</returns>
    bool Help(Character fighter)
    {
        if (Exercise?.CanBeDoneBy(fighter) != true) return false;
        var mate = FindMate(fighter);
        _pause = 0;
        if (Exercise.Cost(fighter) - fighter.SP is > 0 and var lacking)
        {
            GiveSpirit(fighter, mate, lacking);
            _pause = SpiritTime;
        }
        Exercise.Prepare(fighter, mate);
        return _pause > 0;
    }

    /// <summary>Lets the player mark an opponent before a page that asks for the team combination.</summary>
    /// <returns>Whether that comes first.</returns>
    bool AskForMark()
    {
        if (!Panel.IsOpen || _explained.Contains(Dialog.Act.MARK) || FindExercise(Dialog.Act.MARK) is not { } mark) return false;
        Phase = Phase.Page;
        Ask(mark, isGuided: false);
        return true;
    }

    /// <summary>The player has picked the card for that.</summary>
    public void Mark() => _battle.Choose(Choice.Use(_asked!, _lent!, [FindVictim(FindTeacher())]));

    /// <summary>If the player hasn't marked anybody, or has struck there since, the team-mate does it.</summary>
    void PointAtMarked(Character fighter, Character mate)
    {
        if (FindMarked(mate) is { } marked)
        {
            Panel.Marked = (marked, FindCombination(fighter)!);
            return;
        }
        World.After(_pause, () => ShowMark(Feint(mate), mate));
        _pause += MarkTime;
    }

    /// <summary>An opponent shows the player's fighter how to mark somebody. Nobody should look for that among the fighter's own skills later.</summary>
    void Lend(Character marker)
    {
        if (_lent is not null) return;
        var teacher = FindTeacher()!;
        _pause = LendingTime;
        _lent = teacher.skillList.Find(IsMark)!;
        // In practice it works from every place.
        _lent.positionCanUseSkill = "oooo";
        marker.skillList.Add(_lent);
        Returned = $"{_lent.name} is {World.NameOf(teacher)}'s again";
        World.EndSpeech();
        teacher.Look.Speak($"{World.NameOf(marker)}, borrow my {_lent.name.TrimEnd('!')}!");
        if (World.Find(teacher) is { } from && World.Find(marker) is { } to) World.Blows.ThrowLight(from, to, HelpArrives);
    }

    /// <summary>Whom the team-mate marks: rather the other one than whoever shows how.</summary>
    Character FindVictim(Character? teacher) => _battle.player2.fighterList.Where(static one => one.HP > 0).OrderBy(one => one == teacher).First();

    void CelebrateMark(Character marker, Choice choice)
    {
        var marked = _battle.GetCharacterByID(choice.Targets[0])!;
        (_follower, _pause) = (FindMate(marker), World.UntilLastBlow + MarkStart + MarkTime);
        World.After(World.UntilLastBlow + MarkStart, () => ShowMark(marked, marker));
    }

    /// <summary>The mark is seen from near, and stays in sight until the team strikes there.</summary>
    void ShowMark(Character target, Character marker)
    {
        World.EndSpeech();
        World.After(FighterBody.SparTime, () =>
        {
            if (World.Find(target) is { } body) World.Knockouts.Savour(body, MarkNews);
            Panel.News.Announce($"{World.NameOf(target).ToUpperInvariant()} IS MARKED!", MarkNews, Palette.Gold);
        });
        World.After(FighterBody.SparTime + MarkNews, () =>
        {
            World.Shown.Rest();
            // The sign of the card comes when the large words are gone.
            if (FindCombination(FindMate(marker)) is { } combination) Panel.Marked = (target, combination);
            marker.Look.Speak("Strike there, and I strike too!");
        });
    }

    /// <summary>The opponent who can mark.</summary>
    Character? FindTeacher() => _battle.player2.fighterList.Find(static one => one.skillList.Exists(IsMark));

    static bool IsMark(SkillCore.Skill skill) => skill.useOnSide == SkillCore.SideName.Enemy && skill.Lists(Buff.BuffType.Weakened);

    /// <summary>The team-mate only strikes along if the mark is its own.</summary>
    static bool IsMarked(Character target, Character marker) => target.buffList.Exists(buff => buff.buffType == Buff.BuffType.Weakened && buff.fromCharacterID == marker.ID);

    static Character? FindMarked(Character marker) => marker.Enemies.Find(one => one.HP > 0 && IsMarked(one, marker));

    /// <summary>Marks an opponent with a blow that only hits the air.</summary>
    /// <returns>Whom it marks.</returns>
    Character Feint(Character marker)
    {
        var target = FindVictim(FindTeacher());
        World.Find(marker)?.Greet();
        World.After(FighterBody.SparTime, () =>
        {
            World.Find(target)?.Flinch();
            target.RemoveBuff(Buff.BuffType.Weakened);
            target.AddBuff(Buff.BuffType.Weakened, 2, marker.ID);
            target.Look.Refresh();
        });
        return target;
    }

    /// <summary>Spirit that is spent is gone, so somebody has to give some. One sign says who gives how much to whom. The team-mate comes first; if that isn't enough, the opponents are friends, too.</summary>
    void GiveSpirit(Character fighter, Character mate, int lacking)
    {
        if (World.Find(fighter) is not { } to) return;
        World.EndSpeech();
        var rest = lacking;
        var gifts = new List<(string Name, int Points)>();
        foreach (var giver in _battle.player2.fighterList.Prepend(mate))
        {
            if (rest <= 0) break;
            var given = Math.Min(rest, giver.SP);
            if (given == 0) continue;
            rest -= given;
            gifts.Add((World.NameOf(giver), given / FighterWords.SpiritStep));
            giver.DecreaseFS(100 * given / giver.maxSP);
            if (World.Find(giver) is { } from) World.Blows.ThrowLight(from, to, HelpArrives);
        }
        World.After(HelpArrives, () =>
        {
            fighter.IncreaseFS(lacking);
            var sources = gifts.Select(gift => $"\n<size={BattleText.Cause.Size}>{(gifts.Count > 1 ? $"{gift.Points} " : "")}from {gift.Name}</size>");
            fighter.Look.ShowNote($"+{lacking / FighterWords.SpiritStep} SPIRIT{string.Concat(sources)}");
            World.Particles.Throw("spell", to.Bars.SpiritPlace.Center.ToVector2(), 1.2f);
        });
    }
}
