import { addAmounts } from '@meradin/domain/money/amounts';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import { ratePerKg } from '@meradin/domain/titipan/ratePerKg';
import type { EditTitipan } from '@meradin/wire/titipan/titipan';
import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';
import { type Added, priceOfAdded, workOfAdded } from './picks';

/** What is about to change on an order. */
export interface Draft {
  added: readonly Added[];
  /** Ids of the lines that go. */
  removed: readonly string[];
  /** What each bag of a line weighs now. */
  bags: Readonly<Record<string, readonly number[]>>;
}
export const NO_CHANGES: Draft = { added: [], removed: [], bags: {} };

type Lines = readonly TitipanLine[];

export const bagsOfLine = ({ bag_grams, measured_grams }: TitipanLine): readonly number[] =>
  bag_grams?.length ? bag_grams : [measured_grams ?? 0];

export const amountOfLine = ({ price_minor, line_subtotal }: TitipanLine): number =>
  price_minor ?? line_subtotal;

/** Another bag of a wash that is there already joins it. */
export function withAdded(draft: Draft, added: Added, lines: Lines): Draft {
  const same =
    added.bags &&
    lines.find(
      ({ id, item_id, variant_id = added.variantId, measured_grams }) =>
        measured_grams &&
        item_id === added.itemId &&
        variant_id === added.variantId &&
        !draft.removed.includes(id),
    );
  if (!same) return { ...draft, added: [...draft.added, added] };
  const bags = [...(draft.bags[same.id] ?? bagsOfLine(same)), ...added.bags!];
  return withBags(draft, same, bags);
}

/** Back to what it was is no change. */
export function withBags(draft: Draft, line: TitipanLine, grams: readonly number[]): Draft {
  const { [line.id]: _, ...others } = draft.bags;
  const isSame = String(grams) === String(bagsOfLine(line));
  return { ...draft, bags: isSame ? others : { ...others, [line.id]: grams } };
}

/** What a line costs then, at the price that was agreed on for a kilogram. */
export function amountThen(line: TitipanLine, { bags, removed }: Draft, minimum = 0): number {
  const before = amountOfLine(line);
  const grams = bags[line.id];
  if (removed.includes(line.id)) return 0;
  if (!grams) return before;
  const perKg = ratePerKg(before, line.charged_grams || line.measured_grams || 0);
  return perKgLine(perKg, addAmounts(grams), minimum).lineMinor;
}

export const sumBefore = (lines: Lines): number => addAmounts(lines.map(amountOfLine));

export const sumThen = (lines: Lines, draft: Draft, minimumOf: (line: TitipanLine) => number): number =>
  addAmounts([
    ...lines.map((line) => amountThen(line, draft, minimumOf(line))),
    ...draft.added.map(priceOfAdded),
  ]);

export const changesPrice = ({ added, removed, bags }: Draft): boolean =>
  added.length + removed.length + Object.keys(bags).length > 0;

/** How many bags have come along, or fewer than none. */
export function moreBags(lines: Lines, { added, removed, bags }: Draft): number {
  const change = (line: TitipanLine) =>
    removed.includes(line.id)
      ? 0
      : (bags[line.id]?.length ?? bagsOfLine(line).length) - bagsOfLine(line).length;
  return addAmounts([...lines.map(change), ...added.map((each) => each.bags?.length ?? 0)]);
}

export const editOf = ({
  added,
  removed,
  bags,
}: Draft): Pick<EditTitipan, 'added' | 'removed_line_ids' | 'reweighed'> => ({
  added: added.map(workOfAdded),
  removed_line_ids: [...removed],
  reweighed: Object.entries(bags)
    .filter(([id]) => !removed.includes(id))
    .map(([line_id, grams]) => ({ line_id, bag_grams: [...grams] })),
});
