using System.Security.Cryptography;
using System.Text;
using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Art.Icons;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Client.Widgets;

/// <summary>A player's picture in its frame.</summary>
public sealed class PlayerPicture : Panel
{
    /// <summary>Larger pictures of other players are not shown, because they could take up all memory when unpacked.</summary>
    const int LongestText = 1 << 18, LargestSide = 512;

    PlayerPicture(GameHost game, Widget face, int frame, int size)
    {
        (Width, Height) = (size, size);
        this.With(face.Centered().Middle(), game.Ui.IconImage($"userframe/{frame}", size));
    }

    /// <param name="picture">The PNG that the player has uploaded, in Base64.</param>
    /// <param name="size">The size including the frame.</param>
    /// <param name="user">The player's id. Players without a picture get a face that depends on it.</param>
    public PlayerPicture(GameHost game, string? picture, int? frame, int size, int user = 0)
        : this(game, user > 0 && string.IsNullOrEmpty(picture) ? new FaceView(game, LookOf(user), Inside(size))
            : Face(game, picture ?? "", Inside(size)), Known(frame), size)
    {
    }

    static FigureLook LookOf(int user) => FigureLooks.ForFighter(1 + user % FighterClasses.Each.Count(), user);

    /// <summary>The player's own picture and frame, as the server has them. Until a picture is chosen, it is the face that the player has in the lesson.</summary>
    public static PlayerPicture Own(GameHost game, int size) => Own(game, size, game.Session.userStatus?.equipped_frame_id);

    /// <summary>The player's own picture in another frame.</summary>
    public static PlayerPicture Own(GameHost game, int size, int? frame)
    {
        var picture = game.Session.userInfo?.profileImage ?? "";
        return new(game, picture.Length == 0 ? new FaceView(game, Speakers.Coach, Inside(size)) : Face(game, picture, Inside(size)), Known(frame), size);
    }

    static int Inside(int size) => size * 3 / 4;

    /// <summary>Frames that this version has no picture of are replaced by the plain one.</summary>
    static int Known(int? frame) => frame is { } id && IconLibrary.Has($"userframe/{id}") ? id : 0;

    static Widget Face(GameHost game, string picture, int size)
    {
        if (picture.Length is 0 or > LongestText) return game.Ui.IconImage("class/AllRounder", size);
        var name = "player " + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(picture)));
        return new PictureView(game.Pictures, name, () => Read(picture) ?? IconLibrary.Draw("class/AllRounder", size) ?? Bitmaps.Create(1, 1)).Sized(size, size);
    }

    /// <summary>Null if the text isn't a small picture.</summary>
    internal static SKBitmap? Read(string text)
    {
        var bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out var length)) return null;
        using var data = SKData.CreateCopy(bytes.AsSpan(0, length));
        using var codec = SKCodec.Create(data);
        return Bitmaps.Read(codec, LargestSide);
    }
}
