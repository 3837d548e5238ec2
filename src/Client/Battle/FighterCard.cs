using System.Text;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>Who the fighter under the mouse is and how it fares at this moment, in a card over its head.</summary>
public sealed class FighterCard : Panel
{
    /// <summary>The arrow of a target has its place between the card and the head.</summary>
    const int Wide = 330, Rise = 106, MostBuffs = 6, Edge = 10;

    readonly TextView _text;
    (FighterBody Body, int Changes) _written;

    public FighterCard(Ui ui)
    {
        (Width, Background, Padding, Visible) = (Wide, ui.Frames.Card, new Thickness(18, 12, 18, 12), false);
        this.At(0, 0).FromBottom().With(_text = ui.Text("", TextStyles.Small with { Glyphs = ui.BuffGlyphs }));
    }

    /// <summary>Shows a fighter, or nobody.</summary>
    public void Show(FighterBody? body)
    {
        Visible = body is not null;
        if (body is null)
        {
            _written = default;
            return;
        }
        if (_written != (body, body.Changes)) Write(body);
        Left = Math.Clamp(body.Place.Center.X - Wide / 2, Edge, Canvas.Width - Wide - Edge);
        Top = Math.Max(body.Place.Top - Rise, Bounds.Height + Edge) - Canvas.Height;
    }

    void Write(FighterBody body)
    {
        _written = (body, body.Changes);
        var fighter = body.Fighter;
        var text = new StringBuilder($"<size=27><color=white><b>{body.Name}</b></color></size>\nHP {fighter.HP}/{fighter.maxHP}    FS {Spirit(fighter)}");
        foreach (var buff in fighter.buffList.Take(MostBuffs))
            if (BuffKind.Of(buff.buffType) is { ShortText.Length: > 0 } kind)
                text.Append($"\n<color={(kind.IsDebuff ? "#FF96AA" : "#A0E2FF")}><sprite={kind.Glyph ?? 0}> {kind.ShortText.Replace("{n}", buff.number.ToString())}</color>");
        foreach (var passive in fighter.passiveBuffList)
            foreach (var (name, share) in passive.GetPassiveBuffStat())
                text.Append($"\n<color=#A0E2FF>+{share}% {FighterBody.Words(name)} ({passive.number} turns)</color>");
        _text.Text = text.ToString();
    }

    /// <summary>Counted as skills count it: in parts of the bar.</summary>
    public static string Spirit(Character fighter) => $"{fighter.SP / SkillButton.SpiritStep}/{fighter.maxSP / SkillButton.SpiritStep}";
}
