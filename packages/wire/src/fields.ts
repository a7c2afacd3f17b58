import Type, { type TSchema } from 'typebox';

/** Ids are UUIDs. */
export const Id = Type.String({ format: 'uuid' });

/** ISO 8601 in UTC with milliseconds and "Z": the till compares times as text. */
export const Time = Type.String({ format: 'date-time' });

export const Nullable = <S extends TSchema>(schema: S) => Type.Union([schema, Type.Null()]);

/** One of some fixed texts. */
export const OneOf = <const Texts extends readonly [string, ...string[]]>(texts: Texts) => Type.Enum(texts);
