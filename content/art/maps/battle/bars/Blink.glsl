// Comes and goes while the switch is on.
#pragma property _Color 1 1 1 1
#pragma property _UseUIBlink 0
#pragma keywords UI_BLINK
uniform vec4 _Color;

void main()
{
    Result = MainColor() * Color * _Color;
#ifdef UI_BLINK
    Result.a *= 0.5 - 0.5 * cos(_Time.x * 8.0);
#endif
}
