using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>
/// Plays notes. An instrument is a sum of layers, and each layer is one sound model with settings, an
/// envelope and filters. docs/sound.md explains the models to those who write instruments.
/// </summary>
static class Synthesizer
{
    const int Rate = Acoustics.Rate;

    const string ShapeKeys = """
        a d s r at tune hz vel follow open drive gain=number
        lp hp bp=hz[>hz][:q] eq=hz:db:q,.. trem=rate:depth
        """;

    /// <summary>Every sound model with the settings that an author may give it.</summary>
    public static readonly Dictionary<string, Dictionary<string, SoundForm>> Models = new()
    {
        ["pluck"] = SoundForm.Table("t60 hi pick touch grit track=number" + "\n" + ShapeKeys),
        ["bar"] = SoundForm.Table("t60 track hard=number parts=ratio:gain:ring,.." + "\n" + ShapeKeys),
        ["tone"] = SoundForm.Table("drift air=number harm=strength:.. reeds=cents:.. vib=rate:cents:delay fm=ratio:index[:fall] "
            + "bend=time:semitones,.." + "\n" + ShapeKeys),
        ["noise"] = SoundForm.Table(ShapeKeys),
        ["grains"] = SoundForm.Table("rate ring rise=number span=low:high" + "\n" + ShapeKeys),
        ["voice"] = SoundForm.Table("size breath=number say=letter:time,.. bend=time:semitones,.." + "\n" + ShapeKeys),
    };

    /// <summary>Plays a note, mono. Velocity, 0 to 1, makes it louder and brighter.</summary>
    public static float[] Note(SoundEntry instrument, double midi, double seconds, double velocity, SoundSettings over, int seed)
    {
        float[]? sum = null;
        for (int i = 0; i < instrument.Items.Length; i++)
        {
            var layer = new Layer(instrument.Items[i], midi, seconds, over);
            float[] wave = layer.Play(velocity, new Noise(seed + i * 7919));
            int at = (int)(layer.Settings.Number("at") * Rate);
            if (sum == null && at == 0)
            {
                sum = wave;
                continue;
            }

            if (sum == null || sum.Length < at + wave.Length)
                Array.Resize(ref sum, at + wave.Length);
            for (int k = 0; k < wave.Length; k++)
                sum[at + k] += wave[k];
        }

        return sum ?? [];
    }

    /// <summary>Seconds until a note has died away.</summary>
    public static double Length(SoundEntry instrument, double midi, double seconds, SoundSettings over)
    {
        double longest = 0;
        foreach (var item in instrument.Items)
        {
            var layer = new Layer(item, midi, seconds, over);
            longest = Math.Max(longest, layer.Settings.Number("at") + layer.Held + layer.Release);
        }

        return longest;
    }

