import { cartItemCount } from '@meradin/domain/bill/billLine';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { newCountOf } from '../../cart/cart';
import { useCart, useCartAtOnce } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../kit/controls/Segment';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCancelledLines } from '../cancel/useCancelledLines';

export type OrderTab = 'draft' | 'sent';

/** An empty tab gives way to the other one; the cashier's choice stays. */
export function visibleOrderTab(chosen: OrderTab, sentLines: number, draftLines: number): OrderTab {
  if (chosen === 'sent') return sentLines > 0 ? 'sent' : 'draft';
  return draftLines === 0 && sentLines > 0 ? 'sent' : 'draft';
}

export function useOrderTab(chosen: OrderTab): OrderTab {
  const cancelled = useCancelledLines().length;
  return useCartAtOnce(({ order, baseline }) =>
    visibleOrderTab(chosen, baseline + cancelled, order.length - baseline),
  );
}

export function OrderTabs({ tab, onChoose }: { tab: OrderTab; onChoose: (tab: OrderTab) => void }) {
  const t = useT();
  const drafts = useCart(newCountOf);
  const sent = useCart(({ order }) => cartItemCount(order)) - drafts;
  return (
    <View style={styles.tabs}>
      <SegmentTrack role="tablist" style={styles.track}>
        <OrderTabButton
          tab="draft"
          label={t('order.tabDraft')}
          count={drafts}
          selected={tab === 'draft'}
          onChoose={onChoose}
        />
        <OrderTabButton
          tab="sent"
          label={t('order.tabSent')}
          count={sent}
          selected={tab === 'sent'}
          onChoose={onChoose}
        />
      </SegmentTrack>
    </View>
  );
}

/** Redraws when its own count changes. */
const OrderTabButton = memo(function OrderTabButton(props: {
  tab: OrderTab;
  label: string;
  count: number;
  selected: boolean;
  onChoose: (tab: OrderTab) => void;
}) {
  const theme = useThemeOnly();
  const { tab, label, count, selected, onChoose } = props;
  const counts = count > 0;
  return (
    <Segment
      label={label}
      selected={selected}
      onPress={() => onChoose(tab)}
      role="tab"
      style={styles.tab}
      trailing={
        <View style={[styles.count, counts && { backgroundColor: theme.brand }]}>
          <Text style={[styles.countText, { color: counts ? theme.onBrand : theme.textMuted }]}>{count}</Text>
        </View>
      }
    />
  );
});

const styles = StyleSheet.create({
  tabs: { height: 52, flexShrink: 0, paddingHorizontal: 16, paddingBottom: 8 },
  track: { flex: 1 },
  tab: { flex: 1 },
  count: { minWidth: 20, height: 20, borderRadius: 10, paddingHorizontal: 6, justifyContent: 'center' },
  countText: { fontSize: 12, lineHeight: 16, fontWeight: '700', textAlign: 'center' },
});
