/*
 * Turns a script file's bytes into an XmlDocument, then copies XML elements into a CResObject2
 * tree. LoadFromFile reads through the given file system, lets CResScriptFileEncrypt undo the
 * container and parses the result. The two accessors walk an element and its children recursively,
 * creating one child object per element. The tagged form takes an object's name and ID from
 * reserved attributes, the plain form takes the name from the element itself and sets no ID.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Xml;

namespace datatools;

/// <summary>Reads a resource script's file, encrypted or not, into an XML document.</summary>
public class CResScriptSerializer
{
    // Scripts arrive with downloaded content: no document types, and nothing fetched from elsewhere.
    static readonly XmlReaderSettings settings = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <summary>
    /// Not cleared by a successful load, so it is meaningful only after LoadFromFile has returned
    /// null.
    /// </summary>
    string m_strLastError = "";

    public string GetLastError() => m_strLastError;

    public XmlDocument? LoadFromFile(string strFile, IExternalFileSystem? pFileSystem, out bool bNeedDecrypt)
    {
        bNeedDecrypt = false;
        if (pFileSystem == null) return Fail("pFileSystem == null");
        if (pFileSystem.ReadAllBytes(strFile) is not { } bytes) return Fail(pFileSystem.GetLastError());

        // Input that isn't encrypted also counts as success but leaves decrypted null, which is
        // why the parser below falls back to the bytes as read.
        if (!new CResScriptFileEncrypt().Decrypt(out bNeedDecrypt, out byte[]? decrypted, bytes))
            return Fail($"解密文件时发生错误.   file:{strFile}");
        try
        {
            XmlDocument document = new() { XmlResolver = null };
            using XmlReader reader = XmlReader.Create(new MemoryStream(decrypted ?? bytes), settings);
            document.Load(reader);
            return document;
        }
        catch (XmlException e)
        {
            // Only malformed XML, a prohibited document type included, becomes a null result here;
            // other exceptions reach the caller.
            return Fail(e.Message);
        }

        XmlDocument? Fail(string reason)
        {
            m_strLastError = reason;
            return null;
        }
    }
}

/// <summary>One element of the tagged form.</summary>
public class CXMLNodeAccessor(XmlElement m_oElement)
{
    public bool IsResScriptXML() => m_oElement.GetAttribute("magic") == "rs100";
    public CXMLNodeAccessor? GetFirstChild() => m_oElement.FirstChild is XmlElement child ? new(child) : null;
    public uint GetMaxNodeID() => m_oElement.HasAttribute("maxobjid") ? Number(m_oElement.GetAttribute("maxobjid")) : 0;

    public void AssignToResObject(CResObject2 oDstResObject)
    {
        // Throws a catchable exception when nesting gets too deep, where a real stack overflow
        // would end the process.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        oDstResObject.SetObjectName(m_oElement.GetAttribute(CReserveKey.NodeName));
        // A missing ID attribute reads as empty text, which Number rejects with a FormatException,
        // so each tagged element needs one.
        oDstResObject.SetID(Number(m_oElement.GetAttribute(CReserveKey.NodeID)));
        foreach (XmlAttribute attribute in m_oElement.Attributes) oDstResObject.SetPropertyString(attribute.Name, attribute.Value);
        // The children end at the first node that is no element, be it a comment.
        for (XmlElement? child = m_oElement.FirstChild as XmlElement; child != null; child = child.NextSibling as XmlElement)
            new CXMLNodeAccessor(child).AssignToResObject(oDstResObject.CreateChildObject());
    }

    static uint Number(string text) => uint.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
}

/// <summary>One element of the plain form.</summary>
public class CRawXMLNodeAccessor(XmlElement m_pElement)
{
    public void AssignToResObject(CResObject2 pDstResObject)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        pDstResObject.SetObjectName(m_pElement.Name);
        foreach (XmlAttribute attribute in m_pElement.Attributes) pDstResObject.SetPropertyString(attribute.Name, attribute.Value);
        // Comments and text between elements are skipped here, whereas the tagged form stops at
        // them.
        foreach (XmlElement child in m_pElement.ChildNodes.OfType<XmlElement>())
            new CRawXMLNodeAccessor(child).AssignToResObject(pDstResObject.CreateChildObject());
    }
}
