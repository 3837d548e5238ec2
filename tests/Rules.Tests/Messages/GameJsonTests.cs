/*
 * Follows the reply types, from classes named ...Response down through their properties, and fails
 * on any property that is written but has no setter to read it back.
 */
using Dorvane.Rules.Messages;

namespace Dorvane.Rules.Tests.Messages;

public class GameJsonTests
{
    /// <summary>The reader works them out anew, so they would only make every reply longer.</summary>
    [Fact]
    public void Replies_contain_no_computed_values()
    {
        var types = typeof(BaseResponse).Assembly.GetTypes().Where(type => type.Name.EndsWith("Response", StringComparison.Ordinal) && !type.IsGenericTypeDefinition).ToHashSet();
        var waiting = new Queue<Type>(types);
        var computed = new List<string>();
        while (waiting.TryDequeue(out var next))
        {
            var written = GameJson.Options.GetTypeInfo(next).Properties.Where(property => property.Get is not null).ToList();
            computed.AddRange(written.Where(property => property.Set is null).Select(property => $"{next.Name}.{property.Name}"));
            // Add returns false for a known type, so types that refer to each other can't keep the
            // loop going.
            foreach (var part in written.Select(property => property.PropertyType).Append(Row(next)))
                if (part is not null && types.Add(part)) waiting.Enqueue(part);
        }
        Assert.Empty(computed);

        // For a dictionary the last type argument is that of its values.
        static Type? Row(Type list) => list.GetElementType() ?? list.GenericTypeArguments.LastOrDefault();
    }
}
