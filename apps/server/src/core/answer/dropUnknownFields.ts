import type { TSchema } from 'typebox';

interface PlainSchema {
  type?: string;
  enum?: unknown[];
  const?: unknown;
  properties?: Fields;
  items?: PlainSchema;
  anyOf?: PlainSchema[];
  allOf?: PlainSchema[];
}
type Fields = Record<string, PlainSchema>;

/**
 * Deletes what the schema doesn't name, at every depth. Handlers pass bodies on to tables, so a field that nobody
 * asked for must not get that far. Gives the names of what it deleted. (TypeBox's own `Clean` takes a hundred times as long.)
 */
export function dropUnknownFields(schema: TSchema, value: unknown, dropped: string[] = []): string[] {
  if (typeof value !== 'object' || value === null) return dropped;
  if (Array.isArray(value)) {
    const { items } = schema as PlainSchema;
    if (items) for (const item of value) dropUnknownFields(items, item, dropped);
    return dropped;
  }
  const known = fieldsOf(schema);
  if (!known) return dropped;
  const fields = value as Record<string, unknown>;
  for (const name of Object.keys(fields)) {
    if (Object.hasOwn(known, name)) dropUnknownFields(known[name]!, fields[name], dropped);
    else {
      delete fields[name];
      dropped.push(name);
    }
  }
  return dropped;
}

const remembered = new WeakMap<PlainSchema, Fields | null>();

/** The fields that an object of this schema may have; null when it may have any. */
function fieldsOf(schema: PlainSchema): Fields | null {
  let fields = remembered.get(schema);
  if (fields === undefined) {
    const parts = schema.allOf ?? schema.anyOf?.filter(mayBeObject);
    fields = parts ? joined(parts.map(fieldsOf)) : (schema.properties ?? null);
    remembered.set(schema, fields);
  }
  return fields;
}

const mayBeObject = (schema: PlainSchema) =>
  (schema.type ?? 'object') === 'object' && !schema.enum && schema.const === undefined;

function joined(parts: (Fields | null)[]): Fields | null {
  const all: Fields = {};
  for (const part of parts) {
    if (!part) return null;
    for (const [name, schema] of Object.entries(part)) {
      all[name] = Object.hasOwn(all, name) ? { anyOf: [all[name]!, schema] } : schema;
    }
  }
  return all;
}
