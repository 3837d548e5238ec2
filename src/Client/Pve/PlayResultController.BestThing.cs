using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

// On the first evening, the best thing of a victory has the moment for itself.
public sealed partial class PlayResultController
{
    const int ToldWide = 760;

    /// <summary>In the question who gets the best thing.</summary>
    const int AskedSize = 210, AskedTop = 50;

    /// <summary>How large all others are beside the owner of the best thing.</summary>
    const float OtherShare = .8f;

    /// <summary>Shows the best thing large. If several could use it, the player says who. Then everybody looks at its owner, and all the rest has been put on meanwhile.</summary>
    /// <param name="isBoxed">It was in a box.</param>
    void ShowBest(TeamDressing dressing, Task putOn, List<Item> kept, bool isBoxed)
    {
        var ((holder, best), money) = (dressing.Best, kept.FindAll(Balance.Holds));
        var isAsked = best.Item == dressing.Wanted;
        var gain = isAsked ? ItemWindow.TellEffect(Game, best.Item).TrimEnd('.')
            : $"<color=gold>{TextMarkup.Plain(holder.name)}</color> {TellTaking(best)}: {best.Gain.TrimEnd('.')}";
        var others = string.Join("   ", new[] { dressing.WhyNoChoice, kept.Count > 0 ? TellOthers(kept) : "" }.Where(static part => part.Length > 0));
        var moment = new GreatMoment(Game, Clock, best.Item, gain, isBoxed ? "chest/closed" : "", others,
            () => Collect(money),
            () => Game.Popups.Ask(() => putOn, isAsked ? () => AskWhoGets(dressing, Show) : Show, EndFailed));
        Root.Widgets.Add(moment);
        Game.Screen.NextStep = moment;

        void Show()
        {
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
        const int high = OpenQuestion.PictureHigh;
        var (wanted, takers) = (dressing.Wanted!, dressing.Takers);
        // As they stand.
        List<int> order = [.. Enumerable.Range(0, takers.Count).OrderBy(taker => ViewOf(takers[taker].Fighter).Left)];
        var question = new OpenQuestion(Game, Clock, $"WHO GETS THE {wanted.item_name.ToUpperInvariant()}?", Game.Ui.IconImage($"item/{wanted.item_id}", AskedSize).At(0, AskedTop),
            order.ConvertAll(taker => new OpenQuestion.Answer($"Give to {takers[taker].Fighter.name}",
                new FighterView(Game, ViewOf(takers[taker].Fighter).Look, high), TextMarkup.Plain(takers[taker].Fighter.name),
                $"{dressing.TellGain(taker)}\n\n<color=quiet>{FighterWords.StrengthOf(Game, takers[taker].Fighter)}")),
            // If the server refuses, it stays where it is.
            answer => Game.Popups.Ask(() => order[answer] == dressing.Taker ? Task.CompletedTask : dressing.GiveTo(order[answer]), () =>
            {
                var (taker, slot, _, _) = takers[order[answer]];
                Favourites.Add(Game, taker.fighter_id);
                OwnChoice.Save(Game, taker, slot, wanted);
                then();
            }, then), () => Game.Popups.Ask(dressing.Keep, then, then), dressing.WhyMissing);
        Root.Widgets.Add(question);
        Game.Screen.NextStep = question.ByKey;
    }

    /// <summary>Who has the best thing, and what everybody has put on besides.</summary>
    void ShowHolder(TeamDressing dressing, List<Item> kept)
    {
        _sign.Widgets.Clear();
        var (holder, best) = dressing.IsKept ? default : dressing.Best;
        List<(Fighter Fighter, List<NewGear> Things)> others =
        [
            .. dressing.Shares.Select(share => (share.Fighter, Things: share.Things.Where(thing => thing != best).ToList())).Where(static share => share.Things.Count > 0),
        ];
        // Things that were won without a box are in the bag now, too.
        IEnumerable<Item> left = [.. kept.Where(static thing => !Balance.Holds(thing)), .. Won.Where(thing => Outfit.HasFree(Game, thing) && (thing.IsArtifact || thing.IsStone))];
        List<Item> bagged = [.. (dressing.IsKept ? left.Prepend(dressing.Wanted!) : left).DistinctBy(static thing => thing.item_id)];
        // Otherwise the rewards stay, which tell what was in a box.
        var areListed = others.Exists(static share => share.Things.Exists(static thing => thing.IsFelt));
        if (areListed)
            _rewards.ReplacePosters(new GearList(Game, others, bagged, Inside, _rewards.PostersHigh));
        if (dressing.IsKept) return;
        var words = Tell(holder, best).Centered().FromBottom();
        if (!areListed && others.Count > 0) words.Widgets.Add(Game.Ui.Text(string.Join("   ", others.Select(static share =>
            $"<color=gold>{TextMarkup.Plain(share.Fighter.name)}:</color> {string.Join(", ", share.Things.Select(static thing => thing.Item.item_name))}")), TextStyles.Small).Centered());
        _sign.Widgets.Add(words);
        Honour(ViewOf(holder), SignEnd - words.Measure(Canvas.Bounds.Size).Y);
    }

    /// <summary>Who has it now.</summary>
    VerticalStackPanel Tell(Fighter holder, NewGear best) => new VerticalStackPanel().With(
        TitleOf(best.Item, best.Item.item_name.ToUpperInvariant()),
        Game.Ui.Panel(Game.Ui.Frames.Card, 12).Sized(ToldWide, TakerHigh).Centered().With(Words(holder, best.Gain, ToldWide).Centered()));

    /// <summary>Everybody looks at whoever has it now.</summary>
    void Honour(FighterView holder, int floor)
    {
        foreach (var view in _winners.Views) _winners.Walk(view, view.Left, floor, view == holder ? 1 : OtherShare);
        holder.AnimateJoy();
        Game.Sound.PlaySFX("GAME_CHEER");
        _celebration.Throw("critical", new(holder.Left + Winners.Size / 2, Winners.Floor - Winners.Size / 2), 1.8f);
    }
}
