using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the player learns by doing it: who can do it, what is said about it, what comes before it, and how its use is seen.
public sealed partial class PracticeFight
{
    /// <summary>After so many other actions than the one that is asked for, the lesson goes on without it.</summary>
    const int MostOtherActs = 2;

    /// <summary>How long a light flies to whoever gets help, and how long it is seen what that has brought, in seconds.</summary>
    const float HelpArrives = .6f, HelpTime = 2;

    /// <summary>How long a mark is announced, and how long an opponent's gust and what it does are seen, in seconds.</summary>
    const float MarkNews = 1.8f, Gust = 1, Stumble = 1.8f;

    /// <summary>How long all cheer after a great move.</summary>
    const float Feast = 2.4f;

    readonly List<Exercise> _exercises;

    /// <summary>What has been asked for once can be used from then on.</summary>
    readonly HashSet<Dialog.Act> _explained = [Dialog.Act.NONE];

    /// <summary>What the player is asked to do now. Null if any blow will do.</summary>
    Exercise? _exercise;
    int _otherActs;

    List<Exercise> DescribeExercises() =>
    [
        new(Dialog.Act.BUFF, "buff")
        {
            // Only skills whose effect the next turns can show.
            Needs = static fighter => fighter.skillList.Exists(static skill => skill.Lists(Buff.BuffType.Shield)),
            Why = "it softens the next blow",
            IsAnswer = true,
        },
        new(Dialog.Act.DEBUFF, "debuff") { Why = "it makes the next blow miss", IsAnswer = true },
        new(Dialog.Act.ULTIMATE, "ultimate")
        {
            Needs = static fighter => fighter.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy,
            Cost = static fighter => fighter.maxSP,
            Why = "it stops both opponents",
            IsAnswer = true,
            ShowUse = _ => CelebrateUltimate(),
        },
        new(Dialog.Act.COMBINATION, "combination")
        {
            Needs = static fighter => FindCombination(fighter) is not null,
            Cost = static fighter => (int)FindCombination(fighter)!.magnitue4,
            Prepare = LetMark,
            Why = "you both strike whoever is marked",
            ShowUse = _ => CelebrateCombination(),
        },
        new(Dialog.Act.MOVE, "move")
        {
            Needs = static _ => true,
            Why = "nobody can strike from here",
            ShowUse = static fighter => fighter.Look.Speak("We can reach them from here!"),
        },
    ];

    static SkillCore.Skill? FindCombination(Character fighter) => fighter.cardSkillList.Find(static card => card.skillProcess.isTeamCombo);

    /// <summary>The other one of the two.</summary>
    static Character FindMate(Character fighter) => fighter.player.fighterList.Find(one => one != fighter)!;

    /// <summary>Nothing is left to do on this page.</summary>
    public bool IsDone => _exercise is null;

    /// <summary>The button that the player still has to press.</summary>
    public string Awaited => _exercise is not null && Panel.Choice.HasToChoose ? _exercise.Button : "";

    /// <summary>What the player shall do, and why.</summary>
    public string SayWhatToDo() => Awaited.Length > 0 ? $"Click {_exercise!.NameFor(_asked!)}: {_exercise.Why}."
        : Panel.Choice.IsAwaited ? Panel.Skills.Advised : TutorialController.HowToStrike;

    /// <summary>Shows what a page is about, and asks for it. The turn begins anew with it.</summary>
    public void Explain(Dialog page)
    {
        (_exercise, _otherActs) = (_exercises.Find(one => one.Act == page.act && _battle.player1.fighterList.Exists(one.CanBeDoneBy)), 0);
        _explained.Add(page.act);
        (Panel.Choice.Wanted, Panel.Choice.TellsPlaces) = (_exercise?.Button ?? "", page.target == "places");
        Panel.ClosePanelSkillAttack();
        // The skills are there once they are explained.
        if (page.target == "skills") Panel.Skills.IsAtRest = false;
        if (page.show == Dialog.Show.SHOVE) Shove();
        if (page.show == Dialog.Show.ORDER) ShowOrder();
    }

    /// <summary>Lets the team do first what a move takes.</summary>
    /// <returns>Whether there was something to do. The turn goes on after that.</returns>
    bool Help(Character fighter)
    {
        if (_exercise is null) return false;
        if (_exercise.Cost(fighter) - fighter.SP is > 0 and var lacking) GiveSpirit(fighter, lacking);
        _exercise.Prepare(fighter);
        return _pause > 0;
    }

    void GiveSpirit(Character fighter, int lacking)
    {
        _pause = HelpArrives + HelpTime;
        ThrowLight(FindMate(fighter), fighter);
        World.After(HelpArrives, () =>
        {
            fighter.IncreaseFS(lacking);
            fighter.Look.ShowNote($"+{lacking / FighterWords.SpiritStep} SPIRIT");
        });
    }

    void ThrowLight(Character helper, Character fighter)
    {
        if (World.Find(helper) is { } from && World.Find(fighter) is { } to) World.Blows.ThrowLight(from, to, HelpArrives);
    }

