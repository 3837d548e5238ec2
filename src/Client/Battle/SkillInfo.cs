using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>The right part of the panel: what a skill does, from where to where it reaches, and how likely it hits.</summary>
sealed class SkillInfo : Panel
{
    const int Edge = 8, RightEdge = 18, Sides = 30, Gap = 10;

    /// <summary>Where the places of a skill are below its name, and its text below them.</summary>
    const int PlacesTop = 32, TextTop = 90, PlaceWidth = 42, PlaceHeight = 50, ChancesWidth = 96;

    /// <summary>The room for what a skill does.</summary>
    public const int TextHeight = SkillPanel.PanelHeight - 2 * Edge - 12 - TextTop;

    readonly TextView _name, _outcome, _accuracy, _critical;
    readonly PlaceStrip _places;

    public SkillInfo(GameHost game, BattleWorld world)
    {
        var ui = game.Ui;
        (Height, Background, Padding) = (SkillPanel.PanelHeight - 2 * Edge, ui.Frames.Inset, new Thickness(18, 8, 12, 4));
        _name = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 28 });
        _outcome = ui.Text("", TextStyles.Small with { Glyphs = ui.IconGlyphs });
        _places = new(ui, PlaceWidth, PlaceHeight)
        {
            FindFace = one => world.Find(one) is { Elsewhere: not null } ? null : game.Films.Face(world.Cast.Of(one), PlaceWidth),
            Tooltip = PlaceStrip.Legend,
            TransformOrigin = new(0, 0),
        };
        (_accuracy, _critical) = (ui.Text("", TextStyles.Small), ui.Text("", TextStyles.Small));
        _outcome.Tooltip = _critical.Tooltip = SkillWords.Legend;
        Text = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: 100);
        // The battle explains words above the panel.
        Text.ExplainLink = null;
        this.With(_name, _outcome.At(0, -4).FromRight(), _places.At(0, PlacesTop), _accuracy.At(0, PlacesTop - 1), _critical.At(0, PlacesTop + 25), Text);
    }

    public TextView Text { get; }

    /// <summary>Takes the room from here to the edge of the screen.</summary>
    public void Fill(int left)
    {
        this.At(left, Edge);
        Width = Canvas.Width - left - RightEdge;
        Text.Width = Width - Sides;
        // A fourth skill leaves less room.
        var share = Math.Min(1, (Text.Width.Value - Gap - ChancesWidth) / (float)_places.Width!.Value);
        _places.Scale = new(share);
        _accuracy.Left = _critical.Left = (int)(_places.Width.Value * share) + Gap;
    }

    /// <param name="drawn">The skill whose places are shown. Without one, the text has their room.</param>
    public void Show(string name, string text, SkillCore.Skill? drawn, Character fighter)
    {
        (_name.Text, Text.Text, Text.Top) = (name, text, drawn is null ? PlacesTop : TextTop);
        _places.Show(drawn, fighter);
        _outcome.Text = _accuracy.Text = _critical.Text = "";
    }

    /// <summary>Shows how likely a skill hits its target, and what it does beyond its text.</summary>
    public void ShowNumbers(SkillCore.Skill skill, Character fighter, Character? target, string outcome, Func<Character, string> nameOf)
    {
        var width = Text.Width!.Value;
        _outcome.Fit(outcome, width - 2 * Gap - new TextLayout(_name.Text, _name.Style).Size.X);
        // The lesson gives free hits, and doesn't speak of luck yet.
        List<string> chances = fighter.Core.IsLesson ? [] : [.. SkillWords.Chances(skill, fighter, target)];
        _accuracy.Fit(chances.ElementAtOrDefault(0) ?? "", width - _accuracy.Left);
        _critical.Fit(chances.ElementAtOrDefault(1) ?? "", width - _critical.Left);
        _accuracy.Tooltip = SkillWords.SayWhyItMisses(skill, fighter, target, nameOf) is { Length: > 0 } reason ? $"ACC: chance to hit. {reason}" : SkillWords.Legend;
    }
}
