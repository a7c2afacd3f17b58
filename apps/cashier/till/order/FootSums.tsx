import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import type { SoldTotals } from '../../submit/promoWireFields';
import { openSheet } from '../sheets';
import { rincianRows, shortRows } from './rincianRows';
import { SUM_ROW_HEIGHT, SumRows } from './SumRows';

/** Three rows high at all times, so that the order above doesn't jump with each tap. */
export function FootSums({ totals }: { totals: SoldTotals }) {
  const t = useT();
  const rows = rincianRows(
    totals,
    useCart(({ discount }) => discount),
  );
  const short = shortRows(rows);
  return (
    <Press
      testID="order-totals-breakdown"
      label={t('totals.title')}
      disabled={short === rows}
      onPress={() => openSheet({ kind: 'breakdown' })}
      style={styles.sums}
    >
      <SumRows rows={short} />
    </Press>
  );
}

const styles = StyleSheet.create({ sums: { height: 3 * SUM_ROW_HEIGHT } });
