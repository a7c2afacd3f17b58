/*
 * Builds the columns and the summary rows that the statements share. Each label becomes a money
 * column that reads the amount at its own position, so rows and labels have to agree in order.
 */
import type { Column } from '../frame/columns';
import type { StatementRow } from './Statement';

/** As accountants take them over: an account a line, and the sums between them. */
export const statementColumns = (...labels: readonly string[]): readonly Column<StatementRow>[] => [
  { label: 'reports.books.col.code', kind: 'text', of: ({ code }) => code },
  { label: 'reports.books.col.name', kind: 'text', of: ({ name }) => name },
  ...labels.map(
    (label, at): Column<StatementRow> => ({ label, kind: 'money', of: ({ amounts }) => amounts[at] }),
  ),
];

/**
 * Has no code, so the statement does not make it pressable.
 */
export const head = (key: string, name: string, ...amounts: (number | null)[]): StatementRow => ({
  key,
  kind: 'head',
  name,
  amounts,
});
/**
 * Takes one amount for each money column, in the order of the labels.
 */
export const total = (key: string, name: string, ...amounts: (number | null)[]): StatementRow => ({
  key,
  kind: 'total',
  name,
  amounts,
});
