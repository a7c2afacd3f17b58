import type { TSchema } from 'typebox';
import { Compile } from 'typebox/compile';
import { IsDateTime, Set as setFormat } from 'typebox/format';
import { Convert, type Errors } from 'typebox/value';
import { refuse } from '../refusal.ts';
import { dropUnknownFields } from './dropUnknownFields.ts';

// A leap second is written like a time, and no program can count with it.
setFormat('date-time', (text) => IsDateTime(text) && !Number.isNaN(Date.parse(text)));

/** What `repeats.ts` and `queued.ts` read in any body. */
const OF_THE_CORE = [
  ...['client_event_id', 'client_upload_id'],
  ...['queued', 'actor_authenticated_offline', 'client_created_at'],
];

/** Gives the value with the schema's own fields only, or refuses it and names the fields that don't fit. */
export function requestCheck(
  schema: TSchema,
  refuseUnknown = false,
): (value: unknown, isText: boolean) => unknown {
  // Compiled at the first request: hundreds of routes would delay every start.
  let compiled: ReturnType<typeof Compile> | undefined;
  return (value, isText) => {
    compiled ??= Compile(schema);
    // Queries and forms are text: "50" has to become 50 before it is looked at.
    const sent = isText ? Convert(schema, value) : value;
    if (!compiled.Check(sent)) {
      refuse(400, 'invalid_request', { fields: fieldsOf(compiled.Errors(sent)) });
    }
    const inexact = inexactNumbers(sent);
    if (inexact.length > 0) refuse(400, 'invalid_request', { fields: inexact });
    const dropped = dropUnknownFields(schema, sent).filter((name) => !OF_THE_CORE.includes(name));
    if (refuseUnknown && dropped.length > 0) refuse(400, 'unknown_fields', { fields: dropped });
    return sent;
  };
}

/** Names what doesn't fit, or is missing. */
export function fieldsOf(errors: ReturnType<typeof Errors>): string[] {
  const fields = errors.flatMap(({ instancePath, params }) => {
    const path = instancePath.split('/').slice(1);
    const missing = (params as { requiredProperties?: string[] }).requiredProperties ?? [];
    return missing.length > 0 ? missing.map((name) => [...path, name].join('.')) : path.join('.');
  });
  return [...new Set(fields)].filter(Boolean);
}

/** Where numbers stand that are too large to be exact. SQLite would keep them and never give them back. */
function inexactNumbers(value: unknown, path = ''): string[] {
  if (typeof value === 'number') return Math.abs(value) > Number.MAX_SAFE_INTEGER ? [path] : [];
  if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return [];
  return Object.entries(value).flatMap(([name, inner]) =>
    inexactNumbers(inner, path ? `${path}.${name}` : name),
  );
}
