import { cartItemCount } from '@meradin/domain';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/tabs';
import type { ActiveTab } from '../../api/tabsView';
import { getCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { itemCountText } from '../../i18n/itemCountText';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { cartOfTab } from '../../submit/cartOfTab';
import { emptyCart } from '../cart';
import { orderTitle } from '../orderTitle';
import { closeSheet } from '../sheets';
import { useTillPairing } from '../useTillOutlet';
import { dueOf, getTotals } from '../useTotals';
import { resumeTab } from './resumeTab';

/** Guests who have ordered and not paid. */
export function ActiveTabsSheet() {
  const t = useT();
  const toast = useToast();
  const bills = useActiveTabs(useTillPairing()?.outletId);
  const byPlace = useMemo(() => [...(bills ?? [])].sort(compareBills), [bills]);
  const resume = (bill: ActiveTab) => {
    if (resumeTab(bill)) toast.show(t('till.putAside'));
    closeSheet();
  };
  return (
    <ModalSheet open title={t('activeTabs.title')} icon={I.Receipt} width={560} onClose={closeSheet}>
      {byPlace.map((bill, at) => (
        <BillRow key={bill.id} bill={bill} isFirst={at === 0} onPress={() => resume(bill)} />
      ))}
      {byPlace.length === 0 && <Text style={styles.none}>{t('activeTabs.none')}</Text>}
    </ModalSheet>
  );
}

const { compare } = new Intl.Collator('id', { numeric: true });

/** Tables in their order; whoever sits at none follows, the latest first. */
const compareBills = (a: ActiveTab, b: ActiveTab): number =>
  Number(!a.table_code) - Number(!b.table_code) ||
  compare(a.table_code ?? '', b.table_code ?? '') ||
  b.opened_at.localeCompare(a.opened_at);

function BillRow({ bill, isFirst, onPress }: { bill: ActiveTab; isFirst: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { due, title, about } = useMemo(() => {
    const cart = { ...emptyCart, ...cartOfTab(bill, locale, getCatalog().itemsById) };
    const count = cartItemCount(cart.order);
    return {
      due: dueOf(cart, getTotals(cart)),
      title: orderTitle(
        { ...cart, orderNumber: null, customerName: cart.customer?.name || cart.customerName },
        t,
      ),
      about: [bill.order_number, clockAt(bill.opened_at, locale), itemCountText(t, count)],
    };
  }, [bill, locale, t]);
  return (
    <Press
      label={`${title}, ${fmtIDR(due)}`}
      onPress={onPress}
      style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Text style={[styles.about, { color: theme.textMuted }]}>{about.join(' · ')}</Text>
        {bill.paid_to_date_minor > 0 && (
          <Text style={[styles.about, { color: theme.tonesGreen.fg }]}>
            {t('order.partPaidTpl', { amount: fmtIDR(bill.paid_to_date_minor) })}
          </Text>
        )}
      </View>
      <Text style={styles.due}>{fmtIDR(due)}</Text>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18 },
  due: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});
