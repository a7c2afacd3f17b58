/*
 * Shows the profit on a price, as an amount and as a percentage, in a coloured strip. The price
 * first goes through useNetOfPrice, and editorMargin then sets the net amount against the cost. If
 * either step gives nothing, the strip is left out altogether.
 */
import { editorMargin } from '@meradin/domain/catalog/margin';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { fmtIDR } from '../../../kit/format/money';
import { formatPercent1 } from '../../../kit/format/percent';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEditorText } from '../useEditorText';
import { useNetOfPrice } from './useNetOfPrice';

/** What is left of a price after taxes and cost; nothing where one of them isn't known. */
export function Margin({ price, cost }: { price: MoneyMinor; cost: MoneyMinor }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const net = useNetOfPrice(price);
  // Compared with null and not tested for truth, so that a net of 0 still reaches editorMargin and
  // can show as a loss.
  const margin = net === null ? null : editorMargin(net, cost);
  if (!margin) return null;
  // Breaking even counts as green: a profit of 0 isn't below 0, while -1 is already rose.
  const tone = margin.profitMinor < 0 ? theme.tonesRose : theme.tonesGreen;
  return (
    <View style={[styles.margin, { backgroundColor: tone.bg }]}>
      <Text style={[styles.label, { color: tone.fg }]}>{t('phone.itemEditor.price.profitLabel')}</Text>
      <Text style={[styles.figure, { color: tone.fg }]}>
        {fmtIDR(margin.profitMinor)} · {formatPercent1(margin.pct, lang)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  margin: { flexDirection: 'row', gap: 12, paddingVertical: 12, paddingHorizontal: 14, borderRadius: 14 },
  label: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
