import Type, { type TSchema } from 'typebox';

/** Bytes as a column: `table('pictures', Type.Object({ id: Id, content: Bytes }))`. */
export const Bytes = Type.Refine(
  Type.Unsafe<Uint8Array>({ contentEncoding: 'binary' }),
  (value) => value instanceof Uint8Array,
);

/** A file in the body of a route, which the till then sends as a form instead of JSON. */
export const Upload = Type.Object({
  /** What the sender says it is; look at the bytes before you believe it. */
  type: Type.String(),
  bytes: Bytes,
});

/** Whether a body of this schema brings files. */
export const hasUpload = (body: TSchema | undefined): boolean =>
  Object.values((body as { properties?: Record<string, object> } | undefined)?.properties ?? {}).some(
    (field) => 'properties' in field && Object.hasOwn(field.properties as object, 'bytes'),
  );
