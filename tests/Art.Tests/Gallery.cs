using SkiaSharp;

namespace Dorvane.Art.Tests;

/// <summary>Writes pictures where a person can look at them: artifacts/gallery, which git ignores.</summary>
static class Gallery
{
    static readonly string Folder = FindFolder();

    public static void Save(string name, SKBitmap picture)
    {
        using var png = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(Path.Combine(Folder, name + ".png"), png.ToArray());
    }

    static string FindFolder()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder.Parent is not null && !File.Exists(Path.Combine(folder.FullName, "Dorvane.slnx"))) folder = folder.Parent;
        return Directory.CreateDirectory(Path.Combine(folder.FullName, "artifacts", "gallery")).FullName;
    }
}
