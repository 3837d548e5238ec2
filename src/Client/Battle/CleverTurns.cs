using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Praises actions that pay off. If Space would have done something else, the idea was the player's own: the street cheers, and the result names it.
/// </summary>
public sealed class CleverTurns(BattleWorld world, Announcements news)
{
    /// <summary>Seconds from the last blow of an action to the praise for it, and how long the street cheers.</summary>
    const float PraiseDelay = .35f, CheerTime = 2.6f;

    Choice? _spaceChoice;
    bool _isBegun;

    /// <summary>Enemies whom the player has blinded, and who haven't attacked since then.</summary>
    readonly HashSet<Character> _blinded = [];

    readonly List<CleverTurn> _turns = [];

    /// <summary>A fighter who has fallen after all wasn't saved.</summary>
    public IReadOnlyList<CleverTurn> All => _turns.FindAll(static turn => turn.Saved is not { IsStanding: false });

    void Count(Character about, string one, string several, Character? saved = null)
    {
        var place = _turns.FindIndex(turn => turn.One == one);
        if (place < 0) _turns.Add(new(one, several, world.Cast.Of(about)) { Saved = saved });
        else _turns[place] = _turns[place] with { Count = _turns[place].Count + 1, Face = world.Cast.Of(about) };
    }

    /// <summary>The player begins to choose for this fighter.</summary>
    /// <param name="spaceChoice"><see cref="PlayerChoice.SpaceChoice"/>, or null while the lesson asks for something else.</param>
    public void Begin(Choice? spaceChoice) => (_isBegun, _spaceChoice) = (true, spaceChoice);

    /// <summary>Judges an action that has just been carried out.</summary>
    /// <param name="stopped">The enemy whose blow it has prevented.</param>
    /// <param name="averted">The blow that would have cost a fighter the last HP.</param>
    /// <param name="isSuggested">It was chosen for the player.</param>
    public void Judge(Character fighter, Choice choice, Character? stopped, Danger? averted, bool isSuggested)
    {
        if (!_isBegun) return;
        _isBegun = false;
        var isOwnChoice = !choice.ByScript && !(choice.Skill == _spaceChoice?.Skill && choice.Place == _spaceChoice.Place && choice.Targets.SequenceEqual(_spaceChoice.Targets));
        var isOwnIdea = isOwnChoice && !isSuggested;
        var used = fighter.FindSkill(choice.Skill);
        if (isOwnChoice && used?.Lists(Buff.BuffType.Blinded) == true) _blinded.UnionWith(FindTargets(fighter, choice).Where(static target => target.IsHasBuff(Buff.BuffType.Blinded)));
        if (!choice.ByScript && used is { skillProcess.isTeamCombo: true })
        {
            // In the lesson, the game has prepared most of it.
            if (!fighter.Core.IsLesson) world.Game.Settings.SetInt(SavedKeys.CombinationMade(world.Game.Session), 1);
            Count(fighter, "1 team combination", "{0} team combinations");
            Praise("CLEVER: ALL TOGETHER!");
        }
        else if (isOwnIdea && averted is { Victim: var saved })
        {
            Count(saved, $"saved {world.NameOf(saved)}", $"saved {world.NameOf(saved)} {{0}} times", saved);
            Praise("CLEVER: JUST IN TIME!");
        }
        else if (isOwnIdea && stopped is not null)
        {
            Count(stopped, "1 blow stopped", "{0} blows stopped");
            Praise("CLEVER: JUST IN TIME!");
        }
        else AnswerMark(fighter, choice);
    }

    static IEnumerable<Character> FindTargets(Character fighter, Choice choice) =>
        choice.Targets.Select(fighter.Core.GetCharacterByID).OfType<Character>().Where(target => target.side != fighter.side);

    /// <summary>Praises the player if an enemy that he has blinded has just missed.</summary>
    public void JudgeBlow(Character enemy)
    {
        var hits = enemy.Enemies.Select(static one => one.LastHit).OfType<(int Damage, bool IsCritical, int Before)>().ToList();
        if (hits.Count == 0 || !_blinded.Remove(enemy) || hits.Exists(static hit => hit.Damage != SkillProcess.Miss)) return;
        Count(enemy, "1 forced miss", "{0} forced misses");
        Praise("CLEVER: BLINDED, IT MISSED!");
    }

    void Praise(string words)
    {
        world.Enjoy(world.UntilLastBlow + PraiseDelay + Announcements.PraiseTime);
        world.After(world.UntilLastBlow + PraiseDelay, () =>
        {
            // The last fall has the picture for itself, and the result tells of it.
            if (world.Triumph is not null) return;
            news.Praise(words);
            world.Game.Sound.PlaySFX("GAME_CHEER");
            world.Surroundings.Cheer(1, CheerTime);
            foreach (var body in world.Bodies)
                if (world.IsOwn(body.Fighter)) body.Rejoice();
        });
    }

    /// <summary>A team-mate who can call a team combination on the enemy that has just been marked says so.</summary>
    void AnswerMark(Character fighter, Choice choice)
    {
        if (Combination.FindCaller(fighter) is var (mate, skill) && FindTargets(fighter, choice).Any(target => skill.skillProcess.IsUseable(mate, [target]).Length == 0))
            world.After(world.UntilLastBlow + PraiseDelay, () => mate.Look.Speak("Leave that one to me!"));
    }
}
