using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// The exercises: what the player learns by doing it.
public sealed partial class PracticeFight
{
    /// <summary>After so many other actions, the lesson goes on without the exercise.</summary>
    const int MostOtherActs = 2;

    /// <summary>Seconds for which a light flies from one fighter to another who gets help, and for which the effect is shown.</summary>
    const float HelpArrives = .6f, HelpTime = 2;

    /// <summary>Seconds for which a mark is announced, an opponent's gust flies, and its effect is shown.</summary>
    const float MarkNews = 1.8f, Gust = 1, Stumble = 1.8f;

    /// <summary>Seconds of cheers after a great move.</summary>
    const float Feast = 2.4f;

    readonly List<Exercise> _exercises;

    /// <summary>The kinds of actions that have been explained. Only these can be used.</summary>
    readonly HashSet<Dialog.Act> _explained = [Dialog.Act.NONE];

    /// <summary>The exercise that the player is asked to do now. Null if any attack will do.</summary>
    Exercise? _exercise;
    int _otherActs;

    List<Exercise> DescribeExercises() =>
    [
        new(Dialog.Act.BUFF, "buff")
        {
            // The effects of other buffs wouldn't be seen in the next turns.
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

    /// <summary>The other one of the player's two fighters.</summary>
    static Character FindMate(Character fighter) => fighter.player.fighterList.Find(one => one != fighter)!;

    /// <summary>Whether nothing is left to do on this page.</summary>
    public bool IsDone => _exercise is null;

    /// <summary>The button that the player has to press. Empty if there is none.</summary>
    public string Awaited => _exercise is not null && Panel.Choice.HasToChoose ? _exercise.Button : "";

    /// <summary>What the player should do, and why.</summary>
    public string SayWhatToDo() => Awaited.Length > 0 ? $"Click {_exercise!.NameFor(_asked!)}: {_exercise.Why}."
        : Panel.Choice.IsAwaited ? Panel.Skills.Advised : TutorialController.HowToStrike;

    /// <summary>Starts a page with its exercise. The player's turn begins again.</summary>
    public void Explain(Dialog page)
    {
        (_exercise, _otherActs) = (_exercises.Find(one => one.Act == page.act && _battle.player1.fighterList.Exists(one.CanBeDoneBy)), 0);
        _explained.Add(page.act);
        (Panel.Choice.Wanted, Panel.Choice.TellsPlaces) = (_exercise?.Button ?? "", page.target == "places");
        Panel.ClosePanelSkillAttack();
        // The skills appear once they are explained.
        if (page.target == "skills") Panel.Skills.IsAtRest = false;
        if (page.show == Dialog.Show.SHOVE) Shove();
        if (page.show == Dialog.Show.ORDER) ShowOrder();
    }

    /// <summary>Lets the team-mate do what the exercise needs first.</summary>
    /// <returns>Whether that takes some time. The player's turn goes on afterwards.</returns>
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

    /// <summary>Lets the team-mate mark an opponent, for a team combination.</summary>
    void LetMark(Character fighter)
    {
        var (mate, target) = (FindMate(fighter), _battle.player2.fighterList.Find(static one => one.HP > 0)!);
        var start = Math.Max(0, _pause);
        _pause = start + HelpArrives + MarkNews + HelpTime;
        World.After(start, () =>
        {
            World.Find(mate)?.Greet();
            ThrowLight(mate, target);
        });
        World.After(start + HelpArrives, () =>
        {
            target.RemoveBuff(Buff.BuffType.Weakened);
            target.AddBuff(Buff.BuffType.Weakened, 2, mate.ID);
            target.Look.Refresh();
            Panel.News.Announce($"{World.NameOf(mate).ToUpperInvariant()} MARKS {World.NameOf(target).ToUpperInvariant()}!", MarkNews, Palette.Gold);
        });
        World.After(start + HelpArrives + MarkNews, () =>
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

    /// <summary>This ultimate deals no damage, so its effect has to be shown clearly.</summary>
    void CelebrateUltimate()
    {
        foreach (var enemy in _battle.player2.fighterList) World.Find(enemy)?.PrepareToStrikeInVain();
        _pause = World.UntilLastBlow + Feast;
        Applause.For(World, jumps: 3);
        World.After(World.UntilLastBlow + HelpArrives, () => Panel.News.Announce("ALL THEIR WEAPONS ARE GONE!", Feast - HelpArrives, Palette.Gold));
    }

    /// <summary>Ends the exercise if the player has done it, or has done other things too often.</summary>
    void Settle(Character fighter, Choice choice)
    {
        if (_exercise is null) return;
        if (_exercise.IsDoneBy(fighter, choice)) _exercise.ShowUse(fighter);
        // The fight can't go on until the fighters have changed places.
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

    /// <summary>Lets all fighters jump in the order of their turns.</summary>
    void ShowOrder()
    {
        // Fighters who have had their turn in this round are missing there.
        var order = _battle.fighterAttackQueueList;
        order.AddRange(_battle.player1.fighterList.Concat(_battle.player2.fighterList).Where(one => one.HP > 0 && !order.Contains(one)).ToList());
        Panel.ShowOrder(order);
        foreach (var (turn, fighter) in order.Index()) World.After(turn * JumpPause, () => World.Find(fighter)?.Rejoice());
    }

    // What can be used

    /// <summary>Whether an action isn't explained yet, and can't be used. Null stands for changing places.</summary>
    bool IsUntold(SkillCore.Skill? skill) => !_explained.Contains(skill is null ? Dialog.Act.MOVE : ActOf(skill));

    /// <summary>Whether a skill has no button yet. Most appear with the page about their colours, the ultimate and the team combination with their own pages.</summary>
    bool IsHidden(SkillCore.Skill skill) =>
        IsOtherCard(skill, _battle) || IsUntold(skill) && (Panel.Skills.IsAtRest || ActOf(skill) is Dialog.Act.ULTIMATE or Dialog.Act.COMBINATION);

    /// <summary>Whether it is a card other than the team combination, which is the only one that the tutorial explains.</summary>
    public static bool IsOtherCard(SkillCore.Skill skill, PlayCore battle) =>
        !skill.skillProcess.isTeamCombo && battle.player1.fighterList.Exists(fighter => fighter.cardSkillList.Contains(skill));

    Dialog.Act ActOf(SkillCore.Skill skill) => skill.skillProcess.isTeamCombo ? Dialog.Act.COMBINATION
        : _battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? Dialog.Act.ULTIMATE
        : SkillButtons.IsOfKind(skill, "buff") ? Dialog.Act.BUFF
        : SkillButtons.IsOfKind(skill, "debuff") ? Dialog.Act.DEBUFF : Dialog.Act.NONE;
}
