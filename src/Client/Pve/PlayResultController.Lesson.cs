using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// After the lesson, the rest of the team joins, and the player trains the first fighter.
public sealed partial class PlayResultController
{
    /// <summary>The size of the plate that introduces a fighter.</summary>
    const int IntroductionWide = 226, IntroductionHigh = 92;

    /// <summary>The seconds until the others join, after the stars, and until all have been introduced.</summary>
    const float JoinTime = 1.4f, JoinedTime = JoinTime + FighterView.WalkTime + 1.2f;

    /// <summary>Lets the others come in from the left. Then plates introduce all fighters.</summary>
    void ShowNewMembers()
    {
        List<FighterView> newcomers = [.. _others.Select(_winners.Call)];
        _team.AddRange(_others);
        _winners.Views.AddRange(newcomers);
        var names = string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)));
        Clock.After(this, JoinTime, () =>
        {
            Announce($"<color=gold>{names}</color> join your team!", JoinTop);
            foreach (var (slot, view) in _winners.Views.Index()) _winners.Walk(view, Winners.LeftOf(slot, _team.Count), SignEnd - IntroductionHigh);
        });
        Clock.After(this, JoinTime + FighterView.WalkTime, () =>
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
        NewsSign.Pop(Clock, plate);
    }

    /// <summary>Leads to the gym, where the player can spend the GRIT of this battle. The button says why this fighter comes first.</summary>
    Way WayToTrain(Fighter fighter)
    {
        var why = $"{FighterWords.StrengthOf(Game, fighter).ToUpperInvariant()}: YOUR TEAM GAINS MOST";
        return new("TRAIN", why, $"TRAIN {FighterWords.InCapitals(fighter)}", () => Leave(() =>
        {
            SelectedFighter.Save(Game, fighter);
            Game.SceneChanger.LoadSceneReplacement("Gym");
        }));
    }
}
