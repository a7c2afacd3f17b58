import { randomUUID } from 'node:crypto';
import type { StatementSyncInstance } from '@photostructure/sqlite';
import { refuse } from '../refusal.ts';
import { formerRows } from './formerRows.ts';
import type { Change, Column, NewRow, RowOf, Scope, Table } from './table.ts';

/** An opening of the data file by a program that writes to it. */
export interface Start {
  at: string;
  /** Of the program's tables. */
  version: string;
}

interface Statements {
  statement(text: string): StatementSyncInstance;
  query(text: string): StatementSyncInstance;
  noteChange(table: string, written?: Written): void;
  readonly starts: Start[];
}

/** A row as it was made or changed. */
export interface Written {
  tenantId: string | null;
  table: Table;
  row: object;
  isNew: boolean;
}

export interface ListOptions<Row> {
  /** A field, or '-' and a field for the highest first. Without it: in the order of their making. */
  order?: (keyof Row & string) | `-${keyof Row & string}`;
  limit?: number;
}

/** Fields that a row must have; null asks for an empty field, a list for any of its values. */
export type Where<Row> = { [Field in keyof Row]?: Row[Field] | readonly Row[Field][] | null };

type SqlValue = string | number | Uint8Array | null;

/** The rows of one business, or with `tenantId` null those of the tables that stand above businesses. */
export class Rows<S extends Scope> {
  constructor(
    private readonly store: Statements,
    readonly tenantId: string | null,
  ) {}

  get starts(): Start[] {
    return this.store.starts;
  }

  list<Row>(table: Table<Row, S>, where: Where<Row> = {}, options: ListOptions<Row> = {}): Row[] {
    const { text, values } = this.condition(table, where);
    const limit = options.limit === undefined ? '' : ' LIMIT ?';
    const statement = this.store.statement(
      `SELECT ${table.fields} FROM "${table.name}" WHERE ${text} ORDER BY ${orderOf(table, where, options)}${limit}`,
    );
    if (options.limit !== undefined) values.push(options.limit);
    return (statement.all(...values) as SqlValue[][]).map((stored) => toRow(table, stored));
  }

  first<Row>(table: Table<Row, S>, where: Where<Row>, options: ListOptions<Row> = {}): Row | undefined {
    return this.list(table, where, { ...options, limit: 1 })[0];
  }

  /** Of an id that may be missing, too: then there is no such row. */
  find<Row extends { id: string }>(table: Table<Row, S>, id: string | null | undefined): Row | undefined {
    if (!id) return undefined;
    const { text, values } = this.condition(table, { id } as Where<Row>);
    // Without the order of a list, for which SQLite sets up a sorter even for a single row.
    const [found] = this.store
      .statement(`SELECT ${table.fields} FROM "${table.name}" WHERE ${text}`)
      .all(...values) as SqlValue[][];
    return found && toRow(table, found);
  }

  /** Refuses the request when this business has no such row, so ids from outside can be passed in as they come. */
  get<Row extends { id: string }>(table: Table<Row, S>, id: string): Row {
    return this.find(table, id) ?? refuse(404, 'not_found', { details: { table: table.name, id } });
  }

  /** Makes the id unless one is given, and keeps only the table's own fields. */
  insert<Row extends { id: string }>(table: Table<Row, S>, row: NewRow<Row>): Row {
    const now = new Date().toISOString();
    const full: Record<string, unknown> = { ...row };
    full.id ??= randomUUID();
    full.created_at ??= now;
    full.updated_at ??= now;
    const owner = this.tenantId === null ? [] : [this.tenantId];
    const marks = [...owner, ...table.columns].map(() => '?').join(', ');
    const fields = `${this.tenantId === null ? '' : 'tenant_id, '}${table.fields}`;
    const stored = table.columns.map((column) => toStored(column, full[column.name]));
    this.store
      .statement(`INSERT INTO "${table.name}" (${fields}) VALUES (${marks})`)
      .run(...owner, ...stored);
    const made = toRow(table, stored);
    this.store.noteChange(table.name, { tenantId: this.tenantId, table, row: made, isNew: true });
    if (table.options.remembers) this.remember(table, made.id, null);
    return made;
  }

