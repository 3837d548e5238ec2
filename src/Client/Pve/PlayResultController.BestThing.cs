using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

// On the first evening, the best thing of a victory has the moment for itself.
public sealed partial class PlayResultController
{
    /// <summary>How much higher everybody stands, so that there is room for the question below them.</summary>
    const int BestRise = 120, ToldWide = 760;

    /// <summary>In the question who gets the best thing.</summary>
    const int AskedSize = 210, AskedTop = 50;

    /// <summary>How large the owner of the best thing is beside all others.</summary>
    const float HolderScale = 1.08f, OtherScale = .86f;

    /// <summary>Shows the best thing large. If several could use it, the player says who. Then everybody looks at its owner, and all the rest has been put on meanwhile.</summary>
    /// <param name="isBoxed">It was in a box.</param>
    void ShowBest(TeamDressing dressing, Task putOn, List<Item> kept, bool isBoxed)
    {
        var (holder, best) = dressing.Best;
        var isAsked = best.Item == dressing.Wanted;
        var gain = isAsked
            ? ItemWindow.TellEffect(Game, best.Item).TrimEnd('.')
            : $"<color=gold>{TextMarkup.Plain(holder.name)}</color> {TellTaking(best)}: {best.Gain.TrimEnd('.')}";
        var money = kept.FindAll(Balance.Holds);
        var others = money.Count > 0 ? $"{dressing.WhyNoChoice}   {TellOthers(money)}".TrimStart() : dressing.WhyNoChoice;
        var moment = new GreatMoment(Game, Clock, best.Item, gain, isBoxed ? "chest/closed" : "", others, () => Collect(money), End);
        Root.Widgets.Add(moment);
        Game.Screen.NextStep = moment;

        void End() => Game.Popups.Ask(() => putOn, isAsked ? () => AskWhoGets(dressing, Show) : Show, EndFailed);

        void Show()
        {
            foreach (var view in _winners) Walk(view, view.Left, BestRise);
            ShowHolder(dressing, kept);
            EndHandout();
        }
    }

    /// <summary>"puts it on instead of the Bat": nobody has to wonder what becomes of what they wore.</summary>
    static string TellTaking(NewGear thing)
    {
        var takes = thing.Item.IsCombatItem ? "takes it into battle" : thing.Item.IsHeld ? "takes it" : "puts it on";
        return thing.Before is { } before ? $"{takes} instead of {FighterWords.The(before.item_name)}" : takes;
    }

    /// <summary>Asks who gets the best thing. Whoever gains most has it already, in case the player leaves without an answer, but nothing shows it.</summary>
    void AskWhoGets(TeamDressing dressing, Action then)
    {
        var (wanted, takers) = (dressing.Wanted!, dressing.Takers);
        // As they stand.
        List<int> order = [.. Enumerable.Range(0, takers.Count).OrderBy(taker => ViewOf(takers[taker].Fighter).Left)];
        var picture = Game.Ui.IconImage($"item/{wanted.item_id}", AskedSize).At(0, AskedTop);
        // If the server refuses, it stays where it is.
        var question = new OpenQuestion(Game, Clock, $"WHO GETS THE {wanted.item_name.ToUpperInvariant()}?", picture, order.ConvertAll(AnswerFor),
            answer => Give(order[answer]), () => Game.Popups.Ask(dressing.Keep, then, then), dressing.WhyMissing);
        Root.Widgets.Add(question);
        Game.Screen.NextStep = question.ByKey;

        OpenQuestion.Answer AnswerFor(int taker)
        {
            var fighter = takers[taker].Fighter;
            return new($"Give to {fighter.name}", new FighterView(Game, ViewOf(fighter).Look, OpenQuestion.PictureHigh), TextMarkup.Plain(fighter.name),
                $"{dressing.TellGain(taker)}\n\n<color=quiet>{FighterWords.StrengthOf(Game, fighter)}");
        }

        void Give(int taker) => Game.Popups.Ask(() => taker == dressing.Taker ? Task.CompletedTask : dressing.GiveTo(taker), () =>
        {
            var (fighter, slot, _, _) = takers[taker];
            Favourites.Add(Game, fighter.fighter_id);
            OwnChoice.Save(Game, fighter, slot, wanted);
            then();
        }, then);
    }

    /// <summary>Who has the best thing, and what everybody has put on besides.</summary>
    void ShowHolder(TeamDressing dressing, List<Item> kept)
    {
        _sign.Widgets.Clear();
        var (holder, best) = dressing.IsKept ? default : dressing.Best;
        var others = dressing.Shares.SelectMany(static share => share.Things.Select(thing => (share.Fighter, Thing: thing))).Where(one => one.Thing != best).ToList();
        List<Item> bagged = dressing.IsKept ? [dressing.Wanted!] : [];
        bagged.AddRange(kept.Where(static thing => !Balance.Holds(thing)));
        // Things that were won without a box are in the bag now, too.
        bagged.AddRange(Won.Where(thing => Outfit.HasFree(Game, thing) && (thing.IsArtifact || thing.IsStone)));
        if (others.Count + bagged.Count > 0)
        {
            _panelTitle.Text = "ALSO FOR YOUR TEAM";
            _rewards.ReplacePosters(new GearList(Game, others, [.. bagged.DistinctBy(static thing => thing.item_id)], Inside, _rewards.PostersHigh));
        }
        if (dressing.IsKept) return;
        _sign.Widgets.Add(Tell(holder, best).Centered().FromBottom());
        Honour(ViewOf(holder));
    }

    /// <summary>Who has it now.</summary>
    VerticalStackPanel Tell(Fighter holder, NewGear best) => new VerticalStackPanel().With(
        TitleOf(best.Item, best.Item.item_name.ToUpperInvariant()),
        Game.Ui.Panel(Game.Ui.Frames.Card, 12).Sized(ToldWide, TakerHigh).Centered().With(Words(holder, best.Gain, ToldWide).Centered()));

    /// <summary>Everybody looks at whoever has it now.</summary>
    void Honour(FighterView holder)
    {
        foreach (var view in _winners)
        {
            var (from, to) = (view.Scale.X, view == holder ? HolderScale : OtherScale);
            view.TransformOrigin = new(.5f, 1);
            Clock.Animate(view, ComeTime, t => view.Scale = new Vector2(MathHelper.Lerp(from, to, t)), Ease.Out);
        }
        holder.AnimateJoy();
        Game.Sound.PlaySFX("GAME_CHEER");
        _celebration.Throw("critical", new(holder.Left + FighterHeight / 2, Floor - FighterHeight / 2), 1.8f);
    }
}
