using Dorvane.Art.Scenery;
using Dorvane.Art.Scenery.Rooms;
using Dorvane.Client.Popups;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Lobby;

// What the player has won, in the hall behind the team.
public sealed partial class LobbyController
{
    /// <summary>The time before the first new trophy shines, and between two of them, in seconds.</summary>
    const float FirstShine = 1.2f, NextShine = .35f;

    readonly (List<Trophy> Won, List<Trophy> New) _trophies = Trophy.Of(game);
    readonly Particles _shine = new(game.Pictures);

    protected override Backdrop? Decoration => _trophies.Won.Count > 0 ? Trophies.Show([.. _trophies.Won.Select(static trophy => trophy.Name)]) : null;

    /// <summary>Pointing at a trophy says what it was won for.</summary>
    void NameTrophies()
    {
        foreach (var trophy in _trophies.Won)
        {
            var place = PlaceOf(trophy);
            Root.Widgets.Add(new Panel { Id = trophy.Name, Tooltip = trophy.Text }.Sized(place.Width, place.Height).At(place.X, place.Y));
        }
    }

    /// <summary>New trophies shine once, as soon as nothing hides them.</summary>
    IEnumerator<float> ShineOnTrophies()
    {
        var quiet = QuietMoment.Await(Game, Clock, FirstShine, () => Trophy.Remember(Game, _trophies.Won), () => Game.Screen.HasBeside, insists: true);
        while (quiet.MoveNext()) yield return quiet.Current;
        foreach (var trophy in _trophies.New)
        {
            Game.Sound.PlaySFX("UI_ITEMACQUIRED");
            var place = PlaceOf(trophy);
            _shine.Throw("trophy", place.Center.ToVector2(), Math.Clamp(place.Width / 120f, .5f, 2));
            yield return NextShine;
        }
    }

    Rectangle PlaceOf(Trophy trophy)
    {
        var place = Trophies.PlaceOf(trophy.Name);
        return new(Canvas.Width / 2 + (int)place.Left, (int)(place.Top + BattleCamera.Floor) - Art.Scenery.Backdrop.Feet, (int)place.Width, (int)place.Height);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        _shine.Draw(sprites);
        sprites.End();
    }
}
