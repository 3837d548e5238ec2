using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// After the lesson, the rest of the team joins, and the player opens the first box and trains somebody.
public sealed partial class PlayResultController
{
    /// <summary>The width and the height of the plate that says who somebody new is.</summary>
    const int IntroductionWide = 226, IntroductionHigh = 92;

    /// <summary>How long it takes to come forward, in seconds, and how much larger somebody is there.</summary>
    const float ComeTime = .2f, Nearer = .24f;

    /// <summary>When the others join, in seconds: after the stars.</summary>
    float JoinTime => IsLessonSkipped ? .5f : 1.4f;

    /// <summary>How long each of them has the player's attention, in seconds.</summary>
    float IntroductionTime => IsLessonSkipped ? .8f : 1.1f;

    /// <summary>Whoever has skipped the lesson doesn't know the first two fighters either.</summary>
    int Unknown => IsLessonSkipped ? _team.Count : 0;

    /// <summary>When all have been introduced, in seconds.</summary>
    float JoinedTime => JoinTime + Winners.WalkTime + (_others.Count + Unknown) * IntroductionTime - .5f;

    /// <summary>The others come in from the left. Then one after the other is introduced.</summary>
    void LetJoin()
    {
        List<Fighter> team = [.. _team, .. _others];
        List<FighterView> views = [.. _winners.Views, .. _others.Select(_winners.Call)];
        var names = string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)));
        Clock.After(this, JoinTime, () =>
        {
            Announce($"<color=gold>{names}</color> join your team!", JoinTop);
            foreach (var (slot, view) in views.Index()) _winners.Walk(view, Winners.LeftOf(slot, team.Count), SignEnd - IntroductionHigh);
            var time = Winners.WalkTime;
            for (var slot = _team.Count - Unknown; slot < team.Count; slot++, time += IntroductionTime)
            {
                var (fighter, view) = (team[slot], views[slot]);
                Clock.After(view, time, () => Introduce(fighter, view));
            }
        });
    }

    /// <summary>A new fighter comes forward for a moment. A plate at its feet says who it is, and what it is good at.</summary>
    void Introduce(Fighter fighter, FighterView view)
    {
        var (scale, middle) = (view.Scale, view.Left + Winners.Size / 2);
        view.AnimateJoy();
        Clock.Animate(view, ComeTime, t => view.Scale = scale * (1 + Nearer * t), Ease.Out);
        Clock.After(view, IntroductionTime, () => Clock.Animate(view, ComeTime, t => view.Scale = scale * (1 + Nearer * (1 - t)), Ease.Out));
        _celebration.Throw("critical", new(middle, Winners.Floor - Winners.Size / 2), 1.8f);
        Game.Sound.PlaySFX("GAME_CHEER");
        var words = Game.Ui.Text($"<color=gold><size=34>{TextMarkup.Plain(fighter.name)}</size></color>\n{FighterWords.StrengthOf(Game, fighter)}",
            TextStyles.Small with { Size = 24, Color = Palette.Paper }, TextAlign.Center, IntroductionWide - 10).Centered().Middle();
        var plate = new Panel { Background = Game.Ui.Frames.Card }.At(middle - IntroductionWide / 2, SignEnd - IntroductionHigh).Sized(IntroductionWide, IntroductionHigh).With(words);
        Root.Widgets.Add(plate);
        Pop(plate);
    }

    /// <summary>First to what the fighters can wear in the next battle.</summary>
    Way WayInto(Item box) => new("OPEN THE BOX", "", "OPEN THE BOX", () =>
    {
        ShowRewards();
        BoxOpening.Open(Game, box, GoOn, OfferToWear);
    });

    /// <summary>Then to the gym, where the player can spend the GRIT that the battle has brought. Others may gain more damage, so it says why this one comes first.</summary>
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
