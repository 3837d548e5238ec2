using System.Numerics;

namespace Dorvane.Art.Sound.Music;

/// <summary>The groups of instruments. The sound report measures each of them separately.</summary>
[Flags]
enum Players { Lead = 1, Side = 2, Bass = 4, Air = 8, Drums = 16, All = 31 }

/// <summary>
/// Renders a <see cref="Theme"/> as a loop. Notes that ring past the end continue at the start,
/// so the loop is seamless.
/// </summary>
sealed class Sequencer
{
    /// <summary>The loudness of all music in decibels, as measured by <see cref="Loudness"/>.</summary>
    const float Target = -16;

    const float LeadGain = 1, SideGain = .45f, BassGain = .78f, AirGain = .14f, DrumGain = 6;

    /// <summary>The accompaniment is louder while there is no melody.</summary>
    const float AnswerSide = 1.7f, AnswerAir = 1.7f;

    /// <summary>Maximum timing errors in seconds, which make the music sound less mechanical.</summary>
    const float LeadSlack = .006f, DrumSlack = .003f;

    readonly Theme _theme;
    readonly Players _players;
    readonly int _step;
    readonly float[] _left, _right;

    // Most notes and drum strokes occur many times, so each is computed once.
    readonly Dictionary<(Instrument, int Note, int Length, float Bend), float[]> _notes = [];
    readonly Dictionary<(char, int Take), (float[] Sound, float Side)?> _strokes = [];
    uint _chance = 1;

    Sequencer(Theme theme, Players players)
    {
        (_theme, _players) = (theme, players);
        _step = Clip.Rate * 60 / theme.Tempo / 4;
        // A piece that isn't looped needs time for its last notes.
        var length = _step * 16 * theme.Bars + (theme.Once ? Clip.Rate * 2 : 0);
        (_left, _right) = (new float[length], new float[length]);
    }

    public static Clip Render(Theme theme)
    {
        var sequencer = new Sequencer(theme, Players.All);
        sequencer.Play();
        var power = Loudness.Power(sequencer._left, 1, int.MaxValue) + Loudness.Power(sequencer._right, 1, int.MaxValue);
        return sequencer.Mix(MathF.Pow(10, Target / 20) / MathF.Sqrt(power / 2));
    }

    /// <summary>Renders only some groups of instruments, with a fixed gain, so that they can be compared.</summary>
    public static Clip Alone(Theme theme, Players players)
    {
        var sequencer = new Sequencer(theme, players);
        sequencer.Play();
        return sequencer.Mix(.06f);
    }

    void Play()
    {
        PlayAbove();
        Hall.AddTo(_left, _right, .16f, !_theme.Once);
        PlayBass();
        Brighten(_left);
        Brighten(_right);
        PlayDrums();
    }

    bool Plays(Players who) => (_players & who) != 0;

    void PlayAbove()
    {
        for (var bar = 0; bar < _theme.Bars; bar++)
        {
            var (letter, line) = (_theme.Form[bar / 4], _theme.LineAt(bar));
            var chord = line.Chords[bar % 4];
            var (isBreak, everybody) = (letter == 'x', char.IsUpper(letter));

            var tune = isBreak ? [] : line.Bars[bar % 4];

            if (Plays(Players.Air) && (everybody || isBreak)) PlayAir(bar * 16, chord, isBreak ? AnswerAir : 1);
            if (Plays(Players.Side)) PlaySide(bar, chord, tune);
            if (!Plays(Players.Lead)) continue;
            foreach (var tone in tune)
            {
                PlayLead(bar * 16 + tone.At, tone, 1, .5f);
                if (!everybody || tone.Length < 3) continue;
                // In full parts a second voice plays below the melody, and after the break a third one above it.
                PlayLead(bar * 16 + tone.At, tone with { Step = InChord(tone.Step, chord, -1), Bend = 0 }, .4f, .3f);
                if (_theme.Form.AsSpan(0, bar / 4).Contains('x')) PlayLead(bar * 16 + tone.At, tone with { Step = InChord(tone.Step, chord, 1), Bend = 0 }, .25f, .7f);
            }
        }
    }

    /// <summary>The next note of the chord above (1) or below (-1), at least a third away.</summary>
    static int InChord(int step, int chord, int way)
    {
        for (step += 2 * way; ((step - chord) % 7 + 7) % 7 is not (0 or 2 or 4); step += way) { }
        return step;
    }

