using Engine;

namespace Binding;

/// <summary>Lets the button on its object ask for a sound.</summary>
public class AudioClipCommandBinding : ButtonBinding<AudioClipCommand>
{
    public EventReference Clip;

    protected override void Click(AudioClipCommand command) => command.Invoke(Clip);
}
