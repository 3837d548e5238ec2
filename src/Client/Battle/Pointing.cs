using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What is at a place of the canvas.</summary>
public static class Pointing
{
    extension(BattleWorld world)
    {
        /// <summary>The fighter whose figure is there, or nearly there. Otherwise the nearest of the preferred ones, if its arrow or its bars are there.</summary>
        public Character? FighterAt(Point place, List<Character> preferred)
        {
            // The last ones are drawn over the others.
            foreach (var near in (ReadOnlySpan<int>)[3, 20, 40])
                if (world.Bodies.LastOrDefault(body => body.Picture.Covers(place, near)) is { } hit) return hit.Fighter;
            return world.Bodies.Where(body => preferred.Contains(body.Fighter) && FindWay(body) <= 130 && place.Y >= body.Place.Top - 210 && place.Y <= body.Place.Bottom + 90).MinBy(FindWay)?.Fighter;

            float FindWay(FighterBody body) => Math.Min(Math.Abs(place.X - body.Feet.X), Math.Abs(place.X - body.Head.X));
        }

        public (Character? Fighter, Buff? Sign) SignAt(Point place)
        {
            foreach (var body in world.Bodies)
                if (body.Bars.BuffAt(place) is { } sign) return (body.Fighter, sign);
            return default;
        }

        public FighterBody? ElementAt(Point place) => world.Bodies.LastOrDefault(body => body.ElementPlace.Contains(place));

        /// <summary>Whether numbers or words above the fighters cover it.</summary>
        public bool HasWordsIn(Rectangle place) => world.Bodies.Any(body => body.Texts.Cover(place));
    }
}
