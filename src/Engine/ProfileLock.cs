namespace Dorvane.Engine;

/// <summary>Another game plays with the same folder.</summary>
public sealed class ProfileInUseException() : IOException("Dorvane is already running.");

/// <summary>
/// Keeps a player's folder for one running game: two would write over each other's settings and teams. It goes with the program, however that ends.
/// </summary>
public sealed class ProfileLock : IDisposable
{
    readonly FileStream? _file;

    ProfileLock(FileStream? file) => _file = file;

    public static ProfileLock Take(string folder)
    {
        var file = Path.Combine(folder, "running");
        try
        {
            Directory.CreateDirectory(folder);
            return new(new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException) when (File.Exists(file))
        {
            throw new ProfileInUseException();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Where nothing can be written, nothing can be written over.
            return new(null);
        }
    }

    public void Dispose() => _file?.Dispose();
}
