using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>A card with the state of the fighter under the mouse, or with the meaning of one of its buffs or of a word in a text.</summary>
public sealed class FighterCard : ShowLayer
{
    /// <summary>The distance from the head leaves room for the arrow of a target. Long lines make the card wide rather than high, so that it covers no fighter.</summary>
    const int Widest = 620, Sides = 18, Rise = 106, MostLines = 8, Edge = 10;

    /// <summary>Where the top row of the screen ends.</summary>
    const int Ceiling = 102;

    /// <summary>What the golden spirit bar is good for.</summary>
    const string Rages = "<color=yellow>Full spirit</color> makes a fighter stronger and tougher, and no blow misses.";

    readonly TextView _text;
    (object? About, int Changes, string Threat) _written;

    public FighterCard(Ui ui)
    {
        (Width, Background, Padding, Visible) = (Widest, ui.Frames.Card, new Thickness(Sides, 12, Sides, 12), false);
        this.At(0, 0).FromBottom().With(_text = ui.Text("", TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Widest - 2 * Sides));
    }

    /// <summary>Shows a fighter or one of its buffs. Null hides the card.</summary>
    /// <param name="ceiling">Where the words of the tutorial end, which stay readable.</param>
    /// <param name="threat">What the fighter is about to do.</param>
    /// <param name="below">A place in the turn order, under which the card opens.</param>
    public void Show(FighterBody? body, Buff? sign = null, int ceiling = 0, string threat = "", int? below = null)
    {
        Visible = body is not null;
        if (body is null) return;
        if (sign is null) Write(body, body.Changes, threat);
        else if (sign.buffType == Buff.BuffType.PassiveBuff) Write(body.Fighter.passiveBuffList, body.Changes);
        else Write(SkillWords.ExplainHeld(BuffKind.Of(sign.buffType), body.Fighter) + (Combination.IsMark(body.Fighter, sign.buffType) ? ", and is marked" : "")
            + (body.Fighter.GetLoss(sign) is > 0 and var loss ? $"\n<color=white>Next round: -{loss} HP</color>" : ""));
        if (below is { } at)
        {
            Stand(at, TurnTags.Bottom + Edge + Bounds.Height);
            return;
        }
        var place = body.Place;
        ceiling = Math.Max(Ceiling, ceiling + Edge);
        var isHigh = place.Top - Rise - High < ceiling;
        // Without room above the head, the card is beside the fighter, toward the middle of the screen.
        if (!isHigh) Stand(place.Center.X, place.Top - Rise);
        else Stand(place.Center.X < Canvas.Width / 2 ? place.Right + Wide / 2 : place.Left - Wide / 2, ceiling + High);
    }

    /// <summary>Explains a buff that the fighter's skill names, above a place of the canvas.</summary>
    public void Explain(BuffKind kind, Character fighter, Point place) => Explain(SkillWords.ExplainSign(kind, fighter), place);

    /// <summary>Explains something above its place on the canvas.</summary>
    public void Explain(string words, Point place)
    {
        Visible = true;
        Write(words);
        Stand(place.X, place.Y - Edge);
    }

    int Wide => Width!.Value;

    /// <summary>The height with its present text, also before it has been drawn.</summary>
    int High => Measure(new(Canvas.Width, Canvas.Height)).Y;

    void Write(object about, int changes = 0, string threat = "")
    {
        if (_written == (about, changes, threat)) return;
        _written = (about, changes, threat);
        _text.Text = about switch
        {
            string words => words,
            List<PassiveBuff> passives => string.Join('\n', [.. passives.Exists(static one => one.buffType == PassiveBuff.PassiveBuffType.Rage) ? [Rages] : (string[])[], .. Conditions.Of(passives)]),
            _ => Describe((FighterBody)about, threat),
        };
        _text.Width = Math.Min(new TextLayout(_text.Text, _text.Style).Size.X + 1, Widest - 2 * Sides);
        Width = _text.Width + 2 * Sides;
    }

    void Stand(int middle, int bottom)
    {
        Left = Math.Clamp(middle - Wide / 2, Edge, Canvas.Width - Wide - Edge);
        Top = Math.Max(bottom, High + Edge) - Canvas.Height;
    }

    static string Describe(FighterBody body, string threat)
    {
        var fighter = body.Fighter;
        List<string> lines = [$"<size=27><color=white><b>{body.FullName}</b></color></size>", $"{FighterBody.HealthOf(fighter)}    Spirit {FighterWords.Spirit(fighter)}"];
        if (threat.Length > 0) lines.Add(threat);
        if (fighter.Core.TurnsUntilBurnOut(fighter) is > 0 and var turns) lines.Add($"<color=yellow>Full spirit lasts {Phrases.Count(turns, "more turn")}</color>");
        if (!body.LooksRight) lines.AddRange(Defences(fighter));
        lines.AddRange(Conditions.Of(fighter).Take(MostLines));
        return string.Join('\n', lines);
    }

    /// <summary>What makes an enemy hard to hurt, in one line if there is anything.</summary>
    static string[] Defences(Character enemy)
    {
        (string Name, float Value)[] all = [("DEF", enemy.protection), ("RES Debuff", enemy.resDebuf), ("RES Stun", enemy.resStun), ("RES Move", enemy.resMove)];
        var some = all.Where(static one => one.Value >= 1).Select(static one => $"{one.Name} {one.Value:0}").ToList();
        return some.Count == 0 ? [] : [string.Join("   ", some)];
    }
}