    /// <summary>The team-mate marks an opponent, and strikes along if the fighter strikes there.</summary>
    void LetMark(Character fighter)
    {
        var (mate, target) = (FindMate(fighter), _battle.player2.fighterList.Find(static one => one.HP > 0)!);
        var start = Math.Max(0, _pause);
        _pause = start + FighterBody.SparTime + MarkNews + HelpTime;
        World.After(start, () => World.Find(mate)?.Greet());
        World.After(start + FighterBody.SparTime, () =>
        {
            target.RemoveBuff(Buff.BuffType.Weakened);
            target.AddBuff(Buff.BuffType.Weakened, 2, mate.ID);
            target.Look.Refresh();
            Panel.News.Announce($"{World.NameOf(mate).ToUpperInvariant()} MARKS {World.NameOf(target).ToUpperInvariant()}!", MarkNews, Palette.Gold);
        });
        World.After(start + FighterBody.SparTime + MarkNews, () =>
        {
            Panel.Marked = (target, FindCombination(fighter)!);
            mate.Look.Speak("Strike there, and I strike too!");
        });
    }

    void CelebrateCombination()
    {
        _pause = World.UntilLastBlow + Feast;
        Applause.For(World, jumps: 3);
        World.Game.Sound.PlaySFXFromPath("Sound/VO/006_VO_Nice_Job", 1);
    }

    /// <summary>The first ultimate takes no HP, so everybody has to see and hear what it does take.</summary>
    void CelebrateUltimate()
    {
        foreach (var enemy in _battle.player2.fighterList) World.Find(enemy)?.PrepareToStrikeInVain();
        _pause = World.UntilLastBlow + Feast;
        Applause.For(World, jumps: 3);
        World.After(World.UntilLastBlow + HelpArrives, () => Panel.News.Announce("ALL THEIR WEAPONS ARE GONE!", Feast - HelpArrives, Palette.Gold));
    }

    /// <summary>The player has acted. What was asked for is done, or else asked for once more.</summary>
    void Settle(Character fighter, Choice choice)
    {
        if (_exercise is null) return;
        if (_exercise.IsDoneBy(fighter, choice)) _exercise.ShowUse(fighter);
        // Nobody can attack before places are changed.
        else if (++_otherActs < MostOtherActs || _exercise.Act == Dialog.Act.MOVE) return;
        (_exercise, Panel.Choice.Wanted) = (null, "");
    }

    /// <summary>An opponent's gust makes the player's fighters change places, so that neither can attack.</summary>
    void Shove()
    {
        _pause = Gust + Stumble;
        var own = _battle.player1.fighterList;
        _battle.player2.fighterList[0].Look.Speak("Now get back to your places!");
        ThrowLight(_battle.player2.fighterList[0], own[0]);
        World.After(Gust, () =>
        {
            own[0].Swap(own[1]);
            World.Camera.Shake(16);
            World.Game.Sound.PlaySFX("GAME_HIT_HEAVY");
            foreach (var one in own)
            {
                World.Find(one)?.Toss(70);
                one.Look.ShowNote("PUSHED AWAY");
            }
        });
    }

    /// <summary>All fighters jump in the order of their turns. At the end of a round, hardly anybody would be left in it.</summary>
    void ShowOrder()
    {
        var order = _battle.fighterAttackQueueList;
        order.AddRange(_battle.player1.fighterList.Concat(_battle.player2.fighterList).Where(one => one.HP > 0 && !order.Contains(one)).ToList());
        Panel.ShowOrder(order);
        foreach (var (turn, fighter) in order.Index()) World.After(turn * JumpPause, () => World.Find(fighter)?.Rejoice());
    }

    // What can be used

    /// <summary>Attacks can be used from the start, everything else from the page on that explains it. Null stands for changing places.</summary>
    bool IsUntold(SkillCore.Skill? skill) => !_explained.Contains(skill is null ? Dialog.Act.MOVE : ActOf(skill));

    /// <summary>Skills appear with the page about their colours, the ultimate and the team combination with their own.</summary>
    bool IsHidden(SkillCore.Skill skill) =>
        IsOtherCard(skill, _battle) || IsUntold(skill) && (Panel.Skills.IsAtRest || ActOf(skill) is Dialog.Act.ULTIMATE or Dialog.Act.COMBINATION);

    /// <summary>The tutorial explains no card but the team combination.</summary>
    public static bool IsOtherCard(SkillCore.Skill skill, PlayCore battle) =>
        !skill.skillProcess.isTeamCombo && battle.player1.fighterList.Exists(fighter => fighter.cardSkillList.Contains(skill));

    Dialog.Act ActOf(SkillCore.Skill skill) => skill.skillProcess.isTeamCombo ? Dialog.Act.COMBINATION
        : _battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? Dialog.Act.ULTIMATE
        : SkillButtons.IsOfKind(skill, "buff") ? Dialog.Act.BUFF
        : SkillButtons.IsOfKind(skill, "debuff") ? Dialog.Act.DEBUFF : Dialog.Act.NONE;
}
