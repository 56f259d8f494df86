/*
 * Writes its value in the form that ToolMgr's AcCoin returns.
 */
namespace DovrikEnter;

public class AnimText : AnimText<AnimText>
{
    protected override string Write(long value) => ToolMgr.Instance.AcCoin(value);
}
