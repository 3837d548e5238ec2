namespace Dorvane.Engine;

/// <summary>Another running game uses the same folder.</summary>
public sealed class ProfileInUseException() : IOException("Dorvane is already running.");

/// <summary>Locks a player's folder, because two games would overwrite each other's settings and teams. The system releases the lock even after a crash.</summary>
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
            // A read-only folder needs no lock.
            return new(null);
        }
    }

    public void Dispose() => _file?.Dispose();
}
