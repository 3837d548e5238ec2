using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

/// <summary>A limited set of textures for packed pictures. When it is full, a picture takes over the texture that hasn't been shown for the longest time.</summary>
/// <param name="room">The limit in bytes for all textures. The pictures of a single frame may exceed it.</param>
public sealed class PictureShelf(GraphicsDevice device, int room = 64 << 20) : IDisposable
{
    /// <summary>Sizes are rounded up to multiples of this, so that a texture fits other pictures too.</summary>
    const int Step = 32;

    readonly List<PackedPicture> _shown = [];
    uint[] _pixels = [];
    long _used;
    int _frame;

    /// <summary>Textures from earlier frames can be reused from now on.</summary>
    public void BeginFrame() => _frame++;

    /// <summary>The picture is in the upper left corner of the texture; the rest is transparent.</summary>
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

    /// <summary>Loads a picture into a texture before it is needed, if there is room left.</summary>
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

    /// <summary>Reuses a texture if possible, because creating one is the most expensive part for the driver.</summary>
    Texture2D Find(PackedPicture picture)
    {
        var size = Size(picture);
        // The last frame may have exceeded the limit.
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

    /// <summary>The picture that was shown longest ago, but not in this frame. With <paramref name="other"/>, its texture must fit that picture.</summary>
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
