using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Guidance;

/// <summary>Shows a skill that was trained outside the gym, over the whole screen: the blow before and after, and the gain in words.</summary>
static class TrainingShow
{
    const int High = 620, Floor = 800, SignWide = 1000, SignBottom = 40, LightSize = 1100;

    /// <param name="fighter">The fighter after the training.</param>
    /// <param name="trained">The trained skills, the best first.</param>
    /// <param name="then">Called when the player has seen it.</param>
    public static void Open(GameHost game, Fighter fighter, IReadOnlyList<SkillTraining> trained, Action then)
    {
        var (skill, harder) = (trained[0].Skill, trained[0].Harder);
        var hero = new FighterView(game, FighterLooks.Of(fighter), High).At((Canvas.Width - High) / 2, Floor - High);
        var stage = new Panel { Background = new SolidBrush(Palette.Ink) }.Sized(Canvas.Width, Canvas.Height);
        // Without a light, dark things in the fighter's hands couldn't be seen.
        var light = new Rays(game, Palette.Violet) { Opacity = .6f }.Sized(LightSize, LightSize).At((Canvas.Width - LightSize) / 2, Floor - High / 2 - LightSize / 2);
        stage.With(light, hero, game.Ui.Button("GO ON", () => game.Screen.Close(stage), ButtonRole.Primary, 240, 84).FromRight(36).FromBottom(34));
        game.Screen.Open(stage, closesOutside: false, onClosed: () =>
        {
            game.Clock.Stop(stage);
            then();
        });
        var blow = new TrainingBlow(game, game.Clock, hero, skill, (harder.Total - harder.Added) / 2, harder.Added > 0 ? harder.Total / 2 : 0);
        blow.Show(TrainingBlow.Prepare(game, fighter, [skill]), () =>
        {
            if (stage.Parent is null) return;
            hero.AnimateTraining();
            var fewer = FewerBlows.Tell(game, trained[0].Least.Before, trained[0].Least.Now);
            var lines = trained.Select(one => one == trained[0] ? one.Gain : $"<color=gold>{one.Skill.name}</color>  {one.Gain}");
            var sign = new GainSign(game, game.Clock, SignWide, $"{skill.name.ToUpperInvariant()}  LV. {skill.level + 1}", lines.Prepend(fewer)) { Stays = true };
            stage.Widgets.Add(new Panel { Width = SignWide }.Centered().FromBottom(SignBottom).With(sign));
        });
    }
}
