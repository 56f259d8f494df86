/*
 * Adds only an empty Init to what WembricDogface does.
 */
namespace Kestrin;

public class ZelmPlayerDogface : WembricDogface
{
    public void Init() { }
}
