using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>
/// Shows, while the player chooses, what the next enemy is about to do: its face and the damage are above its targets, and sparks fly there from the enemy.
/// Later blows hang below the turn order if they can take a fighter's last HP (<see cref="TurnTags"/>). Pointing there tells all turns in words.
/// Signs of lost HP are red. Green ones say that a blow will miss, or that the enemy can't strike.
/// </summary>
public sealed class ComingBlow(GameHost game, BattleWorld world, TurnTags tags)
{
    const int FaceSize = 66, Width = FaceSize + 90, Height = 84, OutcomeLeft = FaceSize + 18, OutcomeSize = 34;

    /// <summary>A sign about a fighter's last HP is larger, and pulses.</summary>
    const int DeadlySize = 46;
    const float Pulse = .05f, PulseSpeed = 7;

    /// <summary>A note above the enemy itself.</summary>
    const int NoteHeight = 68, NotePadding = 18, NoteSize = 32, LongNoteSize = 27;

    /// <summary>The signs over the victims, or over an enemy who is healed.</summary>
    readonly List<(Character Striker, FighterBody Body, Panel Sign, (int Low, int High) Loss)> _signs = [];

    /// <summary>Notes above the enemies themselves: that one can miss or can't strike, or what a skill without damage changes.</summary>
    readonly List<(FighterBody Body, Panel Sign)> _notes = [];
    readonly BlowSigns _places = new(game, world);
    readonly TurnWords _words = new(world);

    /// <summary>What the player reads when pointing at an enemy who is about to act.</summary>
    readonly Dictionary<Character, string> _plans = [];

    /// <summary>The enemy whose blow the player can still prevent, until his choice has been judged.</summary>
    Character? _striker;

    /// <summary>The blow belongs to the lesson's practice, where its strength isn't told in numbers.</summary>
    bool _isPractice;

    /// <summary>The team-mate with whom the fighter would change places.</summary>
    Character? _partner;

    public ShowLayer Root { get; } = new();

    /// <summary>What is shown above the heads: an enemy's next blow, or else its heal.</summary>
    public ComingTurn? Next { get; private set; }

    /// <summary>The fighter that the considered choice saves from the blow.</summary>
    public Character? Saved { get; set; }

    /// <summary>What the line beside the skills says about the blow: that a fighter could lose the last HP, and in the lesson everything.</summary>
    public string News => Next is not { } turn ? ""
        : turn.Striker.Core.IsLesson ? $"<color=bad>{world.NameOf(turn.Striker)} is next:</color> {_words.Say(turn, hasDamage: !_isPractice)}"
        : _signs.FindAll(static sign => sign.Loss.High > 0 && sign.Body.Fighter.FallsTo(sign.Loss.High)) is { Count: > 0 } weak
            ? $"<color=bad>{world.NameOf(turn.Striker, turn.Skill!)} could be a K.O. for {_words.SayWhom(weak.ConvertAll(static sign => sign.Body.Fighter))}!" : "";

    /// <inheritdoc cref="ComingTurn.FindGreatHeal"/>
    public ComingTurn? GreatHeal { get; private set; }

    /// <summary>Before the player's next turn, a blow can take a fighter's last HP.</summary>
    public bool IsDeadly { get; private set; }

    /// <summary>Looks ahead from the turn of one of the player's fighters to the next enemy of the round.</summary>
    /// <param name="isSilent">Shows nothing, but <see cref="FindStopped"/> works.</param>
    /// <param name="planned">The blow, if no script decides it, or if an enemy has taken aim for it. That comes in any case.</param>
    public void Show(Character fighter, bool isSilent, ComingTurn? planned = null)
    {
        End();
        var turns = planned is null || !fighter.Core.IsLesson ? ComingTurn.Of(fighter) : [];
        var blow = planned ?? turns.Find(static turn => turn is { IsAttack: true, IsDeadly: true }) ?? turns.Find(static turn => turn.IsAttack);
        _striker = blow?.Striker;
        if (isSilent) return;
        (_isPractice, Next) = (fighter.Core.IsLesson && planned is not null, blow);
        if (!fighter.Core.IsLesson)
        {
            if (planned is null) GreatHeal = ComingTurn.FindGreatHeal(fighter);
            ShowOrder(fighter, turns, blow);
        }
        ShowChanges(planned is null ? turns : [], blow);
        if (blow is not null) ShowBlow(blow);
        Place();
    }

