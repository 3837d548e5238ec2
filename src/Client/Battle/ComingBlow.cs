using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using static Dorvane.Client.Battle.ComingTurn;

namespace Dorvane.Client.Battle;

/// <summary>
/// Shows, while the player chooses, what the next enemy is about to do: its face and the damage are above its targets, and sparks fly there from the enemy. An enemy who heals another one is shown like that, too.
/// Later blows hang below the turn order if they can take somebody's last HP (<see cref="TurnTags"/>). Pointing there tells all turns in words.
/// What the player has done about the blow is green: what is left of it behind a shield, and above the enemy itself that it will miss, or can't strike at all.
/// "Perhaps" says there what others can still change who act before. When the player changes the situation, an enemy can decide otherwise, too.
/// </summary>
public sealed class ComingBlow(GameHost game, BattleWorld world, TurnTags tags)
{
    const int FaceSize = 66, Width = FaceSize + 90, Height = 84, OutcomeLeft = FaceSize + 18, OutcomeSize = 34;

    /// <summary>A note above the enemy itself.</summary>
    const int NoteHeight = 68, NotePadding = 18, NoteSize = 32, LongNoteSize = 27;

    /// <summary>Who is struck or healed by whom, and what the blow would take.</summary>
    readonly List<(Character Striker, FighterBody Body, Panel Sign, (int Low, int High) Loss)> _signs = [];
    readonly BlowSigns _places = new(game, world);

    /// <summary>What the player reads when pointing at an enemy who is about to act.</summary>
    readonly Dictionary<Character, string> _plans = [];

    /// <summary>What the blow would still take from whoever the considered skill shields.</summary>
    readonly Dictionary<FighterBody, (int Low, int High)> _held = [];
    Character? _striker;
    SkillCore.Skill? _skill;

    /// <summary>Whom the blow could beat.</summary>
    string _risk = "";

    /// <summary>The player is choosing, so the blow can still be stopped.</summary>
    bool _isOpen;
    bool _isLesson;

    /// <summary>The blow is one of a practice. Its strength is felt rather than counted there: what a shield is good for is seen without a sum.</summary>
    bool _isPractice;

    /// <summary>The enemy's script has chosen the blow, so it can be asked what it would do after a choice.</summary>
    bool _isScripted;

    /// <summary>What is said above the enemies themselves: that one can miss or can't strike, or what its skill changes that is no blow.</summary>
    readonly List<(FighterBody Body, Panel Sign)> _notes = [];

    /// <summary>How likely the blow hits, in per cent.</summary>
    int _chance;

    /// <summary>The team-mate with whom the fighter would change places.</summary>
    Character? _partner;

    public ShowLayer Root { get; } = new();

    /// <summary>Whom the considered choice saves from the blow.</summary>
    public Character? Saved { get; set; }

    /// <summary>"Thug is next: Headbutt on Rook, 12-18 DMG". Empty while no enemy threatens.</summary>
    public string Text { get; private set; } = "";

    /// <summary>What is left to say about it beside the skills: that somebody could lose the last HP, unless the considered skill's own numbers say what it does about that. The lesson says all of it.</summary>
    public string News => _held.Count > 0 ? "" : _isLesson ? Text : _risk;

    /// <summary>Before the player's next turn, a blow can take somebody's last HP.</summary>
    public bool IsDeadly { get; private set; }

