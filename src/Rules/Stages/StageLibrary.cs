namespace Dorvane.Rules.Stages;

/// <summary>All stages by the names of their classes. Several can have the same <see cref="BaseStage.stageId"/>.</summary>
public static class StageLibrary
{
    static readonly Dictionary<string, Type> Stages = typeof(BaseStage).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(BaseStage)) && !type.IsAbstract).ToDictionary(type => type.Name);

    public static IEnumerable<string> Names => Stages.Keys;

    /// <summary>Null for an unknown name.</summary>
    public static BaseStage? Create(string name) => Stages.TryGetValue(name, out var type) ? (BaseStage)Activator.CreateInstance(type)! : null;
}