    /// <summary>Shows in the turn order what comes before the player's next turn, and what could open the next round.</summary>
    /// <param name="seen">The blow that is shown over the heads.</param>
    void ShowOrder(Character fighter, List<ComingTurn> turns, ComingTurn? seen)
    {
        // A blow for which an enemy has taken aim comes in any case.
        var shown = turns.Find(turn => turn == seen) ?? turns.Find(turn => turn.Striker == seen?.Striker);
        if (shown is null && seen is not null) turns.Add(shown = seen);
        var opening = ComingTurn.FindOpening(fighter);
        IsDeadly = turns.Concat(opening).Any(static turn => turn.IsDeadly);
        tags.Show(turns, opening, shown);
        foreach (var (place, turn) in turns.Index()) Tell(turn, place == 0 ? "Next" : "Then");
        foreach (var (place, turn) in opening.Index()) Tell(turn, place == 0 ? "Next round" : "Then");

        if (GreatHeal is { } heal && !_plans.ContainsKey(heal.Striker)) Tell(heal, "Soon");

        void Tell(ComingTurn turn, string when) =>
            _plans[turn.Striker] = $"{(_plans.TryGetValue(turn.Striker, out var before) ? before + "\n" : "")}<color=bad>{when}:</color> {_words.Say(turn)}";
    }

    /// <summary>Shows a heal above its patients. Above the enemy itself stands what else it changes, or why it can't strike.</summary>
    void ShowChanges(List<ComingTurn> turns, ComingTurn? blow)
    {
        var heal = GreatHeal ?? turns.Find(static turn => turn.Patients.Count > 0);
        // What changes for a single fighter is said over its own head.
        if ((heal is { HasChange: true } ? heal : turns.Find(static turn => turn.HasChange)) is { } cast && (cast != blow || cast.Targets.Count > 1))
            Note(cast.Striker, cast.TellChange(world.NameOf).ToUpperInvariant(), Palette.Red, LongNoteSize);
        if (turns is [{ IsAttack: false, Patients.Count: 0, HasChange: false, Striker: var idle }, ..])
            Note(idle, idle.IsHasBuff(Buff.BuffType.Stunned) ? "STUNNED" : idle.IsHasBuff(Buff.BuffType.Disarm) ? "DISARMED" : "", Palette.Green);
        if (heal is null) return;
        if (blow is null) (_striker, Next) = (heal.Striker, heal);
        foreach (var patient in heal.Patients)
            if ((patient != heal.Striker || !heal.HasChange) && world.Find(patient) is { } body)
                _signs.Add((heal.Striker, body, HealSign(heal.Striker, heal.Skill!.skillProcess.GetHeal(heal.Striker, patient)), default));
    }

    void ShowBlow(ComingTurn blow)
    {
        var (striker, skill, _) = blow;
        foreach (var (target, harm) in blow.Losses)
        {
            if (world.Find(target) is not { } body || blow is { HasChange: true, Targets.Count: > 1 } || !skill!.DealsDamage && Advice.IsInVain(skill, target)) continue;
            var loss = blow.Chance < 1 ? default : harm;
            // A guard makes it uncertain.
            _signs.Add((striker, body, Sign(blow.For([target]), blow.Shielded.Contains(target) ? loss : default), blow.Guarded > 0 ? (0, loss.High) : loss));
        }
        if (blow.Chance < 100) Note(striker, blow.Chance < 1 ? "MISSES" : $"{100 - blow.Chance}% MISS", Palette.Green);
        var plan = _plans.GetValueOrDefault(striker) ?? $"<color=bad>Next:</color> {_words.Say(blow, hasDamage: !_isPractice)}";
        _plans[striker] = blow.Chance < 1 ? plan : $"{plan}\n<color=gold>{_words.SayWhatHelps(blow)}</color>";
    }

    /// <summary>Shows the coming blow as it would be after a change of places that the player considers. In the lesson it keeps its victim.</summary>
    /// <param name="partner">The team-mate who would change places with the fighter. Null shows the blow as it is now.</param>
    public void Suppose(Character fighter, Character? partner)
    {
        if (partner == _partner || fighter.Core.IsLesson) return;
        var saved = Saved;
        var seen = partner is null ? Look() : PlayCore.ForeseeSwapped(fighter, partner, Look);
        (_partner, Saved) = (seen, saved);

        Character? Look()
        {
            Show(fighter, isSilent: false, ComingTurn.ForeseeAimed(fighter));
            return partner;
        }
    }

    /// <summary>The enemy whose sign is at a place of the canvas: above its own head, or above those of its targets.</summary>
    public Character? StrikerAt(Point place)
    {
        foreach (var (enemy, note) in _notes)
            if (IsAt(note)) return enemy.Fighter;
        foreach (var (striker, _, sign, _) in _signs)
            if (IsAt(sign)) return striker;
        return null;

        bool IsAt(Panel sign) => sign.Visible && sign.Place().Contains(place);
    }

    /// <summary>What an enemy is about to do to which targets, what it takes, and what stops it. Empty for all others.</summary>
    public string Explain(Character enemy) => _plans.GetValueOrDefault(enemy, "");

