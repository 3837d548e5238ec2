using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Calls the player to a coming blow that costs a star, or in the arena a fighter's last HP, and says how it went. A great heal of an enemy is told in the same way.</summary>
sealed class Alarm(GameHost game, BattleWorld world, AutoPlay play, Announcements news, Explanations explanations, Adviser adviser, PlayerChoice choices, ComingBlow coming)
{
    /// <summary>How long a warning is shown, in seconds.</summary>
    public const float WarningTime = 1.1f;

    /// <summary>Seconds from a blow that should have prevented another one, and misses, until that is said.</summary>
    const float AfterMiss = .4f;

    readonly Peril _peril = new(game, world);

    /// <summary>The blow that the player has to answer in this turn.</summary>
    Danger? _danger;
    FighterBody? _threatened;

    /// <summary>The enemy whose great heal has been announced, and in which round.</summary>
    (Character? Healer, int Round) _announced;

    /// <summary>The latest round, and who had the team's first turn in it.</summary>
    ((int Wave, int Round) Now, Character? Fighter) _first;

    /// <summary>Lies over the field.</summary>
    public ShowLayer Root => _peril.Root;

    /// <summary>An enemy draws back for a blow that this fighter can't stop.</summary>
    public bool IsForOthers => _peril.IsThere && _danger is null;

    /// <summary>The next blow of an opponent in practice, where no script decides.</summary>
    public Danger? Foretold
    {
        get;
        set
        {
            field = value;
            choices.LeavesChoice = value is not null;
            if (value is not null) return;
            _peril.Forget();
            _threatened = null;
        }
    }

    /// <summary>Warns the player of a blow that this fighter can stop, or of a great heal.</summary>
    /// <param name="call">What the player is told before that, because automatic play has stopped.</param>
    /// <param name="isCalled">The player has just been called by a banner.</param>
    public void Raise(Character fighter, string call, bool isCalled)
    {
        _danger = null;
        if (play.IsOn) return;
        // The enemy right behind the next one can be the dangerous one.
        var (next, later) = fighter.Core.IsLesson ? default : (Danger.Find(fighter), Danger.Of(coming.Next));
        if ((next ?? later) is { } danger && (play.Rescue is not { } rescue || rescue.Victim == danger.Victim)) TellDanger(fighter, danger, isNext: next is not null, call);
        else if (play.Rescue is null && coming.GreatHeal is { Restored: { } patient } heal) TellHeal(heal, patient, call, isCalled);
        else if (call.Length == 0 && IsFirstOfRound(fighter)) TellRefill(fighter);
        if ((Foretold ?? _danger) is { } shown) ShowDanger(shown, isCalled);
    }

    void TellDanger(Character fighter, Danger danger, bool isNext, string call)
    {
        // The first two streets warn even if Space would stop the blow. Later, only blows for which an enemy has taken aim are worth that.
        var asks = FirstStreets.Include(fighter.Core) || danger.IsAimed;
        var canAnswer = danger.FindAnswers(fighter).Count > 0;
        if (asks && canAnswer && isNext) _danger = danger;
        // What an enemy holds over its head is explained even if this fighter can't help.
        if (!danger.IsAimed && !(canAnswer && (asks || danger.CostsStar || fighter.Core.Kind.IsArena || call.Length > 0))) return;
        choices.WarnOf(danger);
        explanations.Call = call + adviser.Danger.Tell(danger);
    }

    void ShowDanger(Danger danger, bool isCalled)
    {
        var (striker, skill, victim) = danger;
        if (world.Find(striker) is not { } body || world.Find(victim) is not { } target) return;
        // It is announced only once, though the panel can open several times before the blow, and not if automatic play has just stopped for it. The lesson has words of its own.
        if (_danger is not null && _threatened != target && !isCalled) Threaten(body, skill, target, $"SAVE {world.NameOf(victim).ToUpperInvariant()}!");
        else _peril.Begin(body, skill, target);
    }

    /// <summary>"White gives Black 104 HP back. Beat or stun White first!"</summary>
    void TellHeal(ComingTurn heal, Character patient, string call, bool isCalled)
    {
        var (healer, name, round) = (heal.Striker, world.NameOf(heal.Striker), heal.Striker.Core.round);
        var points = $"<color=gold>{heal.Skill!.skillProcess.ForeseeHeal(healer, patient)} HP back</color>";
        explanations.Call = $"{call}{name} {(patient == healer ? "gets" : $"gives {world.NameOf(patient)}")} {points}. Beat or stun {name} first!";
        if (isCalled || _announced == (healer, round)) return;
        _announced = (healer, round);
        news.Announce($"{name} HEALS{(patient == healer ? "" : " " + world.NameOf(patient))}!".ToUpperInvariant(), WarningTime, Palette.Red);
    }

    /// <summary>It is the team's first turn of this round. The panel can open several times in it.</summary>
    bool IsFirstOfRound(Character fighter)
    {
        var now = (fighter.Core.wave, fighter.Core.round);
        if (_first.Now != now) _first = (now, fighter);
        return _first.Fighter == fighter;
    }

    /// <summary>Says which enemies will help each other, while the player can still plan for it: "White and Black refill each other's HP below half."</summary>
    void TellRefill(Character fighter)
    {
        if (fighter.Core.IsLesson || ComingTurn.FindRefills(fighter) is not [var (healer, patient), .. var others]) return;
        var (helper, helped) = (world.NameOf(healer), world.NameOf(patient));
        explanations.Call = others.Contains((patient, healer))
            ? $"{helper} and {helped} <color=gold>refill each other's HP</color> below half. Stun one, then beat the other!"
            : $"{helper} <color=gold>refills {helped}'s HP</color> below half. Beat or stun {helper} first!";
    }

    /// <summary>Shows a coming blow larger than all others.</summary>
    public void Threaten(FighterBody striker, SkillCore.Skill skill, FighterBody victim, string warning)
    {
        _threatened = victim;
        _peril.Begin(striker, skill, victim);
        news.Announce(warning, WarningTime, Palette.Red);
    }

    /// <summary>Says how the player's answer went.</summary>
    /// <param name="isStopped">The blow will not come.</param>
    /// <returns>The danger that is over now.</returns>
    public Danger? Settle(Character fighter, Choice choice, bool isStopped)
    {
        var danger = _danger;
        _danger = null;
        var isAverted = danger is not null && (isStopped || Danger.Find(fighter)?.Striker != danger.Striker);
        if (isStopped) _peril.End(fighter);
        else _peril.Forget();
        if (danger is null) return null;
        if (isAverted) return danger;
        var blow = world.NameOf(danger.Striker, danger.Blow).TrimEnd('!').ToUpperInvariant();
        if (choice.Targets.Contains(danger.Striker.ID) && danger.Striker.LastHit is { Damage: SkillProcess.Miss })
            world.After(world.UntilLastBlow + AfterMiss, () => news.Announce($"MISSED! {blow} STILL COMES", WarningTime, Palette.Red));
        return null;
    }

    /// <inheritdoc cref="Peril.Regret"/>
    public void Regret(Character striker) => _peril.Regret(striker);

    public void Update(float seconds) => _peril.Update(seconds);
}
