using Engine;

namespace Binding;

/// <summary>The button on its object asks for a sound.</summary>
public class AudioClipCommandBinding : ButtonBinding<AudioClipCommand>
{
    public EventReference Clip;

    protected override void Click(AudioClipCommand command) => command.Invoke(Clip);
}
