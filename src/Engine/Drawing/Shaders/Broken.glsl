// Stands in for shaders that can't be compiled, and is hard to overlook.
void main()
{
    Result = vec4(1.0, 0.0, 1.0, 1.0);
}