    /// <summary>Looks ahead from the turn of one of the player's fighters to the next enemy of the round.</summary>
    /// <param name="isSilent">Shows nothing, but <see cref="FindStop"/> and <see cref="FindStopped"/> work.</param>
    /// <param name="planned">The blow, if no script decides it.</param>
    public void Show(Character fighter, bool isSilent, ComingTurn? planned = null)
    {
        End();
        (_striker, _risk) = (null, "");
        List<ComingTurn> turns = planned is null ? ComingTurn.Of(fighter) : [];
        var (first, heal) = (turns.Find(static turn => turn.IsAttack), turns.Find(static turn => turn.Patients.Count > 0));
        if (!isSilent) ShowTags(fighter, turns, first, planned);
        // What is for a single one of the team is said over the head of that one.
        if (!isSilent && (heal is { HasChange: true } ? heal : turns.Find(static turn => turn.HasChange)) is { } cast && (cast != first || cast.Targets.Count > 1))
            Note(cast.Striker, cast.TellChange(world.NameOf).ToUpperInvariant(), Palette.Red, LongNoteSize);
        if (!isSilent && turns is [{ IsAttack: false, Patients.Count: 0, HasChange: false, Striker: var idle }, ..])
            Note(idle, idle.IsHasBuff(Buff.BuffType.Stunned) ? "STUNNED" : idle.IsHasBuff(Buff.BuffType.Disarm) ? "DISARMED" : "", Palette.Green);
        if ((planned ?? first) is not ({ } striker, { } skill, _) coming)
        {
            if (isSilent) return;
            if (heal is not null) ShowHealer(heal);
            Place();
            return;
        }
        (_striker, _skill, _isOpen, _isScripted) = (striker, skill, true, planned is null || !fighter.Core.IsLesson && striker.HeavyBlow > 0);
        if (isSilent) return;
        _chance = coming.Chance;
        foreach (var (target, harm) in coming.Losses)
        {
            if (world.Find(target) is not { } body || coming is { HasChange: true, Targets.Count: > 1 } || skill.maxDamage <= 0 && Advice.IsInVain(skill, target)) continue;
            var loss = _chance < 1 ? default : harm;
            var sign = Sign(coming.For([target]), coming.Shielded.Contains(target) ? loss : default);
            // A guard makes it uncertain.
            _signs.Add((striker, body, sign, coming.Guarded > 0 ? (0, loss.High) : loss));
        }
        if (_chance < 100) Note(striker, _chance < 1 ? "MISSES" : $"{100 - _chance}% MISS", Palette.Green);
        Text = Describe(fighter, coming, turns.TakeWhile(turn => turn != first && turn.Striker == striker));
        _plans[striker] = (striker.HeavyBlow == 0 && _plans.TryGetValue(striker, out var plan) ? plan : SayThreat(coming)) + $"\n<color=gold>{SayWhatHelps(coming)}</color>";
        if (_signs.FindAll(static sign => sign.Body.Fighter.FallsTo(sign.Loss.High)) is { Count: > 0 } weak)
            _risk = $"<color=bad>{world.NameOf(striker, skill)} could be a K.O. for {SayWhom(weak.ConvertAll(static sign => sign.Body.Fighter))}!";
        if (heal is not null) MarkPatients(heal);
        Place();
    }

    /// <summary>Shows whom the blow would hit after a change of places that the player considers. The lesson's blows are always meant for somebody.</summary>
    /// <param name="partner">With whom the fighter would change; null to show again how it is.</param>
    public void Suppose(Character fighter, Character? partner)
    {
        if (partner == _partner || fighter.Core.IsLesson) return;
        var saved = Saved;
        var seen = partner is null ? Look() : PlayCore.ForeseeSwapped(fighter, partner, Look);
        (_partner, Saved) = (seen, saved);

        Character? Look()
        {
            Show(fighter, isSilent: false, ForeseeAimed(fighter));
            return partner;
        }
    }

    /// <summary>Shows in the turn order what comes before the player's next turn, and what could open the next round.</summary>
    /// <param name="seen">The blow that is shown over the heads.</param>
    /// <param name="planned">The blow of a practice, which is shown over the heads only, or one for which an enemy has taken aim. That comes in any case.</param>
    void ShowTags(Character fighter, List<ComingTurn> turns, ComingTurn? seen, ComingTurn? planned)
    {
        _isLesson = fighter.Core.IsLesson;
        _isPractice = _isLesson && planned is not null;
        if (_isLesson) return;
        if (planned is not null)
        {
            turns = ComingTurn.Of(fighter);
            seen = turns.Find(turn => turn.Striker == planned.Striker);
            if (seen is null) turns.Add(seen = planned);
        }
        var opening = ComingTurn.FindOpening(fighter);
        IsDeadly = turns.Concat(opening).Any(static turn => turn.IsDeadly);
        tags.Show(turns, opening, seen);
        foreach (var (place, turn) in turns.Index()) Tell(turn, place == 0 ? "Next" : "Then");
        foreach (var (place, turn) in opening.Index()) Tell(turn, place == 0 ? "Next round" : "Then");

        void Tell(ComingTurn turn, string when) =>
            _plans[turn.Striker] = $"{(_plans.TryGetValue(turn.Striker, out var before) ? before + "\n" : "")}<color=bad>{when}:</color> {SayTurn(turn)}";
    }

