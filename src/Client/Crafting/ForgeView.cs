using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Crafting;

/// <summary>The crafting animation: materials whirl around the anvil until the item is done. It covers the screen, so that nothing can be clicked.</summary>
sealed class ForgeView : Panel
{
    const int Middle = 490, LightSize = 900, Around = 330, Piece = 110, Pieces = 6, Anvil = 340, Picture = 190;
    const float HeatTime = 2.5f, TurnsPerSecond = .55f, BlowTime = .45f;

    readonly GameHost _game;
    readonly int _x;
    readonly Widget _anvil, _light;
    readonly List<Widget> _pieces;
    float _heat;
    double _lastBlow = double.NegativeInfinity;

    /// <param name="x">The position of the anvil.</param>
    /// <param name="recipe">The icon of the crafted item.</param>
    /// <param name="materials">The icons of the materials.</param>
    public ForgeView(GameHost game, int x, string recipe, IEnumerable<string> materials)
    {
        var ui = game.Ui;
        (_game, _x, Background) = (game, x, new SolidBrush(Palette.Ink * .78f));
        var bench = Bench(game, x, recipe);
        (_light, _anvil) = (bench.Widgets[0], bench.Widgets[1]);
        var icons = materials.ToList();
        _pieces = [.. Enumerable.Range(0, icons.Count == 0 ? 0 : Pieces).Select(index => ui.IconImage(icons[index % icons.Count], Piece).At(0, 0))];
        this.Sized(Canvas.Width, Canvas.Height).With([bench, .. _pieces]);
        game.Clock.Animate(this, HeatTime, t => _heat = t, Ease.Linear);
    }

    /// <summary>The anvil with the item above it, as also shown before crafting.</summary>
    public static Panel Bench(GameHost game, int x, string recipe)
    {
        var light = new Rays(game, Palette.Orange) { Opacity = .45f }.Sized(LightSize, LightSize).At(x - LightSize / 2, Middle - LightSize / 2);
        var anvil = game.Ui.IconImage("ui/craft", Anvil).At(x - Anvil / 2, Middle - 10);
        anvil.TransformOrigin = new(.5f, 1);
        return new Panel().With(light, anvil, game.Ui.IconImage(recipe, Picture).At(x - Picture / 2, Middle - Picture + 20));
    }

    /// <summary>Ends the animation with a last heavy stroke of the hammer, while the light fades.</summary>
    public void Cool(float seconds)
    {
        foreach (var piece in _pieces) piece.Visible = false;
        _game.Sound.PlaySFX("GAME_HIT_METAL");
        _game.Sound.PlaySFX("GAME_HIT_HEAVY");
        _lastBlow = _game.Clock.Now;
        _game.Clock.Animate(this, seconds, t =>
        {
            _heat = 1 - t;
            _light.Scale = new Vector2(1.5f - .5f * t);
        });
    }

    public override void InternalRender(Myra.Graphics2D.RenderContext context)
    {
        var turn = (float)_game.Clock.Now * TurnsPerSecond * MathF.Tau;
        // The materials come closer and move faster as the heat rises.
        var away = Around * (1 - .65f * _heat);
        for (var index = 0; index < _pieces.Count; index++)
        {
            var piece = _pieces[index];
            var angle = turn * 2 + index * MathF.Tau / Pieces;
            (piece.Left, piece.Top) = (_x + (int)(MathF.Cos(angle) * away * 1.5f) - Piece / 2, Middle + (int)(MathF.Sin(angle) * away * .6f) - Piece / 2);
        }
        // The anvil jumps at each stroke of the hammer.
        var since = (float)(_game.Clock.Now - _lastBlow);
        _anvil.Scale = since < BlowTime ? new(1 + .16f * (1 - since / BlowTime), 1 - .34f * (1 - since / BlowTime)) : new(1, 1 - .07f * MathF.Pow(MathF.Abs(MathF.Sin(turn * 2)), 8));
        _light.Opacity = .45f + .55f * _heat;
        base.InternalRender(context);
    }
}
