/*
 * Loads a resource script into a tree of CResObject2 and hands out the ids for its nodes.
 * LoadResScript gets the parsed document from CResScriptSerializer, notes the declared encoding
 * and passes the document to __LoadResScript, which recognises the form and fills the root. For
 * the tagged form the id map is then rebuilt from the finished tree, with a check of every id. The
 * root object stays the same across loads, and only its content is replaced.
 */
using System.Runtime.CompilerServices;
using System.Xml;

namespace datatools;

public enum ENCODE_MODE { enAnsi, enUtf8 }

/// <summary>
/// Loads two forms of XML: the tagged form gives every object its id and name by attributes, the plain form takes the
/// element tags as names. The script owns the tree; its map finds objects by id.
/// </summary>
public class CResScript2 : IResScript2
{
    /// <summary>
    /// Highest id in use; AllocNodeID counts up from it, so with a start id of 0 the first child
    /// gets 1.
    /// </summary>
    uint m_dwMaxNodeID;
    readonly Dictionary<uint, CResObject2> m_mapAllObjects = [];
    string m_strLastError = "";
    ENCODE_MODE m_enFileEncode = ENCODE_MODE.enAnsi;
    bool m_bEncrypt;
    readonly CResObject2 m_pRootObject = new();

    public CResScript2(uint dwStartID)
    {
        m_pRootObject.SetID(dwStartID);
        m_pRootObject.SetObjectName("root");
        m_pRootObject.SetScript(this);
        m_dwMaxNodeID = dwStartID;
        m_mapAllObjects.Add(dwStartID, m_pRootObject);
    }

    public ENCODE_MODE FileEncode => m_enFileEncode;
    public bool Encrypted => m_bEncrypt;

    public bool LoadResScript(string strFileName, IExternalFileSystem? pFileSystem)
    {
        CResScriptSerializer reader = new();
        // The encryption flag is set by this call, so Encrypted speaks of the latest load.
        XmlDocument? document = reader.LoadFromFile(strFileName, pFileSystem ?? new CDefaultFileSystem(), out m_bEncrypt);
        if (document == null)
        {
            m_strLastError = reader.GetLastError();
            return false;
        }
        // The document is already decoded, so this only records the mode. No declaration counts as
        // UTF-8, but one that names another encoding, or none, counts as ANSI.
        bool ansi = document.FirstChild is XmlDeclaration declaration
            && !declaration.Encoding.Equals("utf-8", StringComparison.OrdinalIgnoreCase);
        try
        {
            return __LoadResScript(document, ansi ? ENCODE_MODE.enAnsi : ENCODE_MODE.enUtf8);
        }
        catch (InsufficientExecutionStackException)
        {
            m_strLastError = "脚本结点嵌套过深: " + strFileName;
            return false;
        }
    }

    public IResObject2 GetResObjectRoot() => m_pRootObject;
    public string GetLastError() => m_strLastError;

    internal uint AllocNodeID() => ++m_dwMaxNodeID;
    internal void RegisterNode(uint dwNodeID, CResObject2 oResObj) => m_mapAllObjects.Add(dwNodeID, oResObj);

    bool __LoadResScript(XmlDocument pXmlDoc, ENCODE_MODE enFileEncode)
    {
        m_enFileEncode = enFileEncode;
        // The root is emptied before the new content is examined, so a failed load doesn't bring
        // the old tree back.
        m_pRootObject.ClearAllChildren();
        m_pRootObject.ClearAllPropertys();

        XmlElement element = pXmlDoc.DocumentElement!; // the parser refuses a document without one
        CXMLNodeAccessor tagged = new(element);
        if (!tagged.IsResScriptXML())
        {
            new CRawXMLNodeAccessor(element).AssignToResObject(m_pRootObject);
            return true;
        }

        // In the tagged form the document element is only a wrapper that knows the highest id; the
        // tree itself starts at its first child.
        if (tagged.GetFirstChild() is not { } root)
        {
            m_strLastError = "RootElement 结点为null, 脚本文件已经损坏. 如果不是手工编辑文件, 请联系开发人员.";
            return false;
        }
        root.AssignToResObject(m_pRootObject);
        // Must precede RegisterTree, which refuses ids above it. Later children continue from
        // here: after a maximum of 12 the next one gets 13.
        m_dwMaxNodeID = tagged.GetMaxNodeID();
        // Children are registered on creation under a provisional id, so the map is emptied and
        // filled again from the ids the nodes have now.
        m_mapAllObjects.Clear();
        return RegisterTree(m_pRootObject);
    }

    /// <summary>
    /// Enters a node before its children and stops at the first bad id, which leaves the map
    /// incomplete and makes the load fail.
    /// </summary>
    bool RegisterTree(CResObject2 node)
    {
        // Recursion goes as deep as the XML is nested, so the remaining stack is checked at every
        // level; LoadResScript turns the exception into an error text.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (m_mapAllObjects.ContainsKey(node.GetID())) m_strLastError = $"注册结点时发现重复的ObjID: {node.GetID()}";
        else if (node.GetID() > m_dwMaxNodeID) m_strLastError = $"注册结点时ID产生异常,  ObjID: {node.GetID()}     MaxObjID:{m_dwMaxNodeID} ";
        else
        {
            m_mapAllObjects.Add(node.GetID(), node);
            return node.Children.All(RegisterTree);
        }
        return false;
    }
}
