using Dorvane.Engine.Sound;

namespace Dorvane.Client.Widgets;

/// <summary>Sliders for the overall volume, the music and the sounds. The last two can be muted.</summary>
public static class VolumeRows
{
    const int LabelWidth = 300;

    public static IEnumerable<Widget> Create(Ui ui, SoundController sound, int width)
    {
        // The overall volume can't be muted, so it has an icon in place of a switch.
        var all = new HorizontalStackPanel { Spacing = 20 }.Middle().With(
            new Panel().Sized(112, 60).With(ui.IconImage("ui/sound", 52).Centered().Middle()), ui.Text("Volume", TextStyles.Body).Middle());
        yield return Row(all, sound.GlobalVolume, value => sound.GlobalVolume = value);
        yield return Row(ui.Toggle("Music", !sound.IsBGMMuted, on => sound.IsBGMMuted = !on), sound.BGMVolume, value => sound.BGMVolume = value);
        yield return Row(ui.Toggle("Sounds", !sound.IsSFXMuted, on => sound.IsSFXMuted = !on), sound.SFXVolume, value => sound.SFXVolume = value);

        HorizontalStackPanel Row(Widget label, float value, Action<float> onChange)
        {
            label.Width = LabelWidth;
            return new HorizontalStackPanel { Spacing = 20 }.With(label, ui.Slider(value, onChange, width - LabelWidth - 20));
        }
    }
}
