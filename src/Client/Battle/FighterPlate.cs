/*
 * Shows name, portrait, level, HP and spirit of one fighter at fixed places in a panel. Show
 * switches to a fighter and ends by calling ShowNumbers, which can also be called alone while the
 * same fighter stays. The pair of HP and SP last written is kept, so that repeated calls cost
 * little.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The left part of the panel: the fighter whose turn it is, with HP and spirit.</summary>
sealed class FighterPlate : Panel
{
    readonly GameHost _game;
    readonly TextView _name, _numbers;
    readonly Panel _portrait;
    readonly Meter _health, _spirit;
    (int HP, int SP) _shown;

    public FighterPlate(GameHost game)
    {
        var ui = game.Ui;
        _game = game;
        _portrait = new Panel { Background = ui.Frames.Card }.Sized(150, 150);
        _name = ui.Text("", TextStyles.Subtitle);
        (_health, _spirit) = (ui.Meter(Palette.Green, 184, 28), ui.Meter(Palette.Cyan, 184, 22));
        _numbers = ui.Text("", TextStyles.Small);
        this.With(_portrait.At(22, 22), _name.At(184, 20), _health.At(184, 66), _spirit.At(184, 100), _numbers.At(184, 126));
    }

    public void Show(Character fighter, string name)
    {
        (_name.Text, _shown) = (name, default);
        // The old face and level tag must go first, or they would pile up under the new ones.
        _portrait.Widgets.Clear();
        _portrait.With(new FaceView(_game, FighterLooks.Of(fighter), 130).Centered().Middle(), new LevelTag(_game.Ui) { Level = fighter.level }.At(10, 0).FromBottom(10));
        ShowNumbers(fighter);
    }

    public void ShowNumbers(Character fighter)
    {
        // Meters and text are rebuilt only when HP or SP differs from the pair last written.
        if (_shown == (fighter.HP, fighter.SP)) return;
        _shown = (fighter.HP, fighter.SP);
        (_health.Value, _spirit.Value) = (fighter.HP / (float)Math.Max(1, fighter.maxHP), fighter.SP / (float)Math.Max(1, fighter.maxSP));
        _numbers.Text = $"{FighterBody.HealthOf(fighter)}   Spirit {FighterWords.Spirit(fighter)}";
    }
}
