/*
 * Writes three kinds of message as binary frames and reads them back, as a yardstick for the
 * generated codecs. A frame is a length of four bytes, a type number of two and then the bare
 * fields, all little-endian. Write fills a frame through Writer, while Read takes the body without
 * the length and goes through it with Reader. No field is named on the wire, so both sides must
 * keep the same order and widths: a change to one needs the same change in the other. Field
 * updates also carry a tag that tells which class follows.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using NetworkMessage;
using OBase.Network;

namespace Tests.Benchmarks.Wire;

/// <summary>A codec as one would write it by hand if there were only these three messages.</summary>
internal static class HandCodec
{
    /// <summary>
    /// Returns the length of the whole frame. An upgrade takes 4 + 2 + 8 + 1 = 15 bytes. NoInlining
    /// keeps this a real call, so that it is not merged into the benchmark that times it.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static int Write(ArrayBufferWriter<byte> output, INetworkSerializable message)
    {
        var hand = new Writer(output);
        hand.Int16(message.GetTypeNum());
        switch (message)
        {
            case CS_BUILDING_UPGRADE upgrade:
                hand.Int64(upgrade.objectId.objectId);
                hand.Byte(upgrade.byInstant ? (byte)1 : (byte)0);
                break;
            case SC_INIT_BUILDING_DATA data:
                // The count comes first, since nothing marks the end of the list. Each building
                // takes 8 + 4 * 4 = 24 bytes.
                hand.Int32(data.buildings.Count);
                foreach (var building in data.buildings)
                {
                    hand.Int64(building.objectId.objectId);
                    hand.Int32(building.templateId);
                    hand.Int32(building.level);
                    hand.Int32(building.x);
                    hand.Int32(building.y);
                }
                break;
            case SC_UPDATE_FIELD_OBJECT_OPTIMIZED data:
                hand.Int32(data.updatedOptimized.Count);
                foreach (var update in data.updatedOptimized)
                    Write(ref hand, update);
                break;
        }
        return hand.End();
    }

    /// <summary>
    /// The writer is passed by ref because it is a struct: a copy would move its own place on, and
    /// the caller would write over the update.
    /// </summary>
    private static void Write(ref Writer hand, FieldObjectUpdateData update)
    {
        // The tag is chosen by the class of the update, and Update chooses the class by the tag,
        // so the numbers must agree in both. The last one stands for UpdateUserTroopData, the only
        // other class with fields written below.
        hand.Int16(
            update switch
            {
                UpdateTroopMoveData => 24923,
                UpdatePositionData => 12385,
                UpdateObjectHpData => 21338,
                _ => 34540,
            }
        );
        hand.Int64(update.objectId);
        hand.Byte((byte)update.dataType);
        switch (update)
        {
            case UpdateTroopMoveData move:
                // The move data inside the update has a tag of its own, which Update steps over.
                hand.Int16(57479);
                hand.Byte((byte)move.moveData.state);
                hand.Byte((byte)move.moveData.prevState);
                hand.Int32(move.moveData.path.Count);
                foreach (var point in move.moveData.path)
                    hand.Vector(point);
                hand.Int32(move.moveData.pathIndex);
                hand.Vector(move.moveData.targetPosition);
                hand.Int64(move.moveData.targetObjectId);
                hand.Single(move.moveData.speed);
                hand.Vector(move.position);
                break;
            case UpdatePositionData position:
                hand.Vector(position.position);
                break;
            case UpdateObjectHpData hp:
                hand.Double(hp.hp);
                break;
            case UpdateUserTroopData troop:
                hand.Text(troop.characterName);
                hand.Int64(troop.stayAt);
                hand.Int32(troop.npcKillCount);
                hand.Int64(troop.allianceId);
                hand.Text(troop.allianceInitial);
                hand.Int32(troop.templeLevel);
                break;
        }
    }

    /// <summary>
    /// Expects the type number at the very start of the body, and throws InvalidDataException for a
    /// number other than these three.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static INetworkSerializable Read(byte[] body)
    {
        var hand = new Reader(body);
        switch (hand.Int16())
        {
            case CS_BUILDING_UPGRADE.packetID:
                // Initializers run in the order in which they are written, so here and below that
                // order is the order on the wire. Swapping two of them would compile and read the
                // wrong bytes.
                return new CS_BUILDING_UPGRADE { objectId = new(hand.Int64()), byInstant = hand.Byte() != 0 };
            case SC_INIT_BUILDING_DATA.packetID:
                int buildingCount = hand.Int32();
                // The count gives the list its capacity, so it need not grow while it is filled.
                var buildings = new SC_INIT_BUILDING_DATA { buildings = new(buildingCount) };
                for (; buildingCount > 0; buildingCount--)
                {
                    buildings.buildings.Add(
                        new BuildingData
                        {
                            objectId = new(hand.Int64()),
                            templateId = hand.Int32(),
                            level = hand.Int32(),
                            x = hand.Int32(),
                            y = hand.Int32(),
                        }
                    );
                }
                return buildings;
            case SC_UPDATE_FIELD_OBJECT_OPTIMIZED.packetID:
                int updateCount = hand.Int32();
                var updates = new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = new(updateCount) };
                for (; updateCount > 0; updateCount--)
                    updates.updatedOptimized.Add(Update(ref hand));
                return updates;
            default:
                throw new InvalidDataException();
        }
    }

    private static FieldObjectUpdateData Update(ref Reader hand)
    {
        // Tag, id and type precede the fields of each update. They are kept in locals because the
        // object can be made only once the tag has told its class.
        int tag = hand.Int16();
        long id = hand.Int64();
        var type = (EFieldObjectDataType)hand.Byte();
        switch (tag)
        {
            case 24923:
                hand.Int16();
                var move = new UpdateTroopMoveData { objectId = id, dataType = type };
                var data = move.moveData;
                data.state = (EMoveState)hand.Byte();
                data.prevState = (EMoveState)hand.Byte();
                // The points are added to the path that the new object already has, so no list is
                // made here.
                for (int points = hand.Int32(); points > 0; points--)
                    data.path.Add(hand.Vector());
                data.pathIndex = hand.Int32();
                data.targetPosition = hand.Vector();
                data.targetObjectId = hand.Int64();
                data.speed = hand.Single();
                move.position = hand.Vector();
                return move;
            case 12385:
                return new UpdatePositionData
                {
                    objectId = id,
                    dataType = type,
                    position = hand.Vector(),
                };
            case 21338:
                return new UpdateObjectHpData
                {
                    objectId = id,
                    dataType = type,
                    hp = hand.Double(),
                };
            default:
                return new UpdateUserTroopData
                {
                    objectId = id,
                    dataType = type,
                    characterName = hand.Text(),
                    stayAt = hand.Int64(),
                    npcKillCount = hand.Int32(),
                    allianceId = hand.Int64(),
                    allianceInitial = hand.Text(),
                    templeLevel = hand.Int32(),
                };
        }
    }

    /// <summary>A span and a place in it; the length is put in front at the end.</summary>
    private ref struct Writer
    {
        private readonly Span<byte> _span;
        /// <summary>
        /// Starts behind the four bytes that End fills with the length.
        /// </summary>
        private int _at = 4;

        public Writer(ArrayBufferWriter<byte> output)
        {
            // Resetting starts each message at the front of the same buffer. GetSpan promises at
            // least 8,192 bytes, and the span does not grow; 300 buildings need 4 + 2 + 4 + 300 *
            // 24 = 7,210. The buffer is never told of the bytes written, so callers must go by the
            // returned length.
            output.ResetWrittenCount();
            _span = output.GetSpan(8192);
        }

        public void Byte(byte value) => _span[_at++] = value;

        /// <summary>
        /// Takes an int because tags such as 57479 do not fit a short; the low 16 bits are written.
        /// </summary>
        public void Int16(int value)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(_span[_at..], (ushort)value);
            _at += 2;
        }

        public void Int32(int value)
        {
            BinaryPrimitives.WriteInt32LittleEndian(_span[_at..], value);
            _at += 4;
        }

        public void Int64(long value)
        {
            BinaryPrimitives.WriteInt64LittleEndian(_span[_at..], value);
            _at += 8;
        }

        public void Single(float value)
        {
            BinaryPrimitives.WriteSingleLittleEndian(_span[_at..], value);
            _at += 4;
        }

        public void Double(double value)
        {
            BinaryPrimitives.WriteDoubleLittleEndian(_span[_at..], value);
            _at += 8;
        }

        public void Vector(Vector2 value)
        {
            Single(value.X);
            Single(value.Y);
        }

        /// <summary>
        /// The length goes out as its complement, then the UTF-16 characters and a closing zero of
        /// two bytes. "VAL" gives ~3 = -4, six bytes and the zero, 12 bytes in all; an empty text
        /// gives -1 and the zero.
        /// </summary>
        public void Text(string value)
        {
            Int32(~value.Length);
            _at += Encoding.Unicode.GetBytes(value, _span[_at..]);
            Int16(0);
        }

        public readonly int End()
        {
            // The length does not count its own four bytes: for a frame of 15 bytes it is 11.
            BinaryPrimitives.WriteInt32LittleEndian(_span, _at - 4);
            return _at;
        }
    }

    private ref struct Reader(ReadOnlySpan<byte> span)
    {
        private readonly ReadOnlySpan<byte> _span = span;
        private int _at;

        public byte Byte() => _span[_at++];

        /// <summary>
        /// Reads unsigned, so the result lies between 0 and 65535 and can be compared with the tags
        /// as they are written above.
        /// </summary>
        public int Int16()
        {
            // The place moves on first and the value is read from behind it, which saves a local;
            // the other numbers do the same.
            _at += 2;
            return BinaryPrimitives.ReadUInt16LittleEndian(_span[(_at - 2)..]);
        }

        public int Int32()
        {
            _at += 4;
            return BinaryPrimitives.ReadInt32LittleEndian(_span[(_at - 4)..]);
        }

        public long Int64()
        {
            _at += 8;
            return BinaryPrimitives.ReadInt64LittleEndian(_span[(_at - 8)..]);
        }

        public float Single()
        {
            _at += 4;
            return BinaryPrimitives.ReadSingleLittleEndian(_span[(_at - 4)..]);
        }

        public double Double()
        {
            _at += 8;
            return BinaryPrimitives.ReadDoubleLittleEndian(_span[(_at - 8)..]);
        }

        /// <summary>
        /// Arguments are evaluated from left to right, so X is read before Y, as it was written.
        /// </summary>
        public Vector2 Vector() => new(Single(), Single());

        public string Text()
        {
            // Undoes the complement: -4 becomes 3 characters, or 6 bytes. The place moves on by 8,
            // past the closing zero, and the slice goes back by the same 8 to the first character.
            int bytes = 2 * ~Int32();
            _at += bytes + 2;
            return Encoding.Unicode.GetString(_span.Slice(_at - bytes - 2, bytes));
        }
    }
}
