/*
 * Holds the drawn effects to rules of how they must look, and the tables of the game to the names
 * they use. The picture tests render a sheet into one film, cut the frames out of it by the
 * sheet's indexer and judge their pixels. The other tests draw nothing and compare names and ids,
 * so an enum member or table entry without its effect or sound fails here.
 */
using Dorvane.Art.Effects;
using Dorvane.Art.Sound;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Tests.Effects;

using Effects = Art.Effects.Effects;

public sealed class EffectTests
{
    [Fact]
    public void Every_effect_is_seen_in_every_frame_and_moves()
    {
        foreach (var name in Effects.Names)
        {
            var sheet = Effects.Find(name)!;
            using var film = sheet.Render();
            // The list is built at once because the checks below go through the frames several
            // times.
            var frames = Enumerable.Range(0, sheet.Frames).Select(frame =>
            {
                using var cell = new SKBitmap();
                Assert.True(film.ExtractSubset(cell, sheet[frame]));
                return cell.Pixels;
            }).ToList();
            Assert.All(frames, pixels => Assert.True(pixels.Any(pixel => pixel.Alpha > 100), $"{name} has an empty frame"));
            // Pairs each frame with the next one: three frames give the pairs 0 and 1, 1 and 2.
            Assert.All(frames.Zip(frames.Skip(1)), pair => Assert.False(pair.First.SequenceEqual(pair.Second), $"{name} stands still"));
            // A blow needs at least three frames, since with two the second would be compared with
            // itself.
            if (Blows.All.ContainsKey(name)) Assert.True(Ink(frames[1]) > Ink(frames[^1]), $"{name} grows instead of fading");
        }
        Assert.Null(Effects.Find("nothing"));

        static int Ink(SKColor[] frame) => frame.Sum(static pixel => pixel.Alpha);
    }

    [Fact]
    public void No_effect_is_cut_off_at_the_edge_of_its_frame()
    {
        foreach (var name in Effects.Names.Except(Ultimates.All.Keys))
        {
            var sheet = Effects.Find(name)!;
            using var film = sheet.Render();
            for (var frame = 0; frame < sheet.Frames; frame++)
            {
                var place = sheet[frame];
                // A fist reaches down from beyond the upper edge, and is gone before the camera moves back.
                var rows = name == "fist" ? [place.Bottom - 1] : new[] { place.Top, place.Bottom - 1 };
                // Collects the border pixels of the cell. Right and Bottom lie just outside a
                // rectangle, hence the minus one. Alpha up to 60 passes as a faint glow.
                var edge = rows.SelectMany(y => Enumerable.Range(place.Left, place.Width).Select(x => film.GetPixel(x, y)))
                    .Concat(new[] { place.Left, place.Right - 1 }.SelectMany(x => Enumerable.Range(place.Top, place.Height).Select(y => film.GetPixel(x, y))));
                Assert.False(edge.Any(static pixel => pixel.Alpha > 60), $"{name} is cut off in frame {frame}");
            }
        }
    }

    /// <summary>
    /// The match is by the enum member's own spelling, so renaming a member or its effect alone
    /// breaks it.
    /// </summary>
    [Fact]
    public void Every_ultimate_has_the_ground_that_it_names() =>
        Assert.All(Enum.GetValues<BgVfxType>().Where(type => type != BgVfxType.None), type => Assert.Contains(type.ToString(), Effects.Names));

    [Fact]
    public void What_the_tables_name_can_be_seen_and_heard()
    {
        Assert.All(VFXCore.vfxEffectList.Select(effect => effect.pathPrefab).Concat(BuffKind.Each.Select(kind => kind.Effect)),
            film => Assert.Contains(film, Effects.Names));
        Assert.All(GameContent.BuiltIn.Skills, skill =>
        {
            Assert.All(skill.effectList.SelectMany(moment => moment.vfxDataList), effect => Assert.NotNull(VFXCore.GetVFXEffect(effect.vfxEffectID)));
            // Only a skill that deals no damage may go without effects.
            Assert.True(skill.effectList.Count > 0 || !skill.DealsDamage, $"nobody sees {skill.ID}");
            Assert.NotEmpty(skill.actionList);
        });
        Assert.All(GameContent.BuiltIn.Skills.Select(skill => skill.soundID).Concat(VFXCore.hitVFXCharacterDataList.Select(hit => hit.soundID)),
            sound => Assert.Contains(sound, SoundLibrary.EffectNames));
    }
}