    void PlayLead(int at, Tone tone, float gain, float side)
    {
        var sound = Note(_theme.Lead, _theme.Note(tone), tone.Length);
        var late = Slack(LeadSlack);
        // The melody gets louder until the third bar of a line, and notes between the beats are softer.
        gain *= LeadGain * (at / 16 % 4) switch { 0 => .94f, 2 => 1.08f, _ => 1 } * (at % 4 == 0 ? 1.04f : .9f) * Touch(.06f);
        Add(sound, Time(at) + late, gain, side);
        // Two echoes, one on each side.
        Add(sound, Time(at + 3) + late, gain * .22f, .95f);
        Add(sound, Time(at + 6) + late, gain * .12f, .05f);
    }

    void PlaySide(int bar, int chord, Tone[] tune)
    {
        for (var i = 0; i < 16; i++)
            if (_theme.Read(_theme.Run, bar, i) is >= '0' and <= '9' and var tone)
            {
                var gain = Array.Exists(tune, one => one.At <= i && i < one.At + one.Length) ? 1 : AnswerSide;
                var above = tone - '0';
                var sound = Note(_theme.Side, Theme.Fold(_theme.Note(chord + above % 3 * 2), 57) + above / 3 * 12, 2);
                Add(sound, Time(bar * 16 + i), SideGain * gain * (i % 4 == 0 ? 1 : .75f) * Touch(.08f), i % 2 == 0 ? .1f : .9f);
            }
    }

    /// <summary>Three notes, each played twice and slightly detuned, for a wide sound.</summary>
    void PlayAir(int at, int chord, float gain)
    {
        // With a seventh, the root note is left to the bass, because the two would clash.
        var lowest = _theme.HasSevenths ? 1 : 0;
        for (var tone = lowest; tone < lowest + 3; tone++)
        {
            var note = Theme.Fold(_theme.Note(chord + tone * 2), 55);
            Add(Note(_theme.Air, note, 16, .9965f), Time(at), AirGain * gain, 0);
            Add(Note(_theme.Air, note, 16, 1.0035f), Time(at), AirGain * gain, 1);
        }
    }

    void PlayBass()
    {
        if (!Plays(Players.Bass)) return;
        for (var bar = 0; bar < _theme.Bars; bar++)
        {
            // A break starts without bass.
            if (_theme.Form[bar / 4] == 'x' && bar % 4 == 0) continue;
            for (var i = 0; i < 16; i++)
            {
                var sign = _theme.Read(_theme.Ground, bar, i);
                if (sign is not ('+' or (>= '0' and <= '9'))) continue;
                var length = 1;
                while (i + length < 16 && _theme.Read(_theme.Ground, bar, i + length) == '-') length++;
                var gain = BassGain * (i % 4 == 0 ? 1.04f : .93f) * Touch(.05f);
                Add(Note(_theme.Bass, sign == '+' ? LeadIn(bar) : Low(_theme.ChordAt(bar), sign - '0'), length), Time(bar * 16 + i), gain, .5f);
            }
        }
    }

    /// <summary>A note of the bass, so many steps above the root note of a chord.</summary>
    int Low(int chord, int above) => Theme.Fold(_theme.Note(chord), 33) + _theme.Note(chord + above) - _theme.Note(chord);

    /// <summary>The note beside the next chord's root, on the side from which the bass comes. The fifth if the chord stays.</summary>
    int LeadIn(int bar)
    {
        var (chord, next) = (_theme.ChordAt(bar), _theme.ChordAt(bar + 1));
        return chord == next ? Low(chord, 4) : Low(next, Low(chord, 0) < Low(next, 0) ? -1 : 1);
    }

    void PlayDrums()
    {
        if (!Plays(Players.Drums)) return;
        for (var pass = 0; pass < 2; pass++)
            for (var bar = 0; bar < _theme.Bars; bar++)
                for (var i = 0; i < 16; i++)
                {
                    var (low, high, gain) = Strokes(bar, i);
                    // The first pass only lowers the band at each kick. The second pass adds the drums, which aren't affected.
                    if (pass == 0 && low == 'k') Duck(Time(bar * 16 + i));
                    if (pass == 0) continue;
                    Strike(low, bar * 16 + i, gain);
                    Strike(high, bar * 16 + i, .7f);
                    if (i == 0 && bar % 4 == 0 && char.IsUpper(_theme.Form[bar / 4]) && _theme.Beat != Beat.None) Strike('!', bar * 16, .5f);
                }
    }

