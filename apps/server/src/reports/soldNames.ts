import { writtenNames } from '@meradin/domain/bill/writtenNames';
import type { Names } from '@meradin/wire/catalog/items';

/** What it takes to call a line `l` as somebody's language has it. */
export const LINE_NAMES = `l.name, l.item_id, l.line_kind,
  (SELECT name_localized FROM items WHERE items.id = l.item_id) AS names,
  (SELECT name_localized FROM item_variants v WHERE v.id = l.item_variant_id) AS size`;

export interface NamedLine {
  name: string;
  item_id: string | null;
  line_kind: string | null;
  /** Of the item and of its size, as stored. */
  names: string | null;
  size: string | null;
}

/** What no menu has, the till may have written itself. */
export const namesOfLine = (line: Pick<NamedLine, 'name' | 'names' | 'item_id' | 'line_kind'>) =>
  line.names ? (JSON.parse(line.names) as Names) : writtenNames(line);

export const namesOfSize = ({ size }: Pick<NamedLine, 'size'>): Names | undefined =>
  size ? (JSON.parse(size) as Names) : undefined;
