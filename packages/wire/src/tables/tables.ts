import Type, { type Static } from 'typebox';
import { Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** A place where guests sit, or a unit that is rented by the hour. */
export const FloorTable = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  /** The short name on boards and slips, one of its kind in the outlet. */
  code: Type.String(),
  seats: Type.Optional(Type.Integer()),
  area: Nullable(Type.String()),
  /** "dirty" until someone has cleared it after the guests. */
  cleaning_status: OneOf(['clean', 'dirty']),
  /** A reservation noted on the table itself. */
  reserved_at: Nullable(Time),
  reserved_for_name: Nullable(Type.String()),
  reserved_for_phone: Nullable(Type.String()),
  /** Out of order since then. */
  maintenance_at: Nullable(Time),
  maintenance_reason: Nullable(Type.String()),
  maintenance_by: Nullable(Type.String()),
  archived_at: Nullable(Time),
});
export type FloorTable = Static<typeof FloorTable>;

export const FloorTableQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const FloorTableList = Type.Object({ tables: Type.Array(FloorTable) });
export type FloorTableList = Static<typeof FloorTableList>;

const code = Type.String({ minLength: 1, maxLength: 40, pattern: '\\S' });
export const TABLE_SEATS_MAX = 60;
const seats = Type.Integer({ minimum: 1, maximum: TABLE_SEATS_MAX });
const area = Type.String({ maxLength: 60 });

export const NewFloorTable = Type.Object({
  /** For tills that have named the table elsewhere already. */
  id: Type.Optional(Id),
  outlet_id: IdOf('outlets'),
  code,
  seats: Type.Optional(seats),
  area: Type.Optional(area),
});
export type NewFloorTable = Static<typeof NewFloorTable>;

export const FloorTableChange = Type.Object({
  code: Type.Optional(code),
  seats: Type.Optional(seats),
  /** Null takes the table out of its area. */
  area: Type.Optional(Nullable(area)),
});
export type FloorTableChange = Static<typeof FloorTableChange>;

export const TableCleaning = Type.Object({ status: FloorTable.properties.cleaning_status });

export const TableMaintenance = Type.Object({
  /** What is broken, "" for nothing in particular; null once it works again. */
  reason: Nullable(Type.String({ maxLength: 120 })),
});

/** Without any field, the reservation is off. */
export const TableReservation = Type.Object({
  reserved_at: Type.Optional(Time),
  reserved_for_name: Type.Optional(Type.String({ maxLength: 120 })),
  reserved_for_phone: Type.Optional(Type.String({ maxLength: 40 })),
});
export type TableReservation = Static<typeof TableReservation>;
