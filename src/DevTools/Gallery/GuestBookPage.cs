using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: a long list of rows of all sizes, which grows at its end.</summary>
public sealed class GuestBookPage : BaseBindingBehaviourTarget
{
    enum Writer { Guest, Staff }

    sealed class Entry : BaseListElementData
    {
        readonly EnumProperty<Writer> _writer = new();
        readonly StringProperty _name = new();
        readonly StringProperty _face = new();
        readonly StringProperty _words = new();

        public Entry() { }

        public Entry(int number)
        {
            bool isAnswer = number % 4 == 3;
            _writer.Value = isAnswer ? Writer.Staff : Writer.Guest;
            _name.Value = _names[number * 5 % _names.Length];
            _face.Value = _faces[number % _faces.Length];
            _words.Value = isAnswer ? _answers[number / 4 % _answers.Length] : _praise[number * 3 % _praise.Length];
        }
    }

    static readonly string[] _names = ["Amelia", "Old Tom", "Ms. Brand", "Yuri", "Chloé", "The twins", "Dr. Wren"];
    static readonly string[] _faces = ["icon-smile", "icon-love", "icon-calm", "icon-neutral"];

    static readonly string[] _praise =
    [
        "Best waffles in town!",
        "I came for the coffee and stayed for the cake. Then for another coffee. And then it was evening.",
        "The waiter ran so fast that my juice was still cold.",
        "Lovely.",
        "My grandchildren ask every Sunday whether we will come again, and every Sunday I say: only if you wash your hands. "
            + "They have never been so clean.",
    ];

    static readonly string[] _answers =
    [
        "Thank you! Come again soon.",
        "We have told the cook. She blushed, burnt a waffle and gave it to the dog, who also thanks you.",
    ];

    readonly ListProperty<Entry> _entries = new();

    [DrawnAs("gallery/guest-book")]
    static void Open() => Assets.Template("templates/gallery/guest-book")!.Copy();

    protected override void OnWake() => _entries.Fill(200, static i => new Entry(i));

    protected override void OnStart()
    {
        _entries.ScrollTo(_entries.Count - 1, 0);
        Run(Write());
    }

    IEnumerator Write()
    {
        while (true)
        {
            yield return Pause.Seconds(2);
            _entries.Add(new Entry(_entries.Count));
        }
    }
}
