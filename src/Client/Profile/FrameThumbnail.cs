/*
 * A button cell for the frame list that is built once and filled by SetProfile, which can run
 * again with another frame. A click passes on the frame set last. With null the cell turns into a
 * disabled lock without a name.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Profile;

/// <summary>A frame that the player owns, around the player's own picture, or the closed place of one that is still to be earned.</summary>
sealed class FrameThumbnail : Button
{
    public const int Wide = 374, High = 332;
    const int Picture = 208, Lock = 110;

    readonly GameHost _game;
    readonly Panel _face;
    readonly TextView _name;
    readonly Widget _ring;
    Frame? _frame;

    public FrameThumbnail(GameHost game, Action<Frame> press) : base(null)
    {
        var ui = (_game = game).Ui;
        _face = new Panel().Sized(Picture, Picture).At(0, 20).Centered();
        _name = ui.Text("", TextStyles.SmallButton, TextAlign.Center, Wide - 20).Centered().FromBottom(22);
        _ring = ui.Panel(ui.Frames.Ring).Sized(Wide, High);
        Content = new Panel().Sized(Wide, High).With(_face, _name, _ring);
        this.Sized(Wide, High);
        // The null-forgiving mark relies on SetProfile, which turns the button off whenever it
        // stores null.
        ui.Listen(this, () => press(_frame!));
    }

    public void SetProfile(Frame? frame, bool isSelect)
    {
        (_frame, Enabled, Id, _name.Text, _ring.Visible) = (frame, frame is not null, frame?.frame_name, frame?.frame_name ?? "", isSelect);
        // Each call adds one picture or lock, so without clearing they would pile up.
        _face.Widgets.Clear();
        if (frame is null)
        {
            _face.Widgets.Add(_game.Ui.IconImage("ui/lock", Lock).Centered().FromBottom());
            DisabledBackground = _game.Ui.Frames.Hollow;
            return;
        }
        _face.Widgets.Add(PlayerPicture.Own(_game, Picture, frame.frame_id));
        // A rarity that doesn't parse is passed on as null; letter case doesn't matter.
        Rarities.Paint(_game.Ui, this, Enum.TryParse<Item.ItemRariy>(frame.rarity, ignoreCase: true, out var rarity) ? (int)rarity : null, 70);
    }
}
