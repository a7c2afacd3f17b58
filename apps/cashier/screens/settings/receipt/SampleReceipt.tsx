import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import type { ReceiptConfig } from '../../../api/payment/receiptConfig';
import { type Cart, emptyCart } from '../../../cart/cart';
import { getTotals } from '../../../cart/useTotals';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { CartLine } from '../../../order/cartLine';
import { RECEIPT_WIDTH } from '../../../printer/escpos';
import { PaperSlip, slipWidth } from '../../../printer/PaperSlip';
import { effectivePrintLangSync } from '../../../printer/printLang';
import { renderReceipt } from '../../../printer/slips/renderReceipt';
import { useSession } from '../../../session/SessionContext';
import { printedBusinessName } from '../../../shell/printedBusinessName';
import { receiptOf } from '../../../till/pay/receiptOf';

const line = (id: string, name: string, en: string, zh: string, qty: number, price: number): CartLine => ({
  id,
  name,
  nameLocalized: { 'id-ID': name, 'en-US': en, 'zh-CN': zh },
  qty,
  price,
});

/** Follows every key: laid out by the same code as the paper itself. */
export function SampleReceipt({ brand }: { brand: ReceiptConfig }) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const outlet = useTillOutlet();
  const { session } = useSession();
  const [now] = useState(() => new Date());
  const bytes = useMemo(() => {
    if (!outlet) return null;
    const cart: Cart = {
      ...emptyCart,
      table: outlet.vertical === 'fnb' ? { id: '', code: '7' } : null,
      order: [
        line('1', t('receiptSettings.sampleCoffee'), 'Iced milk coffee', '冰奶咖啡', 2, 24_000),
        line('2', t('receiptSettings.sampleBread'), 'Croissant', '牛角面包', 1, 28_000),
      ],
    };
    const totals = getTotals(cart);
    const receipt = receiptOf(
      { cart, totals, outlet, tenders: [{ method: 'qris', amount: totals.totalRounded }] },
      {
        tenantName: printedBusinessName(outlet.name),
        cashierName: session.staffName,
        receiptNumber: 'A-0127',
      },
    );
    return renderReceipt(
      { ...receipt, halalSafe: true, closedAt: now },
      { lang: effectivePrintLangSync(lang), brand },
    );
  }, [outlet, brand, session.staffName, lang, t, now]);
  if (!bytes) return null;
  return (
    <View style={styles.sample}>
      <Text style={[styles.label, { color: theme.textSub }]}>{t('receiptSettings.sample')}</Text>
      <PaperSlip bytes={bytes} columns={RECEIPT_WIDTH} />
    </View>
  );
}

const styles = StyleSheet.create({
  sample: { flexGrow: 1, flexBasis: slipWidth(RECEIPT_WIDTH), alignItems: 'center', gap: 10 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
