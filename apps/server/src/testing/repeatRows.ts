import type { Store } from '../core/store/store.ts';
import type { Table } from '../core/store/table.ts';

/** Copies all rows of a table so many times. The changes are SQL, in which `n` counts the copies from 1 on. */
export function repeatRows(
  store: Store,
  times: number,
  { name, columns }: Table,
  changes: Record<string, string>,
): void {
  const fields = columns.map((column) => `"${column.name}"`);
  const values = columns.map((column, index) => changes[column.name] ?? fields[index]);
  store
    .statement(
      `WITH RECURSIVE copies (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM copies WHERE n < ${times})
      INSERT INTO "${name}" (tenant_id, ${fields}) SELECT tenant_id, ${values} FROM "${name}", copies`,
    )
    .run();
}
