using SkiaSharp;

namespace Dorvane.Art.Tests;

/// <summary>Writes pictures for people to look at, to artifacts/gallery, which git ignores.</summary>
static class Gallery
{
    /// <summary>The root folder of the project.</summary>
    public static readonly string Project = FindProject();

    static readonly string Folder = Directory.CreateDirectory(Path.Combine(Project, "artifacts", "gallery")).FullName;

    public static void Save(string name, SKBitmap picture)
    {
        using var png = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(Path.Combine(Folder, name + ".png"), png.ToArray());
    }

    static string FindProject()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder.Parent is not null && !File.Exists(Path.Combine(folder.FullName, "Dorvane.slnx"))) folder = folder.Parent;
        return folder.FullName;
    }
}
