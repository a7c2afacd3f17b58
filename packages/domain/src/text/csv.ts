export type CsvCell = string | number | boolean | null | undefined;

/**
 * A figure that may have decimals. An Indonesian spreadsheet takes the point of 1.125 kg for thousands, an English or
 * Chinese one the comma.
 */
export const csvDecimal = (value: number, locale: string): CsvCell =>
  Number.isInteger(value) || !locale.startsWith('id') ? value : String(value).replace('.', ',');

/** Lines end with CR LF, the last one with nothing. Only cells that need quotes have them. */
export const toCsv = (header: readonly string[], rows: readonly (readonly CsvCell[])[]): string =>
  [header, ...rows].map((cells) => cells.map(csvCell).join(',')).join('\r\n');

function csvCell(cell: CsvCell): string {
  const text = typeof cell === 'string' ? inert(cell) : String(cell ?? '');
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/**
 * A spreadsheet would work out what begins like a formula, such as the name of a guest who wants it to. With Indonesian
 * settings a cell also begins behind a semicolon.
 */
const inert = (text: string) =>
  IS_NUMBER.test(text) ? text : text.replace(/(^|;)(?=[=@\t\r]|[+-].)/g, "$1'");

/** Below zero, nothing is worked out. */
const IS_NUMBER = /^-\d+([.,]\d+)?$/;
