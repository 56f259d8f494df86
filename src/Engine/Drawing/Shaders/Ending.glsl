
// Follows every fragment stage, whose "main" is called Shade by now.
#undef main
void main()
{
    Shade();
#if defined(OPAQUE)
    Result.a = 1.0;
#elif defined(SHOWS_DRAWN)
    Result.a = min(Result.a, 1.0);
    Result.rgb *= Result.a;
#endif
}
