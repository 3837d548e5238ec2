using BenchmarkDotNet.Attributes;
using Dorvane.Art.Figures;

namespace Dorvane.Benchmarks;

/// <summary>The cost of drawing one picture of a fighter that isn't cached yet.</summary>
[MemoryDiagnoser]
public class FigureBenchmark
{
    [Params(60, 420)]
    public int Height { get; set; }

    [Params(1, 2, 6)]
    public int ClassId { get; set; }

    FigureLook _look = null!;

    [GlobalSetup]
    public void Setup() => _look = FigureLooks.ForFighter(ClassId, 3);

    [Benchmark]
    public void Render() => FigurePainter.Render(_look, FigurePose.AtkMid, .4f, Height).Dispose();
}
