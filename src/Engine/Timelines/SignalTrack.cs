/*
 * Turns clips into one-time method calls: each clip hands over a method name, and the mixer looks
 * it up by reflection on the bound object's components once the clip has started.
 */
using System.Reflection;

namespace Engine;

/// <summary>Calls methods of the bound object's components at moments of a timeline.</summary>
[Authored]
public sealed class SignalTrack : TimelineTrack
{
    protected internal override TimelineMixer CreateMixer(int inputCount) => new Mixer(inputCount);

    sealed class Mixer(int inputCount) : TimelineMixer
    {
        /// <summary>
        /// One mark per clip, by index. Each play makes a new mixer, so a replay calls again.
        /// </summary>
        readonly bool[] _isCalled = new bool[inputCount];

        public override void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs)
        {
            for (var i = 0; i < inputs.Length; i++)
            {
                // Only the start counts, not the weight: with start 2, a step from 1.9 to 2.3
                // gives about 0.3, and the call is made.
                if (_isCalled[i] || inputs[i].Time < 0)
                    continue;
                // Marked before the call, so that a method that throws is not called again every
                // frame.
                _isCalled[i] = true;
                Call(bound, (string)inputs[i].Behaviour);
            }
        }

        static void Call(EngineObject? bound, string method)
        {
            // A track bound to nothing, or to something other than a scene object, stays silent.
            if (bound is not SceneObject o)
                return;
            foreach (var component in o.Components)
            {
                if (component.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public, []) is not { } found)
                    continue;
                // The first component that has the method gets the call; later ones do not.
                found.Invoke(component, null);
                return;
            }
            Log.Error($"\"{o.Path}\" has no component with a public method {method} without parameters.", o);
        }
    }
}

/// <summary>A call, made at the start of the clip.</summary>
[Authored]
public sealed class SignalClip : TimelineClip
{
    [Authored] string _method = "";

    public string Method { get => _method; set => _method = value; }

    /// <summary>
    /// Read when play begins, so a name changed meanwhile counts from the next play.
    /// </summary>
    protected internal override object CreateBehaviour() => _method;
}
