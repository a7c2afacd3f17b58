/*
 * Previews a receipt from the setup answers, with a list of facts below it. `sampleReceipt`
 * invents an order, `renderReceipt` turns it into printer bytes, and `PaperSlip` draws those
 * bytes, so the preview has no receipt layout of its own.
 */
import { formatNPWP } from '@meradin/domain/money/taxNumbers';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCachedReceiptConfig, type ReceiptConfig } from '../../api/payment/receiptConfig';
import { ownPack, usePacks } from '../../catalog/starterMenu/businessPacks';
import { firstPick } from '../../catalog/starterMenu/starterPick';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { withReceiptWidth } from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { renderReceipt } from '../../printer/slips/renderReceipt';
import { SAMPLE_COLUMNS, sampleReceipt } from './sampleOrder';

/** What the answers lead to: the first receipt, and what the till begins with. */
export function SetupReceipt(props: {
  outlet: Outlet;
  business: string;
  /** As it is being typed. */
  npwp?: string;
  cashier: string;
  /**
   * Left out, prices count as including tax.
   */
  isInclusive?: boolean;
  brand?: ReceiptConfig;
  /**
   * Replaces the line with the item count; an empty list shows no facts at all.
   */
  facts?: readonly string[];
}) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  // Taken once at mounting, so the time on the receipt stands still while somebody types and
  // doesn't undo the memo below.
  const [now] = useState(() => new Date());
  const { outlet, business, cashier, isInclusive = true, brand = getCachedReceiptConfig() } = props;
  const npwp = formatNPWP(props.npwp ?? '');
  const pack = ownPack(usePacks(), outlet.business_type);
  // `outlet` and `brand` are compared by identity: a caller that builds a new object on each
  // render makes the receipt render anew each time.
  const bytes = useMemo(() => {
    const receipt = sampleReceipt(outlet, { business, cashier, isInclusive, pack });
    // `PaperSlip` gets the same number of columns, so its lines match the rendered ones. `npwp`
    // comes after the spread and thus replaces the brand's own, even when nothing has been typed.
    return withReceiptWidth(SAMPLE_COLUMNS, () =>
      renderReceipt({ ...receipt, closedAt: now }, { lang, brand: { ...brand, npwp } }),
    );
  }, [outlet, business, npwp, cashier, isInclusive, brand, lang, now, pack]);
  // A count of 12 gives one fact that names 12; zero gives none.
  const count = firstPick(pack, outlet).size;
  const facts =
    props.facts ?? (count > 0 ? [t(shopKey(outlet.vertical, 'setupReceipt.itemsTpl'), { count })] : []);
  return (
    <View style={styles.column}>
      <View style={styles.paper}>
        <PaperSlip bytes={bytes} columns={SAMPLE_COLUMNS} />
      </View>
      <View style={styles.facts}>
        {facts.map((fact) => (
          <View key={fact} style={styles.fact}>
            <I.Check size={18} color={theme.tonesGreen.fg} />
            <Text style={styles.factText}>{fact}</Text>
          </View>
        ))}
        <SubText style={styles.later}>{t('setupReceipt.later')}</SubText>
      </View>
    </View>
  );
}

/**
 * The 28 of `later` is the icon's 18 plus the gap of 10, which aligns it with the text of the
 * facts.
 */
const styles = StyleSheet.create({
  column: { flex: 1, alignItems: 'center', gap: 16 },
  paper: { flexShrink: 1, overflow: 'hidden' },
  facts: { alignSelf: 'stretch', gap: 8 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  factText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  later: { marginLeft: 28, fontSize: 13, lineHeight: 18 },
});