    /// <summary>A heal undoes blows, so it is a threat. It can be stopped like one.</summary>
    void ShowHealer(ComingTurn heal)
    {
        (_striker, _skill, _isOpen, _chance) = (heal.Striker, heal.Skill, true, 100);
        MarkPatients(heal);
        Text = $"{world.NameOf(heal.Striker)} is next: {SayTurn(heal)}";
    }

    /// <summary>Says something above an enemy: in green what a stun, a lost weapon or blindness was good for, in red what is coming.</summary>
    void Note(Character enemy, string words, Color tone, int size = NoteSize)
    {
        if (words.Length == 0 || world.Find(enemy) is not { } body) return;
        var text = game.Ui.Text(words, TextStyles.Button with { Size = size }).At(NotePadding, 8 + (NoteSize - size) / 2);
        _notes.Add((body, AddSign(new TextLayout(words, text.Style).Size.X + 2 * NotePadding, NoteHeight, game.Ui.Frames.Button(tone).Normal, tone, text)));
    }

    void MarkPatients(ComingTurn heal)
    {
        foreach (var patient in heal.Patients)
            if ((patient != heal.Striker || !heal.HasChange) && world.Find(patient) is { } body) _signs.Add((heal.Striker, body, HealSign(heal.Striker, heal.Skill!.skillProcess.GetHeal(heal.Striker, patient)), default));
    }

    string SayHeal(ComingTurn heal) => $"<color=bad>{heal.Skill!.name} heals {(heal.Patients is not [var only] ? $"{heal.Patients.Count} enemies" : only == heal.Striker ? "itself" : world.NameOf(only))}"
        + $"{(heal.Skill.skillProcess.GetHeal(heal.Striker, heal.Patients[0]) is > 0 and var points ? $", +{points} HP" : "")}</color>";

    /// <summary>"perhaps Punch on Anvil, 7-12 DMG, can stun".</summary>
    string SayTurn(ComingTurn turn) => (turn.IsUnsure ? "perhaps " : "")
        + (turn is { Skill: { } skill, IsAttack: true } ? $"{skill.name} on {SayWhom(turn.Targets)}{(turn.Losses is [var (target, loss)] ? SayBlow(turn, target, loss) : "")}{SayEffect(turn)}"
            : turn.HasChange && !(turn.Patients is [var patient] && patient != turn.Striker) ? $"{turn.Skill!.name} <color=bad>({turn.TellChange(world.NameOf)})</color>"
            : turn.Patients.Count > 0 ? SayHeal(turn) : turn.Skill?.name ?? (turn.Striker.IsHasBuff(Buff.BuffType.Stunned) ? "stunned" : "no attack"));

    string SayWhom(List<Character> targets) => targets.Count > 2 ? $"{targets.Count} of you" : string.Join(" and ", targets.Select(world.NameOf));

    /// <summary>What can cost somebody the next turn, unless the blow misses, or what comes in place of a blow.</summary>
    string SayEffect(ComingTurn turn) => turn.Chance <= 0 || turn.Skill is not { } skill ? "" : (skill.Change.Length > 0 ? $", {skill.Change}" : "") + (turn.Stunned.Count > 0 ? ", can stun" : "")
        + (turn.Displaced is not [var victim, ..] ? "" : $", {(skill.Pushes ? "pushes" : "pulls")} {(turn.Targets.Count > 1 ? world.NameOf(victim) + " " : "")}out of place");

    string SayDamage(Character target, (int Low, int High) loss) => loss.High <= 0 || _isPractice ? "" : loss.High == 1 && target.IsHasBuff(Buff.BuffType.Immune) ? ", who is immune"
        : loss.Low >= target.maxHP ? ", takes all HP" : $", {SkillWords.Range(loss)} DMG";

    /// <summary>What an enemy's next attack takes, and how likely it misses.</summary>
    string SayBlow(ComingTurn turn, Character target, (int Low, int High) loss) => turn.Chance switch
    {
        <= 0 => ", <color=good>will miss</color>",
        < 100 and var chance => $"{SayDamage(target, loss)}, <color=good>{100 - chance}% to miss</color>",
        _ => SayDamage(target, loss),
    };

