import { randomUUID } from 'node:crypto';
import { type IdName, IN_PATHS } from '../core/records.ts';
import type { Route } from '../core/resource.ts';
import { placesIn } from '../core/store/places.ts';
import { tableNamed } from '../core/store/table.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';

/** Gives the id of a record of that table, or undefined when there is none. */
export type FindId = (table: string, isGoal?: boolean) => string | undefined;

export interface ExampleRequest {
  path: string;
  body: object | undefined;
}

/** A request that the route understands, about the records that `findId` gives. One of its ids may be the goal. */
export function exampleRequest(
  { method, path, options }: Route,
  findId: FindId,
  goal?: string[],
): ExampleRequest {
  const filled = path.replace(/:(\w+)/g, (_, name) => {
    const table = name === 'business' ? 'tenants' : IN_PATHS[name as IdName];
    return (FIXED[name] as string) ?? idOf(table, findId, goal?.join() === `params,${name}`);
  });
  const of = (schema: object, part: string) => exampleOf(schema, '', findId, after(part, goal));
  const query = options.query && (of(options.query, 'query') as Record<string, string>);
  const body = options.body && method !== 'GET' ? (of(options.body, 'body') as object) : undefined;
  return {
    path: filled + (query ? `?${new URLSearchParams(query)}` : ''),
    body: body && { ...body, ...FIXED_AT[path], ...(goal?.[0] === 'body' && pick(body, goal[1]!)) },
  };
}

export const EXAMPLE_DAY = '2026-03-20';

/** Where a field means something else than it does elsewhere. */
const FIXED_AT: Record<string, object> = {
  '/v1/expenses': { category_id: expenseCategories[0]!.id, supplier_invoice_id: undefined },
  '/v1/bookings': { site_request_id: undefined, credit_from_booking_id: undefined },
};

/** What can't be made up from a schema. */
const FIXED: Record<string, unknown> = {
  code: 'UJI',
  module: 'buku_menu',
  cancel_qty: 0.5,
  pin: '2468',
  new_pin: '2468',
  method: 'cash',
  to_method: 'qris_static',
  locale: 'id',
  email: 'uji@kedai.test',
  token: 'a'.repeat(22),
  capability: 'sale.refund',
  // Cash isn't one that the outlet named itself.
  custom_method_id: undefined,
};

interface PlainSchema {
  names?: string | null;
  type?: string;
  format?: string;
  pattern?: string;
  maxLength?: number;
  minimum?: number;
  enum?: unknown[];
  const?: unknown;
  required?: string[];
  properties?: Record<string, PlainSchema>;
  items?: PlainSchema;
  anyOf?: PlainSchema[];
  allOf?: PlainSchema[];
}

/** Accounts and the like stand above businesses. */
const idOf = (table: string | null | undefined, findId: FindId, isGoal: boolean): string =>
  (table && tableNamed(table).scope === 'business' && findId(table, isGoal)) || randomUUID();

/** With everything that has to be there, every id that may be, and whatever leads to the goal. */
function exampleOf(schema: PlainSchema, name: string, findId: FindId, goal?: string[]): unknown {
  if (name in FIXED) return FIXED[name];
  const again = (part: PlainSchema) => exampleOf(part, name, findId, goal);
  if (schema.anyOf) return again(schema.anyOf.find((part) => leadsTo(part, goal)) ?? schema.anyOf[0]!);
  if (schema.allOf) return Object.assign({}, ...schema.allOf.map(again));
  if (schema.enum) return schema.enum[0];
  if (schema.const !== undefined) return schema.const;
  if (schema.names !== undefined || schema.format === 'uuid')
    return idOf(schema.names, findId, goal?.length === 0);
  if (schema.format === 'date-time') return new Date().toISOString();
  if (schema.format === 'date') return EXAMPLE_DAY;
  switch (schema.type) {
    case 'string':
      return schema.pattern
        ? (['1', 'A', '2027-01'].find((text) => new RegExp(schema.pattern!, 'u').test(text)) ?? '1')
        : randomUUID().slice(0, schema.maxLength);
    case 'integer':
    case 'number':
      return Math.max(schema.minimum ?? 1, 1);
    case 'boolean':
      return false;
    case 'array':
      return schema.items ? [exampleOf(schema.items, name, findId, goal?.slice(1))] : [];
    default: {
      const all = Object.entries(schema.properties ?? {});
      const needed = all.filter(
        ([field]) =>
          schema.required?.includes(field) ||
          /_ids?$/.test(field) ||
          field === 'email' ||
          field === goal?.[0],
      );
      // A change of nothing would tell nothing.
      const fields = needed.length > 0 ? needed : all.slice(0, 1);
      return Object.fromEntries(
        fields.map(([field, of]) => [field, exampleOf(of, field, findId, after(field, goal))]),
      );
    }
  }
}

const pick = (fields: object, name: string) => ({ [name]: (fields as Record<string, unknown>)[name] });

const after = (step: string, goal?: string[]) => (goal?.[0] === step ? goal.slice(1) : undefined);

const leadsTo = (schema: PlainSchema, goal?: string[]): boolean =>
  goal !== undefined && placesIn(schema).some(({ steps }) => steps.join() === goal.join());
