import Type, { type TSchema } from 'typebox';

/** Of the record that it stands in. Ids are UUIDs. */
export const Id = Type.String({ format: 'uuid' });

interface Naming {
  /** Somebody may name it who doesn't work at its outlet. */
  anywhere?: true;
}

/**
 * Names a record of that table. However deep it stands in a request, the server refuses whoever doesn't work at the outlet
 * of that record.
 */
export const IdOf = (names: string, more: Naming = {}) => Type.String({ format: 'uuid', names, ...more });

/** The same where tills may say anything: "", say, or an id that they made themselves. */
export const IdTextOf = (names: string | null, more: Naming & { maxLength?: number } = {}) =>
  Type.String({ maxLength: 2000, names, ...more });

/** Names nothing that has a table: a till made it to tell things apart. */
export const LooseId = Type.String({ format: 'uuid', names: null });

/** ISO 8601 in UTC with milliseconds and "Z": the till compares times as text. */
export const Time = Type.String({ format: 'date-time' });

export const Nullable = <S extends TSchema>(schema: S) => Type.Union([schema, Type.Null()]);

/** One of some fixed texts. */
export const OneOf = <const Texts extends string[]>(texts: readonly [...Texts]) => Type.Enum<Texts>(texts);

/** Nothing at a till comes near a trillion. */
export const LARGEST_AMOUNT = 1e12;
/** Whole rupiah. */
export const Money = Type.Integer({ minimum: -LARGEST_AMOUNT, maximum: LARGEST_AMOUNT });
export const Amount = Type.Integer({ minimum: 0, maximum: LARGEST_AMOUNT });

/** An id, or "" where the till has none to give. */
export const OrNone = <S extends TSchema>(id: S) => Type.Union([id, Type.Literal('')]);

/** Made on the device before anything is sent, so that the server takes each write once. */
export const EventId = Type.String({ minLength: 1, maxLength: 100, names: null });