    /// <param name="before">What the striker does in its turns before that.</param>
    string Describe(Character fighter, ComingTurn turn, IEnumerable<ComingTurn> before)
    {
        var (striker, skill) = (turn.Striker, turn.Skill!);
        var damage = _signs is [var only] ? SayBlow(turn, only.Body.Fighter, only.Loss) : "";
        var isLast = _signs.Exists(static sign => sign.Body.Fighter.FallsTo(sign.Loss.High));
        var preparation = string.Concat(before.Select(static turn => turn.Skill is { } other ? $"{other.name}, then " : ""));
        // Others can act before the enemy does.
        var earlier = fighter.Core.fighterAttackQueueList.TakeWhile(other => other != striker).LastOrDefault(other => other != fighter && other.IsStanding);
        return $"<color=bad>{world.NameOf(striker)} {(earlier is null ? "is next" : $"strikes after {world.NameOf(earlier)}")}:</color> {preparation}{(turn.IsUnsure ? "perhaps " : "")}{world.NameOf(striker, skill)} on {SayWhom(turn.Targets)}{damage}{SayEffect(turn)}{(isLast ? ". <color=bad>That could be a K.O.!" : "")}";
    }

    /// <summary>The enemy whose sign is at a place of the canvas: above its head, or above those whom it is about to strike.</summary>
    public Character? StrikerAt(Point place)
    {
        foreach (var (enemy, note) in _notes)
            if (IsAt(note)) return enemy.Fighter;
        if (!_isOpen) return null;
        foreach (var (striker, _, sign, _) in _signs)
            if (IsAt(sign)) return striker;
        return null;

        bool IsAt(Panel sign) => sign.Visible && sign.Place().Contains(place);
    }

    /// <summary>What an enemy is about to do, to whom, what it takes, and what stops it. Empty for all others.</summary>
    public string Explain(Character enemy) => _plans.GetValueOrDefault(enemy, "");

    string SayThreat(ComingTurn turn)
    {
        var damage = _signs is [var only] ? SayBlow(turn, only.Body.Fighter, only.Loss) : "";
        return $"<color=bad>{(turn.Striker.HeavyBlow > 0 ? $"All spirit in one blow: {world.NameOf(turn.Striker, turn.Skill!)}" : $"Next: {turn.Skill!.name}")}</color> on {SayWhom(turn.Targets)}{damage}{SayEffect(turn)}.";
    }

    string SayWhatHelps(ComingTurn turn)
    {
        var (striker, skill, targets) = turn;
        var name = world.NameOf(striker);
        // Somebody has helped already.
        if (striker.HeavyBlow > 0 && !turn.IsDeadly) return $"{world.NameOf(targets[0])} survives that now: after any help, it takes half of the HP at most.{(striker.AimsFirmly ? "" : $" Any debuff on {name} stops the blow.")}";
        return striker.AimsFirmly ? $"Only a heal or a shield for {world.NameOf(targets[0])} keeps that from being a K.O. {name} resists all debuffs now."
            : striker.HeavyBlow > 0 ? $"Any heal or shield for {world.NameOf(targets[0])} {(striker.Core is { Kind.IsStage: true, IsLesson: false } ? "saves a star" : "halves it")}, and any debuff on {name} stops the blow."
            : $"To stop it, beat{(striker.IsGullible ? ", blind" : "")}{(skill!.skillAttackType == SkillCore.SkillAttackType.Attack ? ", stun or disarm" : " or stun")} {name} first.{(skill.maxDamage > 0 ? " A shield softens it." : "")}";
    }

