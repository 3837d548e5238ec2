using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

/// <summary>The textures of packed pictures. When there is no room for more, a picture gets that of one which was shown longest ago.</summary>
/// <param name="room">Bytes that they may take together. What one frame shows stays, however much it is.</param>
public sealed class PictureShelf(GraphicsDevice device, int room = 128 << 20) : IDisposable
{
    /// <summary>Textures come in steps, so that they fit other pictures too.</summary>
    const int Step = 32;

    readonly List<PackedPicture> _shown = [];
    uint[] _pixels = [];
    long _used;
    int _frame;

    /// <summary>Textures of the frame before can be lent again.</summary>
    public void BeginFrame() => _frame++;

    /// <summary>The picture lies in the upper left corner; whatever is right of it or below is clear.</summary>
    internal Texture2D Show(PackedPicture picture)
    {
        var texture = picture.Shown.Texture;
        if (texture is null)
        {
            texture = Find(picture);
            var count = texture.Width * texture.Height;
            if (_pixels.Length < count) _pixels = new uint[count];
            picture.Unpack(_pixels, texture.Width, texture.Height);
            texture.SetData(_pixels, 0, count);
            _shown.Add(picture);
        }
        picture.Shown = (texture, _frame);
        return texture;
    }

    /// <summary>Brings a picture to its texture ahead of need, if there is room left.</summary>
    public void Prepare(PackedPicture picture)
    {
        if (_used + Size(picture) <= room) Show(picture);
    }

    internal void TakeBack(PackedPicture picture)
    {
        if (picture.Shown.Texture is not { } texture) return;
        Forget(picture);
        _used -= Size(texture);
        texture.Dispose();
    }

    /// <summary>A new one costs the driver more than all the rest.</summary>
    Texture2D Find(PackedPicture picture)
    {
        var size = Size(picture);
        // A single frame may have shown more than there is room for.
        while (_used > room && Oldest() is { } spare) TakeBack(spare);
        if (_used + size > room && Oldest(picture) is { } old)
        {
            var texture = old.Shown.Texture!;
            Forget(old);
            return texture;
        }
        while (_used + size > room && Oldest() is { } other) TakeBack(other);
        _used += size;
        return new(device, RoundUp(picture.Width), RoundUp(picture.Height));
    }

    /// <summary>Of those that this frame doesn't show, and whose texture suits another picture.</summary>
    PackedPicture? Oldest(PackedPicture? other = null)
    {
        PackedPicture? oldest = null;
        foreach (var one in _shown)
            if (one.Shown.LastFrame < (oldest?.Shown.LastFrame ?? _frame) && (other is null || Suits(one.Shown.Texture!, other))) oldest = one;
        return oldest;
    }

    static bool Suits(Texture2D texture, PackedPicture picture) =>
        texture.Width >= picture.Width && texture.Height >= picture.Height && Size(texture) <= Size(picture) * 3 / 2;

    void Forget(PackedPicture picture)
    {
        picture.Shown = default;
        _shown.Remove(picture);
    }

    static int RoundUp(int pixels) => (pixels + Step - 1) / Step * Step;

    static int Size(PackedPicture picture) => RoundUp(picture.Width) * RoundUp(picture.Height) * sizeof(uint);

    static int Size(Texture2D texture) => texture.Width * texture.Height * sizeof(uint);

    public void Dispose()
    {
        foreach (var picture in _shown.ToArray()) TakeBack(picture);
    }
}
