// An image as it is.
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZTest 8

void main()
{
    Result = texture(_MainTex, UV);
}
