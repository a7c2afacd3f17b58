import Type, { type Static } from 'typebox';

/** The JSON of every answer that says no. The till turns `error` into a text in the person's language. */
export const RefusalBody = Type.Object({
  error: Type.String(),
  message: Type.Optional(Type.String()),
  reason: Type.Optional(Type.String()),
  detail: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
  details: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
  /** The fields of the request that the server could not accept. */
  fields: Type.Optional(Type.Array(Type.String())),
  /** With 429: when to try again. */
  retry_after_s: Type.Optional(Type.Integer()),
});
export type RefusalBody = Static<typeof RefusalBody>;
