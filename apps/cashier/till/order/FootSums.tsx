/*
 * Shows the order's sums in short form at the foot of the pane, and opens the breakdown sheet when
 * pressed. The full rows come from the totals and the cart's discount, and shortRows decides what
 * is shown of them.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SHORT_PHONE } from '../../kit/phone/gridLayout';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import type { SoldTotals } from '../../submit/promoWireFields';
import { openSheet } from '../sheets';
import { rincianRows, shortRows } from './rincianRows';
import { SUM_ROW_HEIGHT, SumRows, useSumLabel } from './SumRows';

/** Three rows high at all times, so that the order above doesn't jump with each tap. */
export function FootSums({ totals }: { totals: SoldTotals }) {
  const t = useT();
  const rows = rincianRows(
    totals,
    useCart(({ discount }) => discount),
  );
  // When this is the very same array as rows, nothing was left out and the press is disabled, so
  // the comparison below relies on identity and not on content.
  const short = shortRows(rows);
  const labelOf = useSumLabel();
  const { width, height } = useWindowDimensions();
  // An upright, low phone loses the first row and the fixed height, and there the press stays
  // enabled.
  const isShort = useIsPhone() && height > width && height < SHORT_PHONE;
  return (
    <Press
      testID="order-totals-breakdown"
      label={t('totals.title')}
      hint={short.map((row) => `${labelOf(row)} ${fmtIDR(row.amount)}`).join(', ')}
      disabled={short === rows && !isShort}
      onPress={() => openSheet({ kind: 'breakdown' })}
      style={!isShort && styles.sums}
    >
      <SumRows rows={isShort ? short.slice(1) : short} />
    </Press>
  );
}

const styles = StyleSheet.create({ sums: { height: 3 * SUM_ROW_HEIGHT } });
