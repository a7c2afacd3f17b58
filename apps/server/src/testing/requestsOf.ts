import { randomUUID } from 'node:crypto';
import type { Route } from '../core/resource.ts';
import { allTables } from '../core/store/table.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';

/** Gives the id of a record of that table, or undefined when there is none. */
export type FindId = (table: string) => string | undefined;

export interface ExampleRequest {
  path: string;
  body: object | undefined;
}

/** A request that the route understands, about the records that `findId` gives. */
export function exampleRequest({ method, path, options }: Route, findId: FindId): ExampleRequest {
  const words = path.split('/');
  const filled = words.map((word, at) => {
    if (!word.startsWith(':')) return word;
    return FIXED[word.slice(1)] ?? idFor(words[at - 1]!.replaceAll('-', '_'), findId);
  });
  const query = options.query && (exampleOf(options.query, '', findId) as Record<string, string>);
  const body = options.body && method !== 'GET' ? (exampleOf(options.body, '', findId) as object) : undefined;
  return {
    path: filled.join('/') + (query ? `?${new URLSearchParams(query)}` : ''),
    body: body && { ...body, ...FIXED_AT[path] },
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

/** Where the name of a field or a part of an address is not that of the table. */
const TABLE_OF: Record<string, string> = {
  business: 'tenants',
  employee: 'users',
  memberships: 'users',
  qris: 'qris_charges',
  titipan: 'orders',
  waitlist: 'waitlist_entries',
};

/** "orders", "source_order" and "order" all mean the table of orders, "variant" the one of the items' variants. */
function tableOf(name: string): string | undefined {
  if (TABLE_OF[name]) return TABLE_OF[name];
  const names = [name, `${name}s`, name.replace(/y$/, 'ies')];
  const found = allTables()
    .filter(({ name, scope }) => scope === 'business' && names.some((end) => `_${name}`.endsWith(`_${end}`)))
    .sort((a, b) => a.name.length - b.name.length)[0];
  const [first = '', ...rest] = name.split('_');
  return found?.name ?? (rest.length > 0 ? tableOf(name.slice(first.length + 1)) : undefined);
}

function idFor(name: string, findId: FindId): string {
  const table = tableOf(name.replace(/_ids?$/, ''));
  return (table && findId(table)) ?? randomUUID();
}

interface PlainSchema {
  type?: string;
  format?: string;
  pattern?: string;
  minimum?: number;
  enum?: unknown[];
  const?: unknown;
  required?: string[];
  properties?: Record<string, PlainSchema>;
  items?: PlainSchema;
  anyOf?: PlainSchema[];
  allOf?: PlainSchema[];
}

/** With everything that has to be there, and every id that may be. */
function exampleOf(schema: PlainSchema, name: string, findId: FindId): unknown {
  if (name in FIXED) return FIXED[name];
  if (schema.anyOf) return exampleOf(schema.anyOf[0]!, name, findId);
  if (schema.allOf) return Object.assign({}, ...schema.allOf.map((part) => exampleOf(part, name, findId)));
  if (schema.enum) return schema.enum[0];
  if (schema.const !== undefined) return schema.const;
  if (schema.format === 'uuid') return idFor(name, findId);
  if (schema.format === 'date-time') return new Date().toISOString();
  if (schema.format === 'date') return EXAMPLE_DAY;
  switch (schema.type) {
    case 'string':
      return schema.pattern
        ? (['1', '2027-01'].find((text) => new RegExp(schema.pattern!, 'u').test(text)) ?? '1')
        : randomUUID();
    case 'integer':
    case 'number':
      return Math.max(schema.minimum ?? 1, 1);
    case 'boolean':
      return false;
    case 'array':
      return schema.items ? [exampleOf(schema.items, name, findId)] : [];
    default: {
      const all = Object.entries(schema.properties ?? {});
      const needed = all.filter(
        ([field]) => schema.required?.includes(field) || /_ids?$/.test(field) || field === 'email',
      );
      // A change of nothing would tell nothing.
      const fields = needed.length > 0 ? needed : all.slice(0, 1);
      return Object.fromEntries(fields.map(([field, of]) => [field, exampleOf(of, field, findId)]));
    }
  }
}
