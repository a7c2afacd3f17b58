import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { PAPER_NOTAS_PREFIX } from '../../api/storage/keys';
import type { NotaScope } from '../../api/titipan/notaNumbers';
import { newClientEventId } from '../../api/write/clientEventId';
import { type Goods, isOpenGoods } from '../board/goods';
import { legacyKey } from '../papers/legacyKey';

/** A nota from the book of before, as it is typed. */
export interface PaperNota {
  /** Sent twice, it is still one order. */
  id: string;
  number: string;
  name: string;
  phone: string;
  contents: string;
  /** What is still to be paid. Null: nobody has said so yet. */
  rest: number | null;
  /** "2026-12-24" */
  day: string;
  /** Why the server didn't take it as it stands here. */
  refusal?: string | undefined;
}

export const blankNota = (day: string): PaperNota => ({
  id: newClientEventId(),
  number: '',
  name: '',
  phone: '',
  contents: '',
  rest: null,
  day,
});

export const isBlank = ({ number, name, phone, contents, rest }: PaperNota): boolean =>
  rest === null && [number, name, phone, contents].every((text) => text.trim() === '');

/** Without something to pay there is nothing to move. */
export const isWhole = ({ number, name, rest }: PaperNota): boolean =>
  number.trim() !== '' && name.trim() !== '' && rest !== null && rest > 0;

/** Who has the same number: on the board, or further up in the list. */
export type SameNumber = { goods: Goods } | { line: number; name: string };

export function sameNumbers(
  papers: readonly PaperNota[],
  all: readonly Goods[],
): ReadonlyMap<string, SameNumber> {
  const onBoard = new Map<string, Goods>();
  for (const goods of all) {
    const key = legacyKey(goods.legacy_number ?? '');
    if (key && isOpenGoods(goods) && !onBoard.has(key)) onBoard.set(key, goods);
  }
  const typed = new Map<string, SameNumber>();
  const found = new Map<string, SameNumber>();
  papers.forEach((paper, at) => {
    const key = legacyKey(paper.number);
    if (key === '') return;
    const goods = onBoard.get(key);
    const same = goods ? { goods } : typed.get(key);
    if (same) found.set(paper.id, same);
    if (!typed.has(key)) typed.set(key, { line: at + 1, name: paper.name.trim() });
  });
  return found;
}

const keyOf = ({ tenantId, outletId }: NotaScope) => `${PAPER_NOTAS_PREFIX}${tenantId}.${outletId}`;

/** A book of paper takes an evening: what is typed survives whatever happens to the till. */
export function typedNotas(scope: NotaScope): PaperNota[] {
  try {
    const list: unknown = JSON.parse(getStringSync(keyOf(scope)) ?? '[]');
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

export const keepTyped = (scope: NotaScope, papers: readonly PaperNota[]): void =>
  setStringSync(keyOf(scope), JSON.stringify(papers.filter((paper) => !isBlank(paper))));
