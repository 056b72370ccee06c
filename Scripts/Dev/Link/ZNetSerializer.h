#pragma once
#include "Dev/Link/ZNetGraph.h"
#include "Dev/Link/ZNetValues.h"
#include "Save/Stream/BinaryReader.h"
#include "Save/Stream/BinaryWriter.h"

// Writes and reads the values of the inspection link, each behind a code for its type. Objects and lists are numbered from 2 as
// they first appear, and after that only their number is sent. One serializer serves one operation. Failures raise GameError.
class NOT_INSPECTED ZNetSerializer {
public:
    enum class eNetType : uint8_t {
        Invalid,
        Byte,
        Int16,
        Int32,
        Int64,
        UInt16,
        UInt32,
        UInt64,
        Float,
        Double,
        Bool,
        String,
        DateTime,
        Array,
        List,
        Object,
        Vector2,
        Vector3,
        Vector4,
        Color,
        Matrix,
        Quaternion,
        Function,
        IntPtr,
        UIntPtr,
        Bounds,
        Rect
    };
    static constexpr int NULL_ID = 0;

    // Remembers which number each object of one stream has.
    class NOT_INSPECTED ZNetRefMarker {
    public:
        static constexpr int START_ID = 1; // never written; when it is read, a new value follows

        void Clear() { *this = {}; }
        int Mark(const AnyValue& object);
        int GetId(const AnyValue& object) const; // returns 0 for an object without a number
        AnyValue GetObject(int id) const;

    private:
        int NextRefId = START_ID;
        std::unordered_map<int, AnyValue> LookupById;
        std::unordered_map<std::string, int> LookupByObject; // by identity
    };

    ZNetRefMarker Marker;
    ZNetGraph SerializationGraph;
    std::string ContextGrep; // only members that match are written
    std::string Log;         // a line for each value, for the report of a failure

    void Serialize(BinaryWriter& writer, const TypeDesc* targetType, const AnyValue& targetValue, std::string_view grep = {});
    ZNetGraph GetGraphClone() const { return SerializationGraph; }

    // Fills the object that instance holds, if it holds one. Returns false if an unknown code has ended the reading. The bytes
    // may come from anywhere: they can only make plain objects of the game, and lists of types that a console may see.
    bool Deserialize(BinaryReader& reader, AnyValue& instance);

    // ---- Pieces of the format

    static void WriteId(BinaryWriter& writer, int id) { WriteCount(writer, size_t(id)); }
    static int ReadId(BinaryReader& reader) { return reader.Read<uint16_t>(); }
    static void WriteCount(BinaryWriter& writer, size_t count); // raises an error above 65,535
    static size_t ReadCount(BinaryReader& reader);              // raises an error if fewer bytes are left
    static void WriteType(BinaryWriter& writer, const TypeDesc& type);
    static const TypeDesc* ReadType(BinaryReader& reader);
    static void WriteObjectToString(BinaryWriter& writer, const AnyValue& value);
    static void WriteVector2(BinaryWriter& writer, const Vec2& value) { WriteFloats(writer, value); }
    static void WriteVector3(BinaryWriter& writer, const Vec3& value) { WriteFloats(writer, value); }
    static void WriteVector4(BinaryWriter& writer, const Vector4& value) { WriteFloats(writer, value); }
    static void WriteColor(BinaryWriter& writer, const Color& value) { WriteFloats(writer, value); }
    static void WriteQuaternion(BinaryWriter& writer, const Quaternion& value) { WriteFloats(writer, value); }
    static void WriteMatrix(BinaryWriter& writer, const Matrix4x4& value) { WriteFloats(writer, value); }
    static void WriteBounds(BinaryWriter& writer, const Bounds& value);
    static void WriteRect(BinaryWriter& writer, const Rect& value);
    static Vec2 ReadVector2(BinaryReader& reader) { return ReadFloats<Vec2>(reader); }
    static Vec3 ReadVector3(BinaryReader& reader) { return ReadFloats<Vec3>(reader); }
    static Vector4 ReadVector4(BinaryReader& reader) { return ReadFloats<Vector4>(reader); }
    static Color ReadColor(BinaryReader& reader) { return ReadFloats<Color>(reader); }
    static Quaternion ReadQuaternion(BinaryReader& reader) { return ReadFloats<Quaternion>(reader); }
    static Matrix4x4 ReadMatrix(BinaryReader& reader) { return ReadFloats<Matrix4x4>(reader); }
    static Bounds ReadBounds(BinaryReader& reader);
    static Rect ReadRect(BinaryReader& reader);
    // Returns true if no content follows: the value is nothing, or one that was sent before.
    bool TryReadReference(BinaryReader& reader, AnyValue& instance, int& id) const;

    static AnyValue CreateEmptyInstance(const TypeDesc& type) { return ZintReflectionExtensions::EmptyInstance(type); }
    static AnyValue CreateCtorInstance(const TypeDesc& type) { return ZintReflectionExtensions::ActivatorInstance(type); }
    static AnyValue CreateCtorInstance(const TypeDesc& sequenceType, size_t length);
    static ZNetVar* FindVar(List<ZNetVar>& members, std::string_view name);
    static bool IsList(const TypeDesc& type) { return type.Kind == TypeKind::List; }
    static const TypeDesc* GetSequenceElementType(const TypeDesc& type)
    {
        return ZintReflectionExtensions::GetSqeuenceElementType(type);
    }
    static const TypeDesc* GetListElementType(const TypeDesc& type) { return ZintReflectionExtensions::GetListElementType(type); }
    template <class T> static bool IsOfType(const TypeDesc& type) { return ZintReflectionExtensions::IsA<T>(type); }

private:
    template <class T> using Floats = std::array<float, sizeof(T) / sizeof(float)>;
    template <class T> static void WriteFloats(BinaryWriter& writer, const T& value)
    {
        for (const float number : std::bit_cast<Floats<T>>(value))
            writer.Write(number);
    }
    template <class T> static T ReadFloats(BinaryReader& reader)
    {
        Floats<T> numbers;
        for (float& number : numbers)
            number = reader.Read<float>();
        return std::bit_cast<T>(numbers);
    }

    void Begin(std::string_view grep);
    List<ZNetVar> GetVarsToSerialize(const TypeDesc& type, std::string_view memberGrep) const;

    void SerializeInternal(
        BinaryWriter& writer, const TypeDesc& type, const AnyValue& value, std::string_view memberGrep, int depth);
    void SerializeIList(BinaryWriter& writer, const TypeDesc& type, const AnyValue& list, int depth);
    void SerializeObject(
        BinaryWriter& writer, const TypeDesc& type, const AnyValue& value, std::string_view memberGrep, int depth);
    bool TryWriteReference(BinaryWriter& writer, const AnyValue& value) const;
    void RegisterInGraph(const AnyValue& value, const TypeDesc& type, int id, List<ZNetVar> members);

    bool DeserializeInternal(BinaryReader& reader, AnyValue& instance, int depth);
    bool DeserializeIList(BinaryReader& reader, AnyValue& instance, TypeKind kind, int depth);
    bool DeserializeObject(BinaryReader& reader, AnyValue& instance, int depth);
    void CountCopy(const AnyValue& value);

    size_t copiedElements = 0;
};
