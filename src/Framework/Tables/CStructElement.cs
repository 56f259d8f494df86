/*
 * Describes the layout of records: a struct is an ordered list of fields, and each field points to
 * the element for its type, which may be a base type or another struct. The two interfaces are the
 * read-only view, while the classes add the setters by which CStructElementMgr fills them. A
 * single element class serves both kinds, told apart by its base type ID.
 */
namespace datatools.DataCenterLite;

public interface IStructElement
{
    string GetName();
    int GetFieldCount();
    /// <summary>
    /// Null when the index is out of range.
    /// </summary>
    IStructFieldElement? GetFieldByIndex(int iIndex);
    IStructFieldElement? GetFieldByName(string strFieldName);
    bool IsBaseType();
    EN_DATATYPE_ID GetBaseTypeID();
}

public interface IStructFieldElement
{
    string GetName();
    IStructElement GetFieldTypeElement();
    /// <summary>0 for a single value, otherwise the length of a fixed array.</summary>
    int GetCountProperty();
    bool IsPointerType();
}

/// <summary>A type of record fields: a struct with fields in record order, or a base type without any.</summary>
public class CStructElement : IStructElement
{
    string m_strName = "";
    readonly List<CStructFieldElement> m_arrField = [];
    /// <summary>
    /// The end value of the enum marks a struct; SetBaseTypeID with any other value turns the
    /// element into a base type.
    /// </summary>
    EN_DATATYPE_ID m_enBaseTypeID = EN_DATATYPE_ID.en_DATATYPE_MAX;

    /// <summary>
    /// A base type answers with its C# name and ignores the one given to SetName, so the result can
    /// differ from the key under which CStructElementMgr stores it.
    /// </summary>
    public virtual string GetName() => IsBaseType() ? CBasetype.GetCSTypeName(m_enBaseTypeID) : m_strName;
    public virtual int GetFieldCount() => m_arrField.Count;
    public virtual IStructFieldElement? GetFieldByIndex(int iIndex) => iIndex >= 0 && iIndex < m_arrField.Count ? m_arrField[iIndex] : null;
    public virtual IStructFieldElement? GetFieldByName(string strFieldName) => m_arrField.Find(field => field.GetName() == strFieldName);
    public virtual bool IsBaseType() => m_enBaseTypeID != EN_DATATYPE_ID.en_DATATYPE_MAX;
    public virtual EN_DATATYPE_ID GetBaseTypeID() => m_enBaseTypeID;

    /// <summary>False when there is a field of that name.</summary>
    public bool AddField(CStructFieldElement pFieldElement)
    {
        // Names are compared only at this moment, so a field needs its name before it is added.
        if (GetFieldByName(pFieldElement.GetName()) != null) return false;
        m_arrField.Add(pFieldElement);
        return true;
    }

    public void SetName(string strName) => m_strName = strName;
    public void SetBaseTypeID(EN_DATATYPE_ID enBaseTypeID) => m_enBaseTypeID = enBaseTypeID;
}

public class CStructFieldElement : IStructFieldElement
{
    string m_strName = "";
    IStructElement m_pFieldType = null!; // set before the field is added to its struct
    /// <summary>
    /// Also -1 for a dynamic array, whose length is stored with the data.
    /// </summary>
    int m_iCountProperty;
    bool m_bIsPointer;

    public virtual string GetName() => m_strName;
    public virtual IStructElement GetFieldTypeElement() => m_pFieldType;
    public virtual int GetCountProperty() => m_iCountProperty;
    public virtual bool IsPointerType() => m_bIsPointer;

    public void SetName(string strName) => m_strName = strName;
    public void SetFieldTypeElement(IStructElement pFieldType) => m_pFieldType = pFieldType;
    public void SetCountProperty(int iCountProperty) => m_iCountProperty = iCountProperty;
    public void SetAsPointer(bool bIsPointer) => m_bIsPointer = bIsPointer;
}