    /// <summary>The drums at one sixteenth: the beat, with less in a break, and a fill at the end of each line.</summary>
    (char Low, char High, float Gain) Strokes(int bar, int at)
    {
        var (line, beat) = (_theme.Form[bar / 4], _theme.Beat);
        var (low, high) = (_theme.Read(beat.Low, bar, at), _theme.Read(beat.High, bar, at));
        // A piece without a loop ends with a single stroke.
        if (_theme.Once && bar == _theme.Bars - 1) (low, high) = at == 0 && beat != Beat.None ? ('k', '!') : ('.', '.');
        if (beat == Beat.None) return (low, high, .8f);
        if (line == 'x' && bar % 4 < 2) return (low == 'k' ? 'k' : '.', high, .8f);
        if (line == 'x') return (at % (bar % 4 == 2 ? 4 : at < 8 ? 2 : 1) == 0 ? 's' : '.', high, .24f + ((bar % 4 - 2) * 16 + at) * .014f);
        var fill = bar % 4 == 3 ? char.IsUpper(line) ? 8 : 12 : 16;
        return at < fill ? (low, high, .8f) : (_theme.Kit.Fills[bar / 4 % 2][at % 8], '.', .6f + (at - fill) * .04f);
    }

    /// <summary>Strokes on the beat are louder, and each varies a little.</summary>
    void Strike(char drum, int at, float gain)
    {
        var take = (int)(Chance() * Kit.Takes);
        if (!_strokes.TryGetValue((drum, take), out var stroke)) _strokes[(drum, take)] = stroke = _theme.Kit.Strike(drum, take);
        if (stroke is not var (sound, side)) return;
        var accent = (at % 16) switch { 0 => 1.05f, 4 or 8 or 12 => .97f, _ => at % 2 == 0 ? .87f : .78f };
        Add(sound, Time(at) + Slack(DrumSlack), gain * DrumGain * accent * Touch(.11f), side);
    }

    void Duck(int from)
    {
        const int Length = Clip.Rate / 7;
        for (var i = 0; i < Length && from + i < _left.Length; i++)
        {
            // Drops quickly, but not at once, which would click, and recovers slowly.
            var gain = 1 - .34f * MathF.Min(i / 150f, 1 - i / (float)Length);
            _left[from + i] *= gain;
            _right[from + i] *= gain;
        }
    }

    int Time(int step) => step * _step + (step % 2 == 1 ? (int)(_theme.Swing * _step) : 0);

    /// <summary>A random timing error in samples.</summary>
    int Slack(float seconds) => (int)((2 * Chance() - 1) * seconds * Clip.Rate);

    /// <summary>A random factor around 1.</summary>
    float Touch(float share) => 1 + share * (2 * Chance() - 1);

    /// <summary>A pseudo-random number from 0 to 1. The sequence is the same for every rendering.</summary>
    float Chance()
    {
        _chance = _chance * 1664525 + 1013904223;
        return (_chance >> 8) / (float)(1 << 24);
    }

    float[] Note(Instrument instrument, int note, int length, float bend = 1)
    {
        if (!_notes.TryGetValue((instrument, note, length, bend), out var sound))
            _notes[(instrument, note, length, bend)] = sound = instrument.Play(440 * MathF.Pow(2, (note - 69) / 12f) * bend, length * _step / (float)Clip.Rate);
        return sound;
    }

    /// <summary>Adds a sound at a direction from 0 (left) to 1 (right).</summary>
    void Add(float[] sound, int from, float gain, float side)
    {
        float west = gain * MathF.Sqrt(1 - side), east = gain * MathF.Sqrt(side);
        if (_theme.Once) from = Math.Max(0, from);
        else from = (from + _left.Length) % _left.Length;
        var first = Math.Clamp(_left.Length - from, 0, sound.Length);
        Add(sound.AsSpan(0, first), _left, from, west);
        Add(sound.AsSpan(0, first), _right, from, east);
        if (_theme.Once || first == sound.Length) return;
        Add(sound.AsSpan(first), _left, 0, west);
        Add(sound.AsSpan(first), _right, 0, east);
    }

    static void Add(ReadOnlySpan<float> sound, float[] track, int from, float gain)
    {
        var i = 0;
        for (; i <= sound.Length - Vector<float>.Count; i += Vector<float>.Count)
            (new Vector<float>(track, from + i) + new Vector<float>(sound[i..]) * gain).CopyTo(track, from + i);
        for (; i < sound.Length; i++) track[from + i] += sound[i] * gain;
    }

    /// <summary>Raises the high frequencies.</summary>
    void Brighten(float[] track)
    {
        // The sample before the start of a loop is its last one.
        var before = _theme.Once ? 0 : track[^1];
        for (var i = 0; i < track.Length; i++) (track[i], before) = (track[i] + (track[i] - before) * 2.4f, track[i]);
    }

    Clip Mix(float gain)
    {
        var samples = new short[_left.Length * 2];
        for (var i = 0; i < _left.Length; i++) (samples[i * 2], samples[i * 2 + 1]) = (Clip.Press(_left[i] * gain), Clip.Press(_right[i] * gain));
        return new Clip(samples, 2);
    }
}
