using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// After the lesson, the rest of the team joins, and the player opens the first box and trains somebody.
public sealed partial class PlayResultController
{
    /// <summary>The width and the height of the plate that says who somebody new is.</summary>
    const int IntroductionWide = 226, IntroductionHigh = 92;

    /// <summary>When the others join, in seconds: after the stars. And when all have been introduced.</summary>
    const float JoinTime = 1.4f, JoinedTime = JoinTime + Winners.WalkTime + 1.2f;

    /// <summary>The others come in from the left. Plates at their feet say who everybody is, and what they are good at.</summary>
    void LetJoin()
    {
        List<FighterView> comers = [.. _others.Select(_winners.Call)];
        _team.AddRange(_others);
        _winners.Views.AddRange(comers);
        var names = string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)));
        Clock.After(this, JoinTime, () =>
        {
            Announce($"<color=gold>{names}</color> join your team!", JoinTop);
            foreach (var (slot, view) in _winners.Views.Index()) _winners.Walk(view, Winners.LeftOf(slot, _team.Count), SignEnd - IntroductionHigh);
        });
        Clock.After(this, JoinTime + Winners.WalkTime, () =>
        {
            Game.Sound.PlaySFX("GAME_CHEER");
            foreach (var (slot, view) in _winners.Views.Index())
            {
                view.AnimateJoy();
                Introduce(_team[slot], view.Left + Winners.Size / 2);
            }
        });
    }

    void Introduce(Fighter fighter, int middle)
    {
        var words = Game.Ui.Text($"<color=gold><size=34>{TextMarkup.Plain(fighter.name)}</size></color>\n{FighterWords.StrengthOf(Game, fighter)}",
            TextStyles.Small with { Size = 24, Color = Palette.Paper }, TextAlign.Center, IntroductionWide - 10).Centered().Middle();
        var plate = new Panel { Background = Game.Ui.Frames.Card }.At(middle - IntroductionWide / 2, SignEnd - IntroductionHigh).Sized(IntroductionWide, IntroductionHigh).With(words);
        _sign.Widgets.Add(plate);
        Pop(plate);
    }

    /// <summary>To the gym, where the player can spend the GRIT that the battle has brought. Others may gain more damage, so it says why this one comes first.</summary>
    Way WayToTrain(Fighter fighter)
    {
        var why = $"{FighterWords.StrengthOf(Game, fighter).ToUpperInvariant()}: YOUR TEAM GAINS MOST";
        return new("TRAIN", why, $"TRAIN {TextMarkup.Plain(fighter.name).ToUpperInvariant()}", () => Leave(() =>
        {
            SelectedFighter.Save(Game, fighter);
            Game.SceneChanger.LoadSceneReplacement("Gym");
        }));
    }
}
