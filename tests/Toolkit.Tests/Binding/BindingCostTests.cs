/*
 * Measures the memory allocated when many texts share one number, once while the number changes
 * and once while half of the texts are destroyed.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class BindingCostTests : BindingTest
{
    [Fact]
    public void A_number_that_a_thousand_texts_show_allocates_only_its_new_text()
    {
        var coins = new IntProperty(100_000);
        var last = Place;
        for (int i = 0; i < 1000; i++)
        {
            last = new SceneObject("Text", Place.Transform, typeof(RectTransform), typeof(Text), typeof(TextBinding));
            last.Get<TextBinding>()!.Path = "Value";
        }
        Target.Value = coins;
        // The texts wake only now, with path and property in place.
        Place.SetActive(true);

        // Both numbers have six digits, so their strings are equally large. A thousand texts may
        // together cost one such string.
        long textBytes = AllocatedBytes(() => 123_456.ToString());
        Assert.Equal(textBytes, AllocatedBytes(() => coins.Value++));
        Assert.Equal(coins.Value.ToString(), last.Get<Text>()!.Content);
    }

    [Fact]
    public void Views_leave_a_shared_number_without_a_copy_of_those_that_stay()
    {
        var labels = new SceneObject[2000];
        for (int i = 0; i < labels.Length; i++)
        {
            labels[i] = new("Text", Place.Transform, typeof(RectTransform), typeof(Text), typeof(TextBinding));
            labels[i].Get<TextBinding>()!.Path = "Value";
        }
        Target.Value = new IntProperty();
        Place.SetActive(true);

        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < labels.Length; i += 2)
            labels[i].Get<TextBinding>()!.DestroyNow();
        // Allows about 1000 bytes for each of the 1000 removals. Copying the references to at
        // least 1000 remaining texts, 8 bytes each, would exceed 8 MB in total.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000_000);
    }
}
