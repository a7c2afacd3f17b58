import type { NewEstimate } from '@meradin/wire/titipan/titipan';
import { standingLines } from '../bills/lines.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { TitipanEstimateRow } from './estimateRows.ts';
import { type NewWork, priced, withParts, workLine } from './work.ts';

/** What a customer is asked to agree to: what comes along, what goes, and what costs something else. */
export type AgreedWork = Pick<TitipanEstimateRow, 'work' | 'replaces' | 'repriced'>;

/** As a till has asked for it. One of the version before sends all that the catalog has anew, and nothing else. */
export function agreedWork(
  db: Db,
  { id }: OrderRow,
  { lines: work, replaces, repriced = [] }: Pick<NewEstimate, 'lines' | 'replaces' | 'repriced'>,
): AgreedWork {
  const standing = standingLines(db, id);
  const single = standing.filter(({ measured_grams }) => !measured_grams).map((line) => line.id);
  if (!replaces) {
    const known = standing.filter(({ item_id }) => item_id).map((line) => line.id);
    return { work, replaces: single.filter((line) => known.includes(line)) };
  }
  const isThere = [...replaces, ...repriced.map(({ line_id }) => line_id)].every((line) =>
    single.includes(line),
  );
  if (!isThere) refuse(409, 'titipan_changed');
  const gone = withParts(standing, replaces);
  if (gone.length === standing.length && work.length === 0)
    refuse(422, 'titipan_edit_invalid', { details: { reason: 'empty' } });
  return { work, replaces: gone, repriced };
}

/** The order as it will be with it, whatever has joined it meanwhile, and whatever has gone. */
export function withAgreed(
  db: Db,
  { id }: OrderRow,
  { work, replaces, repriced }: AgreedWork,
  askedAt?: string,
): { gone: OrderItemRow[]; stays: OrderItemRow[]; changed: OrderItemRow[]; added: NewWork[] } {
  const standing = standingLines(db, id);
  // Asked for by the version before, which took the place of all that stood there.
  const isOfThen = (line: OrderItemRow) =>
    line.item_id !== '' && !line.measured_grams && line.batch_sent_at <= (askedAt ?? '');
  const gone = standing.filter((line) => (replaces ? replaces.includes(line.id) : isOfThen(line)));
  const stays = standing.filter((line) => !gone.includes(line));
  const changed = (repriced ?? []).flatMap(({ line_id, price_minor }) => {
    const line = stays.find((each) => each.id === line_id);
    return line ? [priced(line, price_minor)] : [];
  });
  // What was promised for the work before doesn't follow what only comes along now.
  const isNamed = repriced !== undefined;
  const added = work.map((each) => ({ ...workLine(db, each), ...(isNamed && { is_later: true }) }));
  return {
    gone,
    stays: stays.map((line) => changed.find((each) => each.id === line.id) ?? line),
    changed,
    added,
  };
}
