/*
 * Covers two rendering helpers in a small world without a page. SpriteUVTranslate has to hand a
 * sprite's place in its texture to the renderer's properties, and ShaderCollectionWarmUp has to
 * prefer shaders held by a component over the engine's. Both tests step the world once after
 * adding the component, before they look at the result.
 */
using System.Numerics;
using Engine;
using Ostra.Render;
using Render;

namespace Framework.Tests;

public sealed class ShaderHelperTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    [Fact]
    public void A_material_learns_where_its_sprite_lies_and_keeps_its_other_values()
    {
        SpriteRenderer renderer = new SceneObject("flag").Add<SpriteRenderer>();
        renderer.Sprite = new(new(256, 512), new(64, 128, 32, 32), default);
        PropertyBlock values = new();
        values.SetFloat("_Wind", 3);
        renderer.SetProperties(values);
        renderer.SceneObject.Add<SpriteUVTranslate>();
        world.Step(0.01);

        renderer.GetProperties(values);
        // Position and size are divided by the texture's: 64/256, 128/512, 32/256 and 32/512.
        Assert.Equal(new Vector4(0.25f, 0.25f, 0.125f, 0.0625f), values.GetVector("_Rect"));
        Assert.Equal(3, values.GetFloat("_Wind"));
    }

    [Fact]
    public void Shaders_that_are_held_come_before_those_of_the_engine()
    {
        Assert.Same(Shader.Find("Unlit"), ShaderCollectionWarmUp.Find("Unlit"));
        Shader own = new("Unlit", "void main() { Result = MainColor(); }");
        world.Drawing.Shaders.Clear();
        ShaderCollectionWarmUp holder = new SceneObject("shaders").Add<ShaderCollectionWarmUp>();
        // The empty entry stands first, so the search must pass over it to reach the shader
        // behind.
        holder.m_Shaders = [null, own];
        world.Step(0.01);
        Assert.Same(own, ShaderCollectionWarmUp.Find("Unlit"));
        Assert.Null(ShaderCollectionWarmUp.Find("nowhere"));
    }
}
