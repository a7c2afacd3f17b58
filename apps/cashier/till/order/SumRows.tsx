import { ratedTax } from '@meradin/domain/bill/ratedTax';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { taxCodeLabel } from '../../i18n/taxLabels';
import type { Translate } from '../../i18n/translate';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { taxRatesChargedFor } from '../../order/outletCharges';
import type { SumRow } from './rincianRows';

export const SUM_ROW_HEIGHT = 24;

/** What each of them is called. */
export function useSumLabel(): (row: SumRow) => string {
  const t = useT();
  const locale = useLocale();
  const rates = taxRatesChargedFor(useTillOutlet());
  return (row) => labelOf(t, row, rates, locale);
}

export function SumRows({ rows }: { rows: readonly SumRow[] }) {
  const theme = useThemeOnly();
  const labelOfRow = useSumLabel();
  return rows.map((row, at) => (
    <TotalsRow
      // biome-ignore lint/suspicious/noArrayIndexKey: two offers may have one name, and a row keeps nothing of its own
      key={at}
      label={labelOfRow(row)}
      amount={row.amount}
      valueColor={row.kind === 'discount' || row.kind === 'promo' ? theme.tonesGreen.fg : undefined}
    />
  ));
}

function TotalsRow(props: { label: string; amount: number; valueColor?: string }) {
  const { textSub } = useThemeOnly();
  const { label, amount, valueColor } = props;
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={[styles.label, { color: valueColor ?? textSub }]}>
        {label}
      </Text>
      <Rupiah
        amount={amount}
        symbolColor={valueColor}
        style={[styles.amount, valueColor && { color: valueColor }]}
      />
    </View>
  );
}

function labelOf(
  t: Translate,
  { kind, code, names }: SumRow,
  rates: ReturnType<typeof taxRatesChargedFor>,
  locale: string,
): string {
  if (names) return pickLocalized(names, locale, t('promo.tab'));
  if (!code) return t(`totals.${kind}`);
  const tax = taxCodeLabel(ratedTax(code, rates), t);
  return kind === 'taxWithin' ? t('promo.sums.taxWithinTpl', { tax }) : tax;
}

const styles = StyleSheet.create({
  row: {
    height: SUM_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