    /// <summary>A layer of a note: its settings, its pitch and how long it sounds.</summary>
    readonly struct Layer
    {
        readonly string _model;
        readonly double _hz, _life;
        readonly bool _struck;

        public Layer(SoundItem item, double midi, double seconds, SoundSettings over)
        {
            _model = item.Words[0];
            Settings = item.Settings.With(over);
            _hz = Settings.Has("hz") ? Settings.Number("hz") : Pitch.Hz(midi + Settings.Number("tune"));
            _struck = _model is "pluck" or "bar";
            _life = _struck ? Settings.Number("t60", 1) * Math.Pow(220 / _hz, Settings.Number("track", 0.5)) : seconds;
            double fall = Settings.Number("d");
            if (!_struck && fall > 0 && Settings.Number("s") == 0)
                _life = fall;
            Held = Settings.Has("r") ? Math.Min(_life, seconds) : _life;      // without r it rings until it has died away
            Release = Settings.Number("r");
        }

        public SoundSettings Settings { get; }

        public double Held { get; }

        public double Release { get; }

        public float[] Play(double velocity, Noise noise)
        {
            var wave = new float[Math.Max(1, (int)((Held + Release) * Rate))];
            switch (_model)
            {
                case "pluck":
                    SoundModels.Pluck(wave, Settings, _hz, _life, velocity, noise);
                    break;
                case "bar":
                    SoundModels.Bar(wave, Settings, _hz, _life, velocity);
                    break;
                case "tone":
                    SoundModels.Tone(wave, Settings, _hz, velocity, noise);
                    break;
                case "noise":
                    for (int i = 0; i < wave.Length; i++)
                        wave[i] = (float)noise.Both();
                    break;
                case "grains":
                    SoundModels.Grains(wave, Settings, noise);
                    break;
                case "voice":
                    SoundModels.Voice(wave, Settings, _hz, noise);
                    break;
            }

            float[] envelope = Envelope(wave.Length);
            Filter(wave, envelope, velocity);
            Shape(wave, envelope, velocity);
            return wave;
        }

        /// <summary>
        /// The loudness over time: a quarter sine up, a fall of 60 dB in d seconds towards s, a quarter cosine down. Sine and cosine
        /// have equal power where they cross, so noise with a = r loops without a dip.
        /// </summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        float[] Envelope(int length)
        {
            double sustain = Settings.Number("s"), fall = Settings.Number("d"), level = 1;
            double dying = !_struck && fall > 0 ? Math.Exp(-Acoustics.Fall60 / (fall * Rate)) : 1;
            int up = Math.Max(1, (int)(Settings.Number("a", 0.002) * Rate));
            int off = (int)(Held * Rate), down = Math.Max(1, (int)(Release * Rate));
            var envelope = new float[length];
            for (int i = 0; i < length; i++)
            {
                double value = sustain + (1 - sustain) * level;
                if (i < up)
                    value *= Math.Sin(Math.PI / 2 * i / up);
                else
                    level *= dying;
                if (i >= off)
                    value *= Math.Cos(Math.PI / 2 * Math.Min(1, (double)(i - off) / down));
                envelope[i] = (float)value;
            }

            if (!Settings.Has("r"))      // what rings out ends in 10 ms of fade
            {
                for (int i = 1, n = Math.Min(length, Rate / 100); i <= n; i++)
                    envelope[^i] *= (i - 1f) / n;
            }

            return envelope;
        }

        void Filter(float[] wave, float[] envelope, double velocity)
        {
            Pass(wave, envelope, "lp", Synthesis.Filter.Kind.Low, velocity);
            Pass(wave, envelope, "hp", Synthesis.Filter.Kind.High, velocity);
            Pass(wave, envelope, "bp", Synthesis.Filter.Kind.Band, velocity);
            foreach (double[] band in Settings.Groups("eq"))
                new Filter(Synthesis.Filter.Kind.Bell, band[0], band[2], band[1]).Run(wave);
        }

        /// <summary>
        /// Sends the wave through a filter at hz[>to][:q] that may close with the envelope (follow) or open with the velocity.
        /// </summary>
        void Pass(float[] wave, float[] envelope, string key, Filter.Kind kind, double velocity)
        {
            if (!Settings.Has(key))
                return;
            string[] parts = Settings.Text(key).Split(':'), ends = parts[0].Split('>');
            double open = Math.Pow(velocity / 0.7, Settings.Number("open"));
            double from = SoundSettings.ParseNumber(ends[0]) * open, to = SoundSettings.ParseNumber(ends[^1]) * open;
            double q = parts.Length > 1 ? SoundSettings.ParseNumber(parts[1]) : 0.707;
            double follow = kind == Synthesis.Filter.Kind.Low ? Settings.Number("follow") : 0;
            var filter = new Filter(kind, from, q);
            if (from == to && follow == 0)
            {
                filter.Run(wave);
                return;
            }

            double step = Math.Pow(to / from, 16.0 / wave.Length), hz = from;
            for (int i = 0; i < wave.Length; i += 16, hz *= step)
            {
                filter.Tune(kind, hz * (1 - follow + follow * envelope[i]), q);
                filter.Run(wave.AsSpan(i, Math.Min(16, wave.Length - i)));
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Shape(float[] wave, float[] envelope, double velocity)
        {
            double gain = Acoustics.Gain(Settings.Number("gain")) * Math.Pow(velocity, Settings.Number("vel", 1.4));
            double drive = Settings.Number("drive");
            double[] tremolo = Settings.Numbers("trem");
            for (int i = 0; i < wave.Length; i++)
            {
                double x = wave[i] * envelope[i];
                if (tremolo.Length > 0)
                    x *= 1 - tremolo[1] * (0.5 - 0.5 * Math.Cos(Math.Tau * tremolo[0] * i / Rate));
                if (drive > 0)
                    x = Math.Tanh(x * drive) / drive;
                wave[i] = (float)(x * gain);
            }
        }
    }
}