  /** Changes the given fields and gives the whole row; refuses the request when there is no such row. */
  update<Row extends { id: string }>(table: Table<Row, S>, id: string, change: Change<Row>): Row {
    const full: Record<string, unknown> = { updated_at: new Date().toISOString(), ...change };
    const columns = table.columns.filter(({ name }) => name !== 'id' && full[name] !== undefined);
    if (columns.length === 0) return this.get(table, id);
    const { text, values } = this.condition(table, { id } as Where<Row>);
    const before = table.options.remembers && this.find(table, id);
    const statement = this.store.statement(
      `UPDATE "${table.name}" SET ${columns.map(({ name }) => `"${name}" = ?`).join(', ')} WHERE ${text}`,
    );
    statement.run(...columns.map((column) => toStored(column, full[column.name])), ...values);
    const after = this.get(table, id);
    this.store.noteChange(table.name, { tenantId: this.tenantId, table, row: after, isNew: false });
    if (before && JSON.stringify(before) !== JSON.stringify(after)) this.remember(table, id, before);
    return after;
  }

  /** For what there is one of, such as the settings of an outlet: changes the row of that id, or makes it. */
  put<Row extends { id: string }>(table: Table<Row, S>, row: NewRow<Row> & { id: string }): Row {
    return this.find(table, row.id)
      ? this.update(table, row.id, row as Change<Row>)
      : this.insert(table, row);
  }

  /** The same change for all these rows at once, where there may be too many to go through. */
  updateAll<Row>(table: Table<Row, S>, where: Where<Row>, change: Change<Row>): void {
    const { text, values } = this.condition(table, where);
    const full: Record<string, unknown> = { updated_at: new Date().toISOString(), ...change };
    const columns = table.columns.filter(({ name }) => full[name] !== undefined);
    this.store
      .statement(
        `UPDATE "${table.name}" SET ${columns.map(({ name }) => `"${name}" = ?`).join(', ')} WHERE ${text}`,
      )
      .run(...columns.map((column) => toStored(column, full[column.name])), ...values);
    this.store.noteChange(table.name);
  }

  /** Changes numbers of all these rows at once, where there may be too many to go through. */
  multiply<Row>(table: Table<Row, S>, where: Where<Row>, by: { [Field in keyof Row]?: number }): void {
    const { text, values } = this.condition(table, where);
    const changes = Object.keys(by).map((field) => {
      const { name, sqlType } = columnOf(table, field);
      return `"${name}" = ROUND("${name}" * ?, ${sqlType === 'INTEGER' ? 0 : 6})`;
    });
    const factors = Object.values<number | undefined>(by).map(Number);
    this.store
      .statement(`UPDATE "${table.name}" SET ${changes.join(', ')} WHERE ${text}`)
      .run(...factors, ...values);
    this.store.noteChange(table.name);
  }

  remove<Row extends { id: string }>(table: Table<Row, S>, id: string): void {
    const before = table.options.remembers && this.find(table, id);
    if (before) this.remember(table, id, before);
    const { text, values } = this.condition(table, { id } as Where<Row>);
    this.store.statement(`DELETE FROM "${table.name}" WHERE ${text}`).run(...values);
    this.store.noteChange(table.name);
  }

  private remember(table: Table, row_id: string, row: object | null): void {
    const former = { of_table: table.name, row_id, until: new Date().toISOString(), row };
    (this as Rows<Scope> as Rows<'business'>).insert(formerRows, former as NewRow<RowOf<typeof formerRows>>);
  }

  /**
   * Any SELECT, with `:name` for its values. Table names mean this business's rows only.
   * Values come as stored: 0 and 1 for booleans, text for lists and objects.
   */
  select<Row>(this: Rows<'business'>, query: string, values: Record<string, SqlValue> = {}): Row[] {
    return this.store.query(query).all({ ...values, tenant: this.tenantId }) as Row[];
  }

