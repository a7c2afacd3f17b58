import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import type { ReceiptConfig } from '../../../api/payment/receiptConfig';
import { useMeAccess } from '../../../api/session/me';
import { type Cart, emptyCart } from '../../../cart/cart';
import { useCatalog } from '../../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { SubText } from '../../../kit/text/Text';
import { outletForOrderType } from '../../../order/outletCharges';
import { RECEIPT_WIDTH } from '../../../printer/escpos';
import { PaperSlip, slipWidth } from '../../../printer/PaperSlip';
import { effectivePrintLangSync } from '../../../printer/printLang';
import { renderReceipt } from '../../../printer/slips/renderReceipt';
import { useServiceStaff } from '../../../service/people/useServiceStaff';
import { useSession } from '../../../session/SessionContext';
import { printedBusinessName } from '../../../shell/printedBusinessName';
import { receiptOf } from '../../../till/pay/receiptOf';
import { sampleTotals } from '../tax/sampleTotals';
import { sampleLines } from './sampleLines';

/** Follows every key: laid out by the same code as the paper itself. */
export function SampleReceipt({ brand }: { brand: ReceiptConfig }) {
  const t = useT();
  const lang = useCurrentLang();
  const outlet = useTillOutlet();
  const { session } = useSession();
  const [now] = useState(() => new Date());
  const { knownItemsById } = useCatalog();
  const access = useMeAccess();
  const { working } = useServiceStaff();
  const served = outlet?.vertical === 'service' ? working[0]?.shortName : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the business says whether prices hold the taxes
  const bytes = useMemo(() => {
    if (!outlet) return null;
    const isFnb = outlet.vertical === 'fnb';
    const order = sampleLines(outlet, t);
    const cart: Cart = { ...emptyCart, table: isFnb ? { id: '', code: '7' } : null, order };
    const charging = isFnb ? outletForOrderType(outlet, 'dine_in') : outlet;
    const totals = { ...sampleTotals(charging, order, knownItemsById), promo: null };
    const receipt = receiptOf(
      { cart, totals, outlet, tenders: [{ method: 'qris', amount: totals.totalRounded }] },
      {
        tenantName: printedBusinessName(outlet.name),
        cashierName: session.staffName,
        receiptNumber: 'A-0127',
      },
    );
    // As it is being edited, not as it is stored.
    const lines = receipt.lines.map((line) => ({
      ...line,
      people: brand.showStaff && served ? [served] : undefined,
    }));
    return renderReceipt(
      { ...receipt, lines, halalSafe: isFnb, closedAt: now },
      { lang: effectivePrintLangSync(lang), brand },
    );
  }, [outlet, brand, served, session.staffName, lang, t, now, knownItemsById, access]);
  if (!bytes) return null;
  return (
    <View style={styles.sample}>
      <SubText style={styles.label}>{t('receiptSettings.sample')}</SubText>
      <PaperSlip bytes={bytes} columns={RECEIPT_WIDTH} />
    </View>
  );
}

const styles = StyleSheet.create({
  sample: { flexGrow: 1, flexBasis: slipWidth(RECEIPT_WIDTH), alignItems: 'center', gap: 10 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
