using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Praises actions that pay off. If Space would have done something else, the idea was the player's own: the street cheers, and the result names it. A team combination always counts.
/// </summary>
public sealed class CleverTurns(BattleWorld world, Announcements news)
{
    /// <summary>Seconds from the last blow of an action to the praise for it, and how long the street cheers.</summary>
    const float PraiseDelay = .35f, CheerTime = 2.6f;

    Choice? _plain;
    float _worth;
    bool _isBegun, _wasWell;
    int _stopped, _saved, _missed, _moves, _combinations, _byPlayer, _byScript;

    /// <summary>Enemies whom the player has blinded without a tip, and who haven't attacked since then.</summary>
    readonly HashSet<Character> _blinded = [];

    /// <summary>Who resists debuffs thanks to the player, and how often that has helped.</summary>
    readonly HashSet<Character> _warded = [];
    int _resisted;

    /// <summary>The fighter who has changed to a better place and hasn't struck from there yet.</summary>
    Character? _placed;

    /// <summary>"2 enemies stopped in time", and so on for each kind.</summary>
    public IReadOnlyList<string> Names =>
    [
        .. Name(_stopped, "enemy stopped in time", "enemies stopped in time"),
        .. Name(_saved, "last stand prevented", "last stands prevented"),
        .. Name(_missed, "attack made to miss", "attacks made to miss"),
        .. Name(_combinations, "team combination", "team combinations"),
        .. Name(_moves, "smart move", "smart moves"),
        .. Name(_resisted, "debuff resisted", "debuffs resisted"),
    ];

    /// <summary>Automatic play has made most of the choices.</summary>
    public bool IsAutomatic => _byScript > _byPlayer;

    static IEnumerable<string> Name(int count, string one, string several) => count == 0 ? [] : [$"{count} {(count == 1 ? one : several)}"];

    /// <summary>The player begins to choose for this fighter.</summary>
    /// <param name="plain"><see cref="SkillPanel.Plain"/>, or null while the lesson asks for something else.</param>
    public void Begin(Character fighter, Choice? plain) => (_isBegun, _plain, _worth, _wasWell) = (true, plain, WorthOf(fighter), fighter.isInGoodPosition());

    /// <summary>Judges an action that has just been carried out.</summary>
    /// <param name="hasStopped">It has prevented the next enemy's blow.</param>
    /// <param name="saved">Whom that blow would have cost the last HP.</param>
    /// <param name="isSuggested">It was chosen for the player, or a tip has named it.</param>
    public void Judge(Character fighter, Choice choice, bool hasStopped, Character? saved, bool isSuggested)
    {
        if (choice.ByScript) _byScript++;
        else _byPlayer++;
        if (!_isBegun) return;
        _isBegun = false;
        if (choice.Type == SkillDecision.DecisionType.MOVE) _placed = WorthOf(fighter) > Advice.WorthATurn * _worth ? fighter : null;
        else if (fighter == _placed && fighter.FindSkill(choice.Skill) is { maxDamage: > 0 })
        {
            _placed = null;
            After(() => world.Find(fighter)?.Tell("WORTH THE MOVE!"));
        }
        var isOwnIdea = !choice.ByScript && !isSuggested && !(choice.Skill == _plain?.Skill && choice.Place == _plain.Place && choice.Targets.SequenceEqual(_plain.Targets));
        if (isOwnIdea && fighter.FindSkill(choice.Skill)?.Lists(Buff.BuffType.Blinded) == true)
            _blinded.UnionWith(choice.Targets.Select(fighter.Core.GetCharacterByID).OfType<Character>().Where(target => target.side != fighter.side && target.IsHasBuff(Buff.BuffType.Blinded)));
        _warded.RemoveWhere(static mate => !mate.IsHasBuff(Buff.BuffType.ResUp));
        if (isOwnIdea && fighter.FindSkill(choice.Skill)?.Lists(Buff.BuffType.ResUp) == true)
            _warded.UnionWith(fighter.player.fighterList.Where(static mate => mate.IsHasBuff(Buff.BuffType.ResUp)));
        if (!choice.ByScript && fighter.FindSkill(choice.Skill) is { skillProcess.isTeamCombo: true })
        {
            world.Game.Settings.SetInt(SavedKeys.CombinationMade(world.Game.Session), 1);
            _combinations++;
            Praise("CLEVER: ALL TOGETHER!");
        }
        else if (isOwnIdea && hasStopped)
        {
            _stopped++;
            Praise("CLEVER: JUST IN TIME!");
        }
        else if (isOwnIdea && saved is not null)
        {
            _saved++;
            Praise($"CLEVER: {world.NameOf(saved).ToUpperInvariant()} IS SAFE!");
        }
        else if (saved is not null && !hasStopped)
        {
            After(() => world.Find(saved)?.Tell("SAVED!"));
        }
        else if (hasStopped)
        {
            After(() => world.Find(fighter)?.Tell("GOT YOU FIRST!"));
        }
        else if (isOwnIdea && choice.Type == SkillDecision.DecisionType.MOVE && (WorthOf(fighter) > Advice.WorthATurn * _worth || !_wasWell && fighter.isInGoodPosition()))
        {
            _moves++;
            Praise("CLEVER MOVE!");
        }
        else
        {
            AnswerMark(fighter, choice);
        }
    }

    /// <summary>Praises the player if an enemy has just missed whom he had blinded, or if a debuff was resisted thanks to him.</summary>
    public void JudgeBlow(Character enemy)
    {
        if (enemy.Enemies.Find(one => one.LastResisted is not null && _warded.Contains(one)) is { LastResisted: { } debuff })
        {
            _resisted++;
            Praise($"CLEVER: {FighterWords.NameOf(debuff).ToUpperInvariant()} RESISTED!");
            return;
        }
        var hits = enemy.Enemies.Select(static one => one.LastHit).OfType<(int Damage, bool IsCritical)>().ToList();
        if (hits.Count == 0 || !_blinded.Remove(enemy) || hits.Exists(static hit => hit.Damage != SkillProcess.Miss)) return;
        _missed++;
        Praise("CLEVER: BLINDED, IT MISSED!");
    }

    static float WorthOf(Character fighter) => Advice.FindFree(fighter, fighter.positionInTeam)?.Worth ?? 0;

    void Praise(string words)
    {
        world.Enjoy(world.UntilLastBlow + PraiseDelay + Announcements.PraiseTime);
        After(() =>
        {
            news.Praise(words);
            world.Game.Sound.PlaySFX("GAME_CHEER");
            world.Surroundings.Cheer(1, CheerTime);
            foreach (var body in world.Bodies)
                if (world.IsOwn(body.Fighter)) body.Rejoice();
        });
    }

    void After(Action praise) => world.After(world.UntilLastBlow + PraiseDelay, () =>
    {
        praise();
        world.Game.Sound.PlaySFX("UI_TRAIT");
    });

    /// <summary>A team-mate who can call a team combination on the enemy that has just been marked says so.</summary>
    void AnswerMark(Character fighter, Choice choice)
    {
        if (Advice.FindCombination(fighter.player, fighter) is not var (mate, skill)
            || !choice.Targets.Select(fighter.Core.GetCharacterByID).OfType<Character>().Any(target => target.side != fighter.side && skill.skillProcess.IsUseable(mate, [target]).Length == 0)) return;
        world.After(world.UntilLastBlow + PraiseDelay, () => mate.Look.Speak("Leave that one to me!"));
    }
}
