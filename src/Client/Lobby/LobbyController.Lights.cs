using System.Globalization;
using Dorvane.Client.Inventory;
using Dorvane.Client.Popups;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

// How the lobby opens up with the player.
public sealed partial class LobbyController
{
    /// <summary>How long a button pops up when it is lit, and how long the reason stays beside it, in seconds.</summary>
    const float PopTime = .5f, ReasonTime = 5;

    readonly LobbyLights _lights = new(game);

    /// <summary>The modes that have lit up since the last visit.</summary>
    readonly Queue<string> _newModes = [];

    /// <summary>Where the last reason is said, and until when.</summary>
    (Rectangle Place, double Until) _reason;

    /// <summary>Lets a button that leads on stay behind those that call: in a deep shade of its colour.</summary>
    void Calm(Button button, Color color)
    {
        const float depth = .48f, opacity = .85f;
        Game.Ui.Paint(button, Color.Lerp(color, Palette.Ink, depth));
        button.Content.Opacity = opacity;
    }

    /// <summary>A place where nothing waits is only a word: too many buttons would hide the one that matters.</summary>
    void Rest(Button place)
    {
        const float opacity = .75f;
        (place.Background, place.Content.Opacity) = (null, opacity);
    }

    /// <summary>Shows how many things wait behind a button. All places are open from the first day, but only those where something waits look like buttons.</summary>
    void Count(string scene, int count)
    {
        // No number competes with the next step before its button is lit.
        var badge = _counts[scene];
        badge.Count = _lights.IsLit(scene) ? count : 0;
        if (_places.GetValueOrDefault(scene) is not { } place) return;
        Game.Ui.Paint(place, ButtonRole.Quiet);
        place.Content.Opacity = 1;
        if (!badge.Visible) Rest(place);
    }

    static bool IsMode(string scene) => Array.Exists(OtherModes, mode => mode.Scene == scene);

    /// <summary>Modes are lit before the lobby is seen, because their cards then say more.</summary>
    void LightModes()
    {
        while (_lights.LightNext(IsMode) is var (scene, _)) _newModes.Enqueue(scene);
    }

    /// <summary>Buttons light up one after another, each when nothing else is to see.</summary>
    IEnumerator<float> LightUp()
    {
        while (_newModes.Count > 0 || !_lights.AreAllLit)
            for (var quiet = QuietMoment.Await(Game, Clock, FirstShine, LightNext, () => Game.Scenes.IsChanging, insists: true); quiet.MoveNext();) yield return quiet.Current;
    }

    void LightNext()
    {
        if (_newModes.TryDequeue(out var mode)) Shine(_modeCards[mode], "");
        else if (_lights.LightNext(static scene => !IsMode(scene)) is var (scene, reason))
        {
            ShowPlayer();
            if (_places.GetValueOrDefault(scene) is not { } place) return;
            Shine(place, reason);
        }
    }

    /// <summary>Says above the bag, once a day, that selling what nobody needs would bring more than the player has.</summary>
    void TellSpares()
    {
        var (key, today) = (SavedKeys.SparesTold(Game.Session), Game.ServerClock.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        if (!_lights.AreAllLit || Game.Settings.GetString(key) == today) return;
        _ = UseCase.Init(Left).withAction(() => Task.Run(() => Spares.Find(Game))).withSuccessAction(found =>
        {
            var price = SpareSale.PriceOf(found);
            if (found.Count < Spares.Heap || price <= Game.Session.wallet?.qel) return;
            Clock.Start(_counts["Inventory"], QuietMoment.Await(Game, Clock, FirstShine, () =>
            {
                Game.Settings.SetString(key, today);
                TellReason(_places["Inventory"].Place(), $"{found.Count:N0} spare things would bring {price:N0} QEL");
            }, () => Game.Scenes.IsChanging, insists: true));
        }).excute();
    }

    void Shine(Widget button, string reason)
    {
        const float pop = .08f;
        var place = button.Place();
        Game.Sound.PlaySFX("UI_ITEMACQUIRED");
        // The stars rise from its upper edge: below many buttons, the window ends.
        _shine.Throw("lit", new(place.Center.X, place.Top), 1.2f);
        button.TransformOrigin = new(.5f, .5f);
        Clock.Animate(button, PopTime, t => button.Scale = new(1 + pop * MathF.Sin(t * MathF.PI)), Ease.Linear);
        if (reason.Length > 0) TellReason(place, reason);
    }

    /// <summary>Says the reason in the free strip above the button, as soon as the one before leaves room for it.</summary>
    void TellReason(Rectangle button, string reason)
    {
        const int edge = 16;
        var hint = Game.Ui.Panel(Game.Ui.Frames.Hint, 0).With(Game.Ui.Text(reason, TextStyles.Small with { Color = Palette.Paper }).Middle());
        (hint.Height, hint.Padding) = (ReasonHigh, new Thickness(16, 3, 16, 0));
        var width = hint.Measure(Canvas.Bounds.Size).X;
        var left = Math.Clamp(button.Center.X - width / 2, edge, Canvas.Width - edge - width);
        var place = new Rectangle(left, Canvas.Height - PlacesBottom - PlacesHigh - NumberRise - ReasonHigh, width, ReasonHigh);
        var wait = place.Intersects(_reason.Place) ? (float)Math.Max(0, _reason.Until - Clock.Now) : 0;
        _reason = (place, Clock.Now + wait + ReasonTime);
        Clock.After(hint, wait, () => Root.Widgets.Add(hint.At(place.X, place.Y)));
        Clock.After(hint, wait + ReasonTime, () => Root.Widgets.Remove(hint));
    }
}