    /// <summary>Who strikes, and what that takes. The skill is beside the enemy's own head.</summary>
    /// <param name="turn">With this target only.</param>
    /// <param name="shielded">What it takes through a shield.</param>
    Panel Sign(ComingTurn turn, (int Low, int High) shielded)
    {
        // Whoever got help survives what an enemy holds over its head.
        var isHarmless = turn.Chance < 1 || shielded.High > 0 || turn.Striker.HeavyBlow > 0 && !turn.IsDeadly;
        var change = turn.Chance > 0 ? turn.TellChange(world.NameOf).ToUpperInvariant() : "";
        var outcome = game.Ui.Text(change.Length > 0 ? change : _isPractice && turn.Chance > 0 && !turn.IsDeadly ? shielded.High > 0 ? $"<color=good>{SkillWords.ShieldSign} SAFER" : "NEXT HIT" : shielded.High > 0 ? $"<color=good>{SkillWords.TellShielded(shielded)}" : TurnTags.SayOutcome(turn), TurnTags.Outcome with { Size = change.Length > 0 ? LongNoteSize : OutcomeSize, Glyphs = game.Ui.IconGlyphs });
        return AddSign(OutcomeLeft + new TextLayout(outcome.Text, outcome.Style).Size.X + 22, Height, game.Ui.Frames.Bubble(Tone(isHarmless)), Tone(isHarmless),
            new FaceView(game, world.Cast.Of(turn.Striker), FaceSize, mirrored: true).At(12, 9), outcome.At(OutcomeLeft, 22));
    }

    static Color Tone(bool isHarmless) => isHarmless ? Palette.Green : Palette.Red;

    /// <summary>How many HP an enemy gets back, and from whom.</summary>
    Panel HealSign(Character healer, int points) => AddSign(Width, Height, game.Ui.Frames.Bubble(Palette.Red), Palette.Red,
        new FaceView(game, world.Cast.Of(healer), FaceSize, mirrored: true).At(12, 9), game.Ui.Text(points > 0 ? $"+{points}" : "+HP", BattleText.ComingHeal).At(FaceSize + 16, 14));

    /// <summary>Adds a sign with a tail that points down at a fighter.</summary>
    Panel AddSign(int width, int height, IBrush background, Color edge, params Widget[] content)
    {
        var foot = new PictureView(_ => game.Ui.Frames.BubbleFoot(edge).Texture).Sized(BlowSigns.TailWide, BlowSigns.TailHigh).At(width / 2 - BlowSigns.TailWide / 2, height - 8);
        var sign = new Panel { TransformOrigin = new(.5f, 1) }.Sized(width, height + BlowSigns.TailHigh).With([new Panel { Background = background }.Sized(width, height), foot, .. content]);
        Root.Widgets.Add(sign);
        return sign;
    }

    /// <summary>Removes the signs when the choice is over.</summary>
    public void End()
    {
        (_isOpen, IsDeadly, _partner) = (false, false, null);
        _notes.Clear();
        _signs.Clear();
        _places.Clear();
        _held.Clear();
        _plans.Clear();
        tags.Clear();
        Saved = null;
        // Clearing even an empty layer causes a new layout of the whole screen.
        if (Root.Widgets.Count > 0) Root.Widgets.Clear();
        Text = "";
    }

    /// <summary>Says whether the considered skill can stop the coming blow. Empty if it can't.</summary>
    public string SayWhatStops(SkillCore.Skill skill, Character fighter, Character? aimed, List<Character>? together)
    {
        if (_striker is not { } striker || Text.Length == 0 || aimed != striker && together?.Contains(striker) != true || skill.useOnSide != SkillCore.SideName.Enemy) return "";
        return IsEnough(skill, fighter, striker) ? Advice.ForeseeHit(fighter, skill, striker) is < 100 and var chance
                ? $"<color=good>{chance}% chance to take {world.NameOf(striker)} down before {world.NameOf(striker, _skill!)}." : $"<color=good>This takes {world.NameOf(striker)} down before {world.NameOf(striker, _skill!)}!"
            : Advice.Brings(skill, Buff.BuffType.Stunned, striker) ? $"<color=good>This can stun {world.NameOf(striker)} before {world.NameOf(striker, _skill!)}."
            : CanStop(skill, fighter, striker) ? $"<color=good>From {striker.HP} DMG on, this takes {world.NameOf(striker)} down before {world.NameOf(striker, _skill!)}." : "";
    }

