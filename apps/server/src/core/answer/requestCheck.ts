import type { TSchema } from 'typebox';
import { Compile } from 'typebox/compile';
import { Convert } from 'typebox/value';
import { refuse } from '../refusal.ts';
import { dropUnknownFields } from './dropUnknownFields.ts';

/** Gives the value with the schema's own fields only, or refuses it and names the fields that don't fit. */
export function requestCheck(schema: TSchema): (value: unknown, isText: boolean) => unknown {
  // Compiled at the first request: hundreds of routes would delay every start.
  let compiled: ReturnType<typeof Compile> | undefined;
  return (value, isText) => {
    compiled ??= Compile(schema);
    // Queries and forms are text: "50" has to become 50 before it is looked at.
    const sent = isText ? Convert(schema, value) : value;
    if (!compiled.Check(sent)) {
      const fields = compiled.Errors(sent).flatMap(({ instancePath, params }) => {
        const path = instancePath.split('/').slice(1);
        const missing = (params as { requiredProperties?: string[] }).requiredProperties ?? [];
        return missing.length > 0 ? missing.map((name) => [...path, name].join('.')) : path.join('.');
      });
      refuse(400, 'invalid_request', { fields: [...new Set(fields)].filter(Boolean) });
    }
    dropUnknownFields(schema, sent);
    return sent;
  };
}
