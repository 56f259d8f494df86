/*
 * Keeps a dictionary from type name to CStructElement. The constructor fills in the base types and
 * their array structs, then LoadStruct adds the structs described by a resource tree, one per
 * child node, with AddFields resolving each field's type by name in the same dictionary. Failures
 * return false and leave their reason in GetLastError.
 */
using System.Globalization;

namespace datatools.DataCenterLite;

/// <summary>All types of a data set by name: base types, dynamic arrays of them, and the structs that the data set defines.</summary>
public class CStructElementMgr
{
    readonly Dictionary<string, CStructElement> m_mapStructDef = [];
    string m_strLastError = "";

    public CStructElementMgr()
    {
        // The base types have to be in the dictionary before the loop below, which looks up int32
        // and each element type there.
        for (EN_DATATYPE_ID id = EN_DATATYPE_ID.en_DATATYPE_MIN; id < EN_DATATYPE_ID.en_DATATYPE_MAX; id++)
        {
            CStructElement type = new();
            type.SetName(CBasetype.GetOrmTypeName(id));
            type.SetBaseTypeID(id);
            m_mapStructDef.Add(CBasetype.GetOrmTypeName(id), type);
        }
        foreach (string element in (ReadOnlySpan<string>)["int8", "uint8", "int16", "uint16", "int32", "uint32", "int64", "uint64", "float",
            "double"])
        {
            CStructElement type = new();
            // int8 gives TInt8Array and uint16 gives TUint16Array. The invariant culture matters:
            // under Turkish rules the i would become a dotted capital and the name would no longer
            // match.
            type.SetName("T" + char.ToUpper(element[0], CultureInfo.InvariantCulture) + element[1..] + "Array");
            type.AddField(Field("count", m_mapStructDef["int32"], 0, false));
            type.AddField(Field("data", m_mapStructDef[element], 0, true));
            m_mapStructDef.Add(type.GetName(), type);
        }
    }

    public IStructElement? GetStructByName(string strStructName) => m_mapStructDef.GetValueOrDefault(strStructName);
    public string GetLastError() => m_strLastError;

    /// <summary>Fields may only use types that stand before their struct.</summary>
    public bool LoadStruct(IResObject2? pStructInfoNode)
    {
        // Structs added before a failure stay in the dictionary, so loading the same node again
        // stops at the first of them as already defined.
        if (pStructInfoNode == null) return Fail("pStructInfoNode == null");
        for (int i = 0; i < pStructInfoNode.GetSubObjectCount(); i++)
        {
            IResObject2 node = pStructInfoNode.GetSubObjectByIndex(i)!;
            string name = node.GetObjectName();
            if (m_mapStructDef.ContainsKey(name)) return Fail($"{name}  定义已经存在");
            CStructElement type = new();
            type.SetName(name);
            if (!AddFields(type, node)) return false;
            // Added only once its fields are complete, so a struct can't have a field of its own
            // type.
            m_mapStructDef.Add(name, type);
        }
        return true;
    }

    bool AddFields(CStructElement owner, IResObject2 node)
    {
        for (int i = 0; i < node.GetSubObjectCount(); i++)
        {
            IResObject2 description = node.GetSubObjectByIndex(i)!;
            string name = description.GetPropertyString("NAME", "");
            if (name == "") return Fail($"{owner.GetName()} 结构中, 第{i}个字段的名称为空");

            // Text that is no whole number throws here rather than ending in Fail.
            int count = description.GetPropertyInt("FIELD_COUNT", 1);
            string typeName = description.GetPropertyString("FIELD_TYPE", "");
            if (GetStructByName(typeName) is not { } type) return Fail($"{owner.GetName()}.{name} 数据类型异常,  Type:{typeName}  ");

            // A count of 1, also the default, is stored as 0 for a single value; 5 stays 5 for a
            // fixed array, and -1 stays -1 for a dynamic one.
            CStructFieldElement field = Field(name, type, count == 1 ? 0 : count, description.GetPropertyInt("IS_POINTER", 0) != 0);
            // Fails when the struct already has a field of this name.
            if (!owner.AddField(field)) return Fail($"{owner.GetName()}.{name} ({typeName})无法添加到结构定义中, 请联系开发人员查证.");
        }
        return true;
    }

    static CStructFieldElement Field(string name, IStructElement type, int count, bool pointer)
    {
        CStructFieldElement field = new();
        field.SetName(name);
        field.SetFieldTypeElement(type);
        field.SetCountProperty(count);
        field.SetAsPointer(pointer);
        return field;
    }

    bool Fail(string reason)
    {
        m_strLastError = reason;
        return false;
    }
}
