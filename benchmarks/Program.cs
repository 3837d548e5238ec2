namespace Dorvane.Benchmarks;

/// <summary>Runs the measurements chosen on the command line; see README.md.</summary>
public static class BenchmarkProgram
{
    public static void Main(string[] args) =>
        BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(BenchmarkProgram).Assembly).Run(args);
}
