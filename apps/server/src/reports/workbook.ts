import { crc32, deflateRawSync } from 'node:zlib';
import type { CsvCell } from '@meradin/domain/text/csv';

export interface Table {
  header: readonly string[];
  rows: readonly (readonly CsvCell[])[];
}

export const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

const FORMATS = 'http://schemas.openxmlformats.org';
const MAIN = `${FORMATS}/spreadsheetml/2006/main`;
const TYPES = `${FORMATS}/package/2006`;
const KINDS = `${FORMATS}/officeDocument/2006/relationships`;
const HEAD = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';

/** Days and times can be sorted, grouped and filtered; in everybody's order. */
const STYLES = `<numFmts count="2"><numFmt numFmtId="164" formatCode="yyyy\\-mm\\-dd"/><numFmt numFmtId="165" formatCode="yyyy\\-mm\\-dd\\ hh:mm"/></numFmts><fonts count="1"><font><sz val="11"/><name val="Calibri"/></font></fonts><fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills><borders count="1"><border/></borders><cellStyleXfs count="1"><xf/></cellStyleXfs><cellXfs count="3"><xf/><xf numFmtId="164" applyNumberFormat="1"/><xf numFmtId="165" applyNumberFormat="1"/></cellXfs>`;
const TIME = /^\d{4}-\d\d-\d\d( \d\d:\d\d)?$/;
/** From which spreadsheets count days. */
const FIRST_COUNTED = Date.UTC(1899, 11, 30);
const DAY_MS = 86_400_000;

/** A spreadsheet with a sheet for each table. Texts stay texts, also those that begin like a formula. */
export function workbook(sheets: readonly { name: string; table: Table }[]): Buffer {
  const ids = sheets.map((_, at) => at + 1);
  const part = (name: string, type: string) =>
    `<Override PartName="/xl/${name}.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.${type}+xml"/>`;
  return zip([
    [
      '[Content_Types].xml',
      `${HEAD}<Types xmlns="${TYPES}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${part('workbook', 'sheet.main')}${part('styles', 'styles')}${ids.map((id) => part(`worksheets/sheet${id}`, 'worksheet')).join('')}</Types>`,
    ],
    ['_rels/.rels', relations([['officeDocument', 'xl/workbook.xml']])],
    [
      'xl/workbook.xml',
      `${HEAD}<workbook xmlns="${MAIN}" xmlns:r="${KINDS}"><sheets>${sheets.map(({ name }, at) => `<sheet name="${escaped(name)}" sheetId="${at + 1}" r:id="rId${at + 1}"/>`).join('')}</sheets></workbook>`,
    ],
    [
      'xl/_rels/workbook.xml.rels',
      relations([
        ...ids.map((id) => ['worksheet', `worksheets/sheet${id}.xml`] as const),
        ['styles', 'styles.xml'],
      ]),
    ],
    ['xl/styles.xml', `${HEAD}<styleSheet xmlns="${MAIN}">${STYLES}</styleSheet>`],
    ...sheets.map(({ table }, at): Entry => [`xl/worksheets/sheet${at + 1}.xml`, sheetOf(table)]),
  ]);
}

const relations = (targets: readonly (readonly [kind: string, target: string])[]) =>
  `${HEAD}<Relationships xmlns="${TYPES}/relationships">${targets
    .map(
      ([kind, target], at) => `<Relationship Id="rId${at + 1}" Type="${KINDS}/${kind}" Target="${target}"/>`,
    )
    .join('')}</Relationships>`;

function sheetOf({ header, rows }: Table): string {
  const all = [header, ...rows];
  const widths = header.map((_, at) => widthOf(all, at)).join('');
  const cells = all.map((row) => `<row>${row.map(cellOf).join('')}</row>`).join('');
  return `${HEAD}<worksheet xmlns="${MAIN}">${widths && `<cols>${widths}</cols>`}<sheetData>${cells}</sheetData></worksheet>`;
}

/** A time without room shows nothing but hashes. */
function widthOf(rows: Table['rows'], at: number): string {
  const longest = rows.reduce((most, cells) => Math.max(most, String(cells[at] ?? '').length), 0);
  return `<col min="${at + 1}" max="${at + 1}" width="${Math.min(40, longest + 2)}" customWidth="1"/>`;
}

function cellOf(cell: CsvCell): string {
  if (cell === null || cell === undefined || cell === '') return '<c/>';
  if (typeof cell === 'number') return `<c><v>${cell}</v></c>`;
  if (typeof cell === 'string' && TIME.test(cell)) {
    const days =
      (Date.parse(`${cell.replace(' ', 'T')}${cell.includes(' ') ? 'Z' : ''}`) - FIRST_COUNTED) / DAY_MS;
    if (!Number.isNaN(days)) return `<c s="${cell.includes(' ') ? 2 : 1}"><v>${days}</v></c>`;
  }
  return `<c t="inlineStr"><is><t xml:space="preserve">${escaped(String(cell))}</t></is></c>`;
}

/** Control characters make a spreadsheet call the whole file broken. */
const escaped = (text: string) =>
  text
    // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
    .replace(/[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g, '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;');

type Entry = [name: string, text: string];

const SIGNATURES = { file: 0x04034b50, entry: 0x02014b50, end: 0x06054b50 };
const VERSION = 20;
/** Names are UTF-8. */
const FLAGS = 0x0800;
const DEFLATED = 8;
/** 1 January 1980, the first day that there is. */
const FIRST_DAY = 0x21;

function zip(entries: readonly Entry[]): Buffer {
  const files: Buffer[] = [];
  const list: Buffer[] = [];
  let offset = 0;
  for (const [name, text] of entries) {
    const [title, content] = [Buffer.from(name), Buffer.from(text)];
    const packed = deflateRawSync(content);
    const about = numbers(
      [VERSION, 2],
      [FLAGS, 2],
      [DEFLATED, 2],
      [0, 2],
      [FIRST_DAY, 2],
      [crc32(content), 4],
      [packed.length, 4],
      [content.length, 4],
      [title.length, 2],
      [0, 2],
    );
    const file = Buffer.concat([numbers([SIGNATURES.file, 4]), about, title, packed]);
    files.push(file);
    list.push(
      numbers([SIGNATURES.entry, 4], [VERSION, 2]),
      about,
      numbers([0, 2], [0, 2], [0, 2], [0, 4], [offset, 4]),
      title,
    );
    offset += file.length;
  }
  const directory = Buffer.concat(list);
  const count: Field = [entries.length, 2];
  const end = numbers(
    [SIGNATURES.end, 4],
    [0, 2],
    [0, 2],
    count,
    count,
    [directory.length, 4],
    [offset, 4],
    [0, 2],
  );
  return Buffer.concat([...files, directory, end]);
}

type Field = [value: number, bytes: 2 | 4];

function numbers(...fields: readonly Field[]): Buffer {
  return Buffer.concat(
    fields.map(([value, bytes]) => {
      const buffer = Buffer.alloc(bytes);
      buffer.writeUIntLE(value, 0, bytes);
      return buffer;
    }),
  );
}
