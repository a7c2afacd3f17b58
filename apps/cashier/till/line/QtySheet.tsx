/*
 * Lets the cashier type a new quantity for one order line. Half-typed text is kept in the sheet's
 * own state, since a change reopens the sheet with it as `typed`; until then the line's present
 * quantity stands there and the first key replaces it.
 */
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useCountLine } from '../order/useCountLine';
import { closeSheet, openSheet } from '../sheets';

const MOST = 99_999;

/** Nobody taps a plus forty times. */
export function QtySheet({ lineId, typed }: { lineId: string; typed?: string }) {
  const t = useT();
  const count = useCountLine();
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  // The line can leave the order while the sheet is open; then there is nothing to count and
  // nothing is drawn.
  if (!line) return null;
  return (
    <PadEntrySheet
      open
      onClose={closeSheet}
      title={line.name}
      mode="count"
      max={MOST}
      initial={typed ?? `${line.qty}`}
      replaceOnType={typed === undefined}
      onTextChange={(text) => openSheet({ kind: 'qty', lineId, typed: text })}
      primaryLabel={t('pad.next')}
      onSubmit={(text) => {
        count(line, Number(text));
        closeSheet();
      }}
    />
  );
}