    /// <summary>A sign with the face of the striker and what its blow takes.</summary>
    /// <param name="turn">With this target only.</param>
    /// <param name="shielded">What it takes through a shield.</param>
    Panel Sign(ComingTurn turn, (int Low, int High) shielded)
    {
        var change = turn.Chance > 0 ? turn.TellChange(world.NameOf).ToUpperInvariant() : "";
        var words = change.Length > 0 ? change
            : _isPractice && turn.Chance > 0 && !turn.IsDeadly ? shielded.High > 0 ? $"<color=good>{SkillWords.ShieldSign} SAFER" : "NEXT HIT"
            : shielded.High > 0 ? SkillWords.TellShielded(shielded) : TurnTags.SayOutcome(turn);
        var outcome = game.Ui.Text(words, TurnTags.Outcome with { Size = change.Length > 0 ? LongNoteSize : turn.IsDeadly ? DeadlySize : OutcomeSize, Glyphs = game.Ui.IconGlyphs });
        var tone = Tone(isHarmless: turn.Chance < 1);
        return AddSign(OutcomeLeft + new TextLayout(outcome.Text, outcome.Style).Size.X + 22, Height, turn.IsDeadly ? game.Ui.Frames.Button(tone).Normal : game.Ui.Frames.Bubble(tone), tone,
            new FaceView(game, world.Cast.Of(turn.Striker), FaceSize, mirrored: true).At(12, 9), outcome.At(OutcomeLeft, turn.IsDeadly ? 12 : 22));
    }

    static Color Tone(bool isHarmless) => isHarmless ? Palette.Green : Palette.Red;

    /// <summary>A sign with the face of the healer and the HP that an enemy gets back.</summary>
    Panel HealSign(Character healer, int points) => AddSign(Width, Height, game.Ui.Frames.Bubble(Palette.Red), Palette.Red,
        new FaceView(game, world.Cast.Of(healer), FaceSize, mirrored: true).At(12, 9),
        game.Ui.Text(points > 0 ? $"+{points}" : "+HP", BattleText.ComingHeal).At(FaceSize + 16, 14));

    /// <summary>Says something above an enemy: in green what a stun, a lost weapon or blindness was good for, in red what is coming.</summary>
    void Note(Character enemy, string words, Color tone, int size = NoteSize)
    {
        if (words.Length == 0 || world.Find(enemy) is not { } body) return;
        var text = game.Ui.Text(words, TextStyles.Button with { Size = size }).At(NotePadding, 8 + (NoteSize - size) / 2);
        _notes.Add((body, AddSign(new TextLayout(words, text.Style).Size.X + 2 * NotePadding, NoteHeight, game.Ui.Frames.Button(tone).Normal, tone, text)));
    }

    /// <summary>Adds a sign with a tail that points down at a fighter.</summary>
    Panel AddSign(int width, int height, IBrush background, Color edge, params Widget[] content)
    {
        var foot = new PictureView(_ => game.Ui.Frames.BubbleFoot(edge).Texture).Sized(BlowSigns.TailWide, BlowSigns.TailHigh).At(width / 2 - BlowSigns.TailWide / 2, height - 8);
        var sign = new Panel { TransformOrigin = new(.5f, 1) }.Sized(width, height + BlowSigns.TailHigh)
            .With([new Panel { Background = background }.Sized(width, height), foot, .. content]);
        Root.Widgets.Add(sign);
        return sign;
    }

    /// <summary>Removes the signs when the choice is over.</summary>
    public void End()
    {
        (Next, GreatHeal, Saved, IsDeadly, _partner) = (null, null, null, false, null);
        _notes.Clear();
        _signs.Clear();
        _places.Clear();
        _plans.Clear();
        tags.Clear();
        // Clearing even an empty layer causes a new layout of the whole screen.
        if (Root.Widgets.Count > 0) Root.Widgets.Clear();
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
        foreach (var (_, body, _, loss) in _signs) body.Bars.Foreseen = body.Fighter == Saved ? default : loss;
        _places.DrawSparks(sprites, _signs, Tone(Next is { IsAttack: true, Chance: < 1 }));
    }

    /// <summary>Keeps the signs above the heads while the camera moves, and off what shows the player's own choice there.</summary>
    public void Place(Targeting? targets = null)
    {
        tags.Update(Unreadable);
        if (_notes.Count == 0 && _signs.Count == 0) return;
        _places.Begin(tags.Place, targets);
        foreach (var (enemy, note) in _notes) _places.Put(note, enemy);
        foreach (var (_, body, sign, loss) in _signs)
        {
            var isDeadly = loss.High > 0 && loss.High >= body.Fighter.HP;
            _places.Put(sign, body, isDeadly);
            if (isDeadly) sign.Scale = new(1 + Pulse + Pulse * MathF.Sin((float)game.Clock.Now * PulseSpeed));
        }
    }

    // Made once, because it is needed in each frame.
    Predicate<Rectangle> Unreadable => field ??= _places.IsUnreadable;
}
