using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>Who the fighter under the mouse is and how it fares at this moment, or what a sign means that it carries or a text names.</summary>
public sealed class FighterCard : Panel
{
    /// <summary>The arrow of a target has its place between the card and the head.</summary>
    const int Wide = 330, Rise = 106, MostLines = 8, Edge = 10;

    readonly TextView _text;
    (object? About, int Changes) _written;

    public FighterCard(Ui ui)
    {
        (Width, Background, Padding, Visible) = (Wide, ui.Frames.Card, new Thickness(18, 12, 18, 12), false);
        this.At(0, 0).FromBottom().With(_text = ui.Text("", TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Wide - 36));
    }

    /// <summary>Shows a fighter, one sign that it carries, or nobody.</summary>
    public void Show(FighterBody? body, Buff? sign = null)
    {
        Visible = body is not null;
        if (body is null) return;
        if (sign is not null) Write(BuffKind.Of(sign.buffType));
        else Write(body, body.Changes);
        Stand(body.Place.Center.X, body.Place.Top - Rise);
    }

    /// <summary>Shows what a word means, above a place of the canvas.</summary>
    public void Explain(BuffKind kind, Point place)
    {
        Visible = true;
        Write(kind);
        Stand(place.X, place.Y - Edge);
    }

    void Write(object about, int changes = 0)
    {
        if (_written == (about, changes)) return;
        _written = (about, changes);
        _text.Text = about is BuffKind kind ? Describe(kind) : Describe((FighterBody)about);
    }

    void Stand(int middle, int bottom)
    {
        Left = Math.Clamp(middle - Wide / 2, Edge, Canvas.Width - Wide - Edge);
        Top = Math.Max(bottom, Bounds.Height + Edge) - Canvas.Height;
    }

    static string Describe(BuffKind kind) => $"<sprite={kind.Glyph ?? 0}> {(kind.FullText.Length > 0 ? kind.FullText.Trim() : FighterWords.Spoken(kind.Type.ToString()))}";

    static string Describe(FighterBody body)
    {
        var fighter = body.Fighter;
        var buffs = fighter.buffList.Select(static buff => (Kind: BuffKind.Of(buff.buffType), buff.number)).Where(static buff => buff.Kind.ShortText.Length > 0).Select(static buff =>
            $"<color={(buff.Kind.IsDebuff ? "#FF96AA" : "#A0E2FF")}><sprite={buff.Kind.Glyph ?? 0}> {buff.Kind.ShortText.Replace("{n}", buff.number.ToString())}</color>");
        var passives = fighter.passiveBuffList.SelectMany(static passive => passive.GetPassiveBuffStat().Select(stat =>
            $"<color=#A0E2FF>{(passive.applyBuff == Buff.BuffType.None ? $"+{stat.statMagnitued}% {FighterWords.Spoken(stat.statName)}" : stat.statName)} ({(passive.number == 1 ? "1 turn" : passive.number + " turns")})</color>"));
        return string.Join('\n', [$"<size=27><color=white><b>{body.Name}</b></color></size>", $"HP {fighter.HP}/{fighter.maxHP}    FS {FighterWords.Spirit(fighter)}", .. buffs.Concat(passives).Take(MostLines)]);
    }
}
