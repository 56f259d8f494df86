/*
 * Holds one node of a resource tree: a name, an id, text properties and an ordered list of
 * children. New nodes come from CreateChildObject, which takes the id from the owning CResScript2
 * and enters the child in that script's map. Loaders fill nodes through the setters, and readers
 * such as CFileManager query them through IResObject2. Numbers are stored as text and parsed at
 * every request.
 */
using System.Globalization;

namespace datatools;

public class CResObject2 : IResObject2
{
    string m_strObjName = "";
    uint m_iID;
    CResObject2? m_oParentObj;
    CResScript2 m_oScript = null!; // set before the object is handed out
    readonly List<CResObject2> m_lsChildren = [];
    readonly Dictionary<string, string> m_mapProperty = [];

    public virtual string GetObjectName() => m_strObjName;
    public virtual uint GetID() => m_iID;
    public virtual int GetSubObjectCount() => m_lsChildren.Count;
    /// <summary>
    /// Names needn't be unique among siblings; the first match in list order is returned, or null.
    /// </summary>
    public virtual IResObject2? GetSubObjectByName(string strObjectName) => m_lsChildren.Find(child => child.m_strObjName == strObjectName);
    public virtual IResObject2? GetSubObjectByIndex(int iIndex) => iIndex >= 0 && iIndex < m_lsChildren.Count ? m_lsChildren[iIndex] : null;

    public virtual string GetPropertyString(string strPropertyName, string strDefaultVal) =>
        m_mapProperty.GetValueOrDefault(strPropertyName, strDefaultVal);

    /// <summary>
    /// The default replaces only a missing property. Text that is empty, not a whole number or too
    /// large for an int throws, while " -5 " gives -5. The invariant culture keeps the result
    /// independent of the machine's settings.
    /// </summary>
    public virtual int GetPropertyInt(string strPropertyName, int iDefaultValue) =>
        m_mapProperty.TryGetValue(strPropertyName, out string? text) ? int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture)
            : iDefaultValue;

    public virtual void SetObjectName(string strObjName) => m_strObjName = strObjName;

    /// <summary>
    /// Needs the script to be set, as the id comes from there. The child inherits the script, so it
    /// can have children in turn.
    /// </summary>
    public virtual CResObject2 CreateChildObject()
    {
        CResObject2 child = new() { m_iID = m_oScript.AllocNodeID(), m_oParentObj = this, m_oScript = m_oScript };
        m_lsChildren.Add(child);
        m_oScript.RegisterNode(child.m_iID, child);
        return child;
    }

    /// <summary>False for the two keys that carry an object's own id and name.</summary>
    public virtual bool SetPropertyString(string strPropertyName, string strValue)
    {
        if (CReserveKey.IsReserveKey(strPropertyName)) return false;
        // A repeated name overwrites the earlier value.
        m_mapProperty[strPropertyName] = strValue;
        return true;
    }

    public virtual void ClearAllPropertys() => m_mapProperty.Clear();
    public virtual void ClearAllChildren() => m_lsChildren.Clear();

    public void SetScript(CResScript2 oScript) => m_oScript = oScript;
    public void SetParentObj(CResObject2? oParentObj) => m_oParentObj = oParentObj;
    /// <summary>
    /// Changes only the object. The script's map still has the old id until the tree is registered
    /// again.
    /// </summary>
    public void SetID(uint iID) => m_iID = iID;

    internal IReadOnlyList<CResObject2> Children => m_lsChildren;
}

public static class CReserveKey
{
    public const string NodeID = "_r_nid_", NodeName = "_r_nname_";

    public static bool IsReserveKey(string strKey) => strKey is NodeID or NodeName;
}