    /// <summary>Looks at what a skill without damage would keep off the coming blow. Null for any other choice.</summary>
    public void Consider(SkillCore.Skill? skill, Character fighter, Character? aimed, List<Character>? together)
    {
        _held.Clear();
        if (skill is not { maxDamage: <= 0 } || aimed is null || aimed.side != fighter.side || _striker is not { } striker) return;
        List<Character> targets = together ?? [aimed];
        var then = !_isScripted || !skill.ComingIcons.Any(static icon => icon.IsShield) ? null : ComingTurn.ForeseeAfter(fighter, Choice.Use(fighter, skill, targets), striker);
        foreach (var shield in skill.ComingIcons.Where(static icon => icon.IsShield))
        {
            var receivers = shield.Target == Buff.BuffTargetType.Self ? [fighter] : targets;
            foreach (var (_, body, _, loss) in _signs)
                if (receivers.Contains(body.Fighter) && Foresee(body.Fighter, shield.Type) is { High: > 0 } held && held.High < loss.High) _held[body] = held;
        }

        (int Low, int High) Foresee(Character victim, Buff.BuffType shield) =>
            !_isScripted ? _skill!.skillProcess.Foresee(striker, victim, shield) : then?.Losses.Find(one => one.Target == victim).Loss ?? default;
    }

    /// <summary>"   Punch: 8-11 DMG" with the sign of a shield: what the coming blow still takes through the considered one, or how much less likely a skill makes a stun. Empty if it does neither.</summary>
    public string SayWhatHolds(SkillCore.Skill skill, Character fighter, Character? aimed, List<Character>? together)
    {
        if (aimed is null || aimed.side != fighter.side || skill.maxDamage > 0) return "";
        foreach (var held in _held.Values) return $"   {world.NameOf(_striker!, _skill!)}: <color=good>{(_isPractice ? SkillWords.ShieldSign + " hurts less" : SkillWords.TellShielded(held) + " DMG")}</color>";
        return skill.ComingIcons.Any(static icon => icon.IsShield) ? "" : ComingStun.Find(fighter)?.SayWhatItDoes(fighter, skill, together ?? [aimed]) ?? "";
    }

    /// <summary>Finds a free skill that can stop the coming blow, and whom it has to be aimed at. One that needs no luck comes first.</summary>
    /// <param name="skills">Those that can be used now, the preferred one first.</param>
    /// <returns>What it does is "can stop Howl!" or "might stop Howl in time."</returns>
    public (SkillCore.Skill Skill, Character Target, string Does)? FindStop(Character fighter, IEnumerable<SkillCore.Skill> skills)
    {
        if (_striker is not { } striker || !_isOpen) return null;
        var able = skills.Where(skill => skill is { useOnSide: SkillCore.SideName.Enemy, IsFree: true } && Aim.Of(fighter, skill) is var aim
            && (aim.Singles.Contains(striker) || aim.Group.Contains(striker)) && CanStop(skill, fighter, striker)).ToList();
        if (able.Find(skill => IsEnough(skill, fighter, striker)) is { } sure) return (sure, striker, $"can stop {world.NameOf(striker, _skill!)}!");
        return able.Count == 0 ? null : (able[0], striker, $"might stop {world.NameOf(striker, _skill!)} in time.");
    }

    /// <summary>The enemy whose coming blow the player's action has prevented, if it has.</summary>
    public Character? FindStopped()
    {
        var striker = _striker;
        _striker = null;
        return striker is not null && (!striker.IsStanding || striker.HP < 1 || striker.IsHasBuff(Buff.BuffType.Stunned)) ? striker : null;
    }

    /// <summary>Draws sparks from the enemy to its targets, and has them pulse the part of their HP that they would lose.</summary>
    public void Draw(SpriteBatch sprites)
    {
        foreach (var (_, body, _, loss) in _signs) body.Foreseen = _held.TryGetValue(body, out var held) ? held : body.Fighter == Saved ? default : loss;
        _places.DrawSparks(sprites, _signs, Tone(_chance < 1));
    }

    /// <summary>Keeps the signs above the heads while the camera moves, and off what shows the player's own choice there.</summary>
    public void Place(Targeting? targets = null)
    {
        tags.Update(Unreadable);
        if (_notes.Count == 0 && _signs.Count == 0) return;
        _places.Begin(tags.Place, targets);
        foreach (var (enemy, note) in _notes) _places.Put(note, enemy);
        foreach (var (_, body, sign, loss) in _signs) _places.Put(sign, body, isDeadly: loss.High > 0 && loss.High >= body.Fighter.HP);
    }

    // Made once, because it is needed in each frame.
    Predicate<Rectangle> Unreadable => field ??= _places.IsUnreadable;
}
