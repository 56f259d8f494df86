/*
 * Follows a touched button through its pulse, the short growth of its scale, and through the
 * callbacks for the touch and for the pulse's end, with time stepped by hand.
 */
using Engine;
using Ostra.Common;

namespace Framework.Tests;

public class SelectableObjectTests
{
    [Fact]
    public void A_second_touch_starts_the_pulse_anew_and_the_end_is_told_once()
    {
        using World world = new();
        SceneObject place = new("button");
        // A scale other than 1 shows that the pulse keeps to the object's own size.
        place.Transform.LocalScale = new(2f);
        SelectableObjectBase button = place.Add<SelectableObjectBase>();
        button.ObjectId = 7;
        List<string> told = [];
        button.onTouchedDown = id => told.Add("down " + id);
        button.OnTouched();
        world.Step(0.03);
        Assert.Equal(new(2f), place.Transform.LocalScale); // no pulse without somebody who waits for its end

        button.onTouch = id => told.Add("end " + id);
        button.OnTouched();
        world.Step(0.05);
        Assert.True(place.Transform.LocalScale.X > 2.3f);
        button.OnTouched();
        // The new pulse starts from 2 again, not from the enlarged scale.
        Assert.True(place.Transform.LocalScale.X < 2.25f);
        for (int i = 0; i < 10; i++) world.Step(0.05);
        Assert.Equal(new(2f), place.Transform.LocalScale);
        Assert.Equal(["down 7", "down 7", "down 7", "end 7"], told);
    }
}
