/*
 * Releases a live marker to the pool and empties the caller's field, so a repeated call releases
 * nothing.
 */
using System.Numerics;
using Ostra.Base;

namespace Ostra.Game;

static class Marker
{
    public static void GiveBack(ref Transform? marker)
    {
        if (marker) GameObjectPool.Release(marker.SceneObject);
        marker = null;
    }
}