  /**
   * Whole rows by a condition that `list` can't ask for, with `:name` for its values; it may end with ORDER BY and LIMIT.
   */
  where<Row>(
    this: Rows<'business'>,
    table: Table<Row, 'business'>,
    condition: string,
    values: Record<string, SqlValue> = {},
  ): Row[] {
    const query = `SELECT ${table.fields} FROM "${table.name}" WHERE ${condition}`;
    return this.select<Record<string, SqlValue>>(query, values).map((stored) =>
      toRow(
        table,
        table.columns.map(({ name }) => stored[name]!),
      ),
    );
  }

  /** Whether another business has a row with these fields: for what is unique on the whole server. */
  isHeldElsewhere<Row>(this: Rows<'business'>, table: Table<Row, 'business'>, where: Where<Row>): boolean {
    const { text, values } = conditionOf(table, where);
    const statement = this.store.statement(
      `SELECT 1 FROM "${table.name}" WHERE ${text} AND tenant_id <> ? LIMIT 1`,
    );
    return statement.all(...values, this.tenantId).length > 0;
  }

  private condition<Row>(table: Table<Row, S>, where: Where<Row>): Condition {
    const { text, values } = conditionOf(table, where);
    return this.tenantId === null
      ? { text, values }
      : { text: `tenant_id = ? AND ${text}`, values: [this.tenantId, ...values] };
  }
}

interface Condition {
  text: string;
  values: SqlValue[];
}

export function conditionOf<Row>(table: Table<Row>, where: Where<Row>): Condition {
  const values: SqlValue[] = [];
  const terms = Object.entries(where).map(([field, wanted]) => {
    const column = columnOf(table, field);
    // A forgotten value must not turn into "any".
    if (wanted === undefined) throw new Error(`${table.name}.${field} can't be undefined`);
    if (wanted === null) return `"${field}" IS NULL`;
    if (!Array.isArray(wanted)) {
      values.push(toStored(column, wanted));
      return `"${field}" = ?`;
    }
    values.push(JSON.stringify(wanted.map((value) => toStored(column, value))));
    return `"${field}" IN (SELECT value FROM json_each(?))`;
  });
  return { text: terms.join(' AND ') || '1', values };
}

/**
 * A plus keeps SQLite from walking through all of the business in that order, where it could look up a few rows and sort
 * them. Only for the first of many rows that order is the shorter way.
 */
function orderOf(table: Table, where: object, { order, limit }: ListOptions<never>): string {
  const wanted = Object.values(where);
  const plus = wanted.length > 0 && limit === undefined ? '+' : '';
  if (order === undefined) return plus || wanted.some(Array.isArray) ? '+rowid' : 'rowid';
  const { name } = columnOf(table, order.replace(/^-/, ''));
  return `${plus}"${name}"${order.startsWith('-') ? ' DESC' : ''}, rowid`;
}

/** Names of fields become SQL, so none gets there that the table doesn't have. */
function columnOf(table: Table, field: string): Column {
  const column = table.columns.find(({ name }) => name === field);
  if (!column) throw new Error(`${table.name} has no ${field}`);
  return column;
}

/** The fields that a request gave, for filters that may be left out: `db.list(devices, given(query))`. */
export const given = <Fields extends object>(
  fields: Fields,
): { [F in keyof Fields]?: Exclude<Fields[F], undefined> } =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as never;

function toStored({ stored }: Column, value: unknown): SqlValue {
  if (value === undefined || value === null) return null;
  if (stored === 'json') return JSON.stringify(value);
  // It could never be read again, and with it the whole list.
  if (typeof value === 'number' && Math.abs(value) > Number.MAX_SAFE_INTEGER) refuse(422, 'number_too_large');
  return stored === 'boolean' ? Number(value) : (value as SqlValue);
}

function toRow<Row>({ columns }: Table<Row>, stored: SqlValue[]): Row {
  const row: Record<string, unknown> = {};
  for (let i = 0; i < columns.length; i++) {
    const column = columns[i]!;
    const value = stored[i]!;
    if (value === null) {
      if (!column.optional) row[column.name] = null;
    } else if (column.stored === 'plain') row[column.name] = value;
    else row[column.name] = column.stored === 'json' ? JSON.parse(value as string) : value === 1;
  }
  return row as Row;
}
